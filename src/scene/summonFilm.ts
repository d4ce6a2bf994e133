import type { ShuriKenParticle3D2 } from '#anim/particles/ShuriKenParticle3D2';
import { Cache } from '#core/cache/Cache';
import { AudioManager } from '#core/device/AudioManager';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import type { HeroRow } from '#core/tables/t_hero';
import { StringUtil } from '#core/values/StringUtil';
import { fetchSkeleton } from '#engine/skeleton/SkeletonTemplate';
import { loader } from '#engine/stage/Loader';
import { timer } from '#engine/stage/Timer';
import { Animator } from '#engine/world/animation/Animator';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { WorldLoader } from '#engine/world/WorldLoader';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { PackageManager } from '#ui/packages/PackageManager';
import { FullScreenEffect, type SubEffect } from './FullScreenEffect';

/** Backgrounds for a single hero and for several. They load during the film. */
export const GROUNDS = { hero: 'bg_5startHero.jpg', all: 'endBg.png' };

/** What shines behind a hero who is shown alone, and what lights up one of the best. */
export const SHINES = { halo: 'UI_hdxcy_01', burst: 'UI_yxdc_01' };

/** Milliseconds until the cards begin to fall. */
const GATE = 4000;
const ONE_STAR = 1000;
const EACH_STAR = 700;
/** The part of the film's end in which cards begin to fall, and for how many seconds a card's clip waits for that. */
const FALLING = 6 / 7;
const WAITS = 7;
const BEST = 5;
/** Priority of files that the film itself can do without. */
const AFTERWARDS = 2;

const urlOf = (name: string): string => URLManager.getUIEffect3dUrl(name);
/** White, many-coloured or golden. */
const colourOf = (star: number): string => (star >= BEST ? 'huang' : star === 4 ? 'cai' : 'bai');
const copyOf = async (name: string): Promise<Sprite3D> =>
  Sprite3D.instantiate(await WorldLoader.load<Sprite3D>(urlOf(name)), null, false);

/** The light of a card that falls so many seconds after the first. */
async function lightFor(star: number, place: number, after: number): Promise<SubEffect> {
  const node = await copyOf(`zhaohuan_02_${colourOf(star)}`);
  for (let i = 0; i < node.numChildren; i++) {
    const { particleSystem } = node.getChildAt(i) as unknown as Partial<ShuriKenParticle3D2>;
    if (particleSystem) particleSystem.startDelay += after;
  }
  const card = node.getComponent(Animator);
  const length = card?.getControllerLayer()?.defaultState?._clip?._duration;
  if (length) card.play(undefined, 0, (WAITS - after) / length);
  return { name: `Camera_zhaohuan_03/${StringUtil.formatNum(place + 1, 2)}`, node };
}
/** The gate has the colour of the best hero, and so has the light that is left behind it. */
const signOf = async (part: '01' | '03', stars: readonly number[]): Promise<SubEffect> => ({
  name: '',
  node: await copyOf(`zhaohuan_${part}_${colourOf(Math.max(...stars))}`),
});

/** The film leaves time to load whom it announces: those who are shown alone, the cards of all, and the lights. */
export function fetchHeroes(all: readonly HeroRow[], alone: readonly HeroRow[]): void {
  for (const { skeleton } of alone) if (skeleton) void fetchSkeleton(URLManager.getHeroUrl2D(skeleton), AFTERWARDS);
  for (const { id } of all) void loader.load(HeroUtil.getCardUrl(id), 'image', AFTERWARDS);
  if (alone.length)
    for (const name of Object.values(SHINES))
      void WorldLoader.load(urlOf(name), { priority: AFTERWARDS }).catch(() => {});
}

/**
 * Plays the film of a summoning: a gate opens, and a card falls for each hero, all within `fall` milliseconds. Returns when
 * it ends or is skipped.
 */
export async function summonFilm(
  stars: readonly number[],
  fall = stars.length > 1 ? EACH_STAR * stars.length : ONE_STAR,
): Promise<void> {
  for (const name of Object.values(GROUNDS))
    void loader.load(URLManager.getImgUrl(name, PackNameEnum.Evocation), 'image');
  void PackageManager.load(PackNameEnum.Evocation);
  Cache.story.isPlayStory = false;
  await play(stars, fall).finally(() => {
    Cache.story.isPlayStory = true;
  });
}
async function play(stars: readonly number[], fall: number): Promise<void> {
  const apart = (fall * FALLING) / stars.length;
  const films = [urlOf('UI_zhdh'), urlOf('zhaohuan_02')];
  // together with what is added to them
  for (const film of films) void WorldLoader.load(film).catch(() => {});
  const parts = [
    signOf('01', stars),
    signOf('03', stars),
    ...stars.map((star, i) => lightFor(star, i, (i * apart) / 1000)),
  ];
  // without its files the film is skipped
  const nodes = await Promise.all(parts).catch(() => undefined);
  if (!nodes) return;
  const [sign, ...behind] = nodes as [SubEffect, ...SubEffect[]];
  const reveal = stars.length > 1 ? 'lottery_ten' : 'lottery_one';
  AudioManager.playUISound('lottery_bg');
  timer.once(GATE, summonFilm, AudioManager.playUISound, [reveal]);
  stars.forEach((star, place) => {
    const sound = star >= BEST ? 'lottery_best' : 'lottery_card';
    timer.once(GATE + place * apart, stars, () => AudioManager.playUISound(sound));
  });
  await FullScreenEffect.showAll(films, [GATE, fall], [[sign], behind]);
  // those of a skipped film still exist
  for (const { node } of nodes) node.destroy();
  timer.clear(summonFilm, AudioManager.playUISound);
  timer.clearAll(stars);
  for (const sound of ['lottery_bg', reveal]) AudioManager.stopSound(sound, 'ui');
}
