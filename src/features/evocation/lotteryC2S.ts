import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { heroTable } from '#core/tables/t_hero';
import { summonLotteryTable } from '#core/tables/t_summon_lottery';
import { loader } from '#engine/stage/Loader';
import { GameProxy } from '#net/GameProxy';
import type { Draw } from '#rules/summon/draws';
import { ViewManager } from '#ui/ViewManager';
import { summonFilm } from './summonFilm';

export interface Reveal {
  heroId: number;
  star: number;
  isNew: boolean;
}

/** Grounds behind a single hero and behind all of them. */
export const GROUNDS = { hero: 'bg_5startHero.jpg', all: 'endBg.png' };

/** One whole draw: the server draws, the heroes present themselves, then all stand together. */
export function lotteryC2S(poolId: number, draw: Draw): void {
  const { evocation, player, story } = Cache;
  evocation.knownBefore = { ...player.activeHeros };
  GameProxy.evocation.lottery(poolId, draw, (gain) => {
    evocation.evocationGainInfo = gain;
    const seen = new Set<number>();
    const heroes = gain.lotteryIds.flatMap((id): Reveal[] => {
      const heroId = summonLotteryTable.get(id)?.heroId ?? 0;
      const hero = heroTable.get(heroId);
      if (!hero) return [];
      const isNew = !evocation.knownBefore[heroId] && !seen.has(heroId);
      seen.add(heroId);
      return [{ heroId, star: hero.star, isNew }];
    });
    // the rare and the new ones have a moment of their own
    const worth = heroes.filter(({ star, isNew }) => isNew || star >= 5).sort((a, b) => b.star - a.star);
    const panel = worth.length ? PanelType.EvocationNewHeroShowView : PanelType.EvocationRewardEndShowView;
    const show = (): void => ViewManager.showView(ModuleType.EvocationMainView, panel, { worth, heroes, poolId });
    // what comes after the film is there when it ends
    for (const name of Object.values(GROUNDS))
      void loader.load(URLManager.getImgUrl(name, PackNameEnum.Evocation), 'image');
    story.isPlayStory = false;
    const over = (): void => {
      story.isPlayStory = true;
    };
    void summonFilm(heroes.map(({ star }) => star))
      .finally(over)
      .then(show);
  });
}
