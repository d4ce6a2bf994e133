/*
 * Runs the same fight preload with loading off and on, and compares the requested files, the
 * reported progress and the moment the fight may begin. The loader and the loading screen are
 * stubbed, so only the order of calls matters.
 */
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { skillTable } from '#core/tables/t_skill';
import { WorldLoader } from '#engine/world/WorldLoader';
import { loadTables } from '../../../sandbox/game/loadTables';
import { G } from '../G';
import { LoadingMgr } from '../loading/LoadingMgr';
import { FightPreload } from './FightPreload';
import { PreloadMode } from './PreloadBase';

beforeAll(async () => {
  await loadTables();
  Object.assign(G, { sceneManager: { sceneId: 101 } });
  vi.spyOn(LoadingMgr, 'show').mockReturnValue();
  vi.spyOn(LoadingMgr, 'hide').mockReturnValue(0);
});
// Forgets recorded calls but keeps the stubs from beforeAll, which both rounds need.
afterEach(() => vi.clearAllMocks());

test.each([
  ['switched off nothing is loaded, and the fight begins at once', PreloadMode.Off, false],
  ['switched on each file is loaded once, and the fight waits for all', PreloadMode.On, true],
])('%s', async (_what, mode, loads) => {
  const load = vi.spyOn(WorldLoader, 'load').mockResolvedValue({} as never);
  const preload = new FightPreload(mode);
  const begin = vi.fn();
  preload.finishHandler = begin;
  const { id } = skillTable.all().find(({ basicAttack, modelId }) => !basicAttack && modelId)!;
  // Everything is added twice, so a file requested twice would make the set of urls smaller than
  // the list.
  for (let time = 0; time < 2; time++) {
    preload.addSkillRes(id);
    preload.addRes('hero.lh');
  }
  const shares: number[] = [];
  // The array is also the listener's owner, by which it is removed at the end.
  Dispatcher.on(LocalEventName.SceneProgress, shares, (share: number) => shares.push(share));
  preload.startLoad();
  // Checked before any promise can settle: switched off, the handler has already run within
  // startLoad.
  expect(begin).toHaveBeenCalledTimes(loads ? 0 : 1);
  await new Promise((done) => setTimeout(done));
  const urls = load.mock.calls.map(([url]) => url);
  expect([urls.length > 1, new Set(urls).size]).toEqual([loads, urls.length]);
  expect(begin).toHaveBeenCalledTimes(1);
  // Progress runs from 0 to 1 when loading; switched off, none is reported.
  expect([shares[0], shares.at(-1)]).toEqual(loads ? [0, 1] : [undefined, undefined]);
  Dispatcher.off(LocalEventName.SceneProgress, shares);
});
