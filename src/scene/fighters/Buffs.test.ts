/*
 * Gives a hero one buff and compares the effects that are active right after loading with those
 * active 2500 ms later. Loading is mocked, and a file can be made to fail, which must start the
 * lasting light without waiting for the flash.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { WorldLoader } from '#engine/world/WorldLoader';
import { record } from '#net/records';
import { SFightBuff } from '#protocol/fight';
import { loadTables } from '../../../sandbox/game/loadTables';
import { FightTimer } from '../FightTimer';
import { Hero } from './Hero';

const [BURN, STUN] = [1109, 1105];

// Without the tables a buff has no list of effects, and no light would be made.
beforeAll(loadTables);

test.each([
  ['a burn glows at once where the flare is missing', BURN, ['burn_demon', 'burn_demon'], 'fire_demon'],
  ['a burn flares up before it glows', BURN, ['fire_demon', 'burn_demon']],
  ['stars circle at once over whoever is stunned', STUN, ['stun_human', 'stun_human']],
])('%s', async (_, buffId, lights, missing = 'none') => {
  vi.spyOn(WorldLoader, 'load').mockImplementation(async (url) => {
    if (url.includes(missing)) throw new Error('missing');
    return Object.assign(new Sprite3D(), { url }) as never;
  });
  const hero = new Hero();
  hero.initHp(1, 1);
  hero.buffers.addBuffer(record(SFightBuff, { code: 1, buffId }));
  // Lets the promises of the mocked loader settle, so that models are there or have failed.
  await new Promise((done) => setTimeout(done));
  const shown = (): string[] =>
    Array.from({ length: hero.numChildren }, (_each, i) => hero.getChildAt(i)!)
      .filter(({ active }) => active)
      .map(({ url }) => url.split('/').at(-1)!.split('.')[0]!);
  const before = shown();
  FightTimer.timer.advance(2500);
  expect([...before, ...shown()]).toEqual(lights);
  hero.dispose();
});
