import type { Page } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { Player } from '../Player';
import { withGame } from '../withGame';
import { Traces } from './Traces';
import type { Trial } from './trial';

const ROUNDS = 20;
/** First openings fill pools and caches. */
const WARM_UP = 4;
const PAUSE = 60;

/** What windows are opened with, as the page says it; the others get everything at once. */
const DATA: Partial<Record<PanelType, string>> = {
  [PanelType.RewardViewWindow]: `'110010001#5'`,
  [PanelType.FormationRestraintWindow]: '{ phyles: [1, 1, 2] }',
};
const EVERYTHING = `(() => {
  const { roles } = Cache.player;
  const [item] = Cache.pack.itemPack.itemDatas;
  const heroes = roles.slice(0, 2);
  const [{ id: poolId }] = Cache.evocation.pools;
  return { role: roles[0], roleId: roles[0].roleId, item, itemId: item.id, title: '1', desc: '1', heroes, poolId };
})()`;
/** Those that stay open, and one that plays the results of a summoning. */
const STAY = [ModuleType.Home, ModuleType.Navbar, PanelType.HomeBgView, PanelType.EvocationNewHeroShowView];

const numbers = (names: object): number[] => Object.values(names).filter((value) => typeof value === 'number');

/** Opens and closes a view some times; answers whether there is such a view. */
async function open(page: Page, key: number, times: number): Promise<boolean> {
  const isModule = key in ModuleType;
  return page.evaluate<boolean>(`(async () => {
    const pause = () => new Promise((done) => setTimeout(done, ${PAUSE}));
    const data = ${DATA[key as PanelType] ?? EVERYTHING};
    let was = false;
    for (let i = 0; i < ${times}; i++) {
      ViewManager.showView(${isModule ? key : null}, ${isModule ? null : key}, data);
      for (let left = 20; left && !ViewManager.isShow(${key}); left--) await pause();
      if (!ViewManager.isShow(${key})) return was;
      was = true;
      await pause();
      if (${isModule}) ViewManager.showView(${ModuleType.Home});
      ViewManager.hideView(${isModule ? key : null}, ${isModule ? null : key});
      await pause();
    }
    return was;
  })()`);
}

/** Every view opens and closes again and again, and leaves nothing behind. */
export const views: Trial = (lose) =>
  withGame(async (browser, address) => {
    const player = await Player.visit(browser, address);
    const { page } = player;
    await player.settleIn();
    await page.setViewportSize({ width: 180, height: 360 });
    let now = '';
    page.on('pageerror', (error) => lose(`${now}: ${error.stack}`));
    const traces = await Traces.of(page);
    const known = await page.evaluate<number[]>(
      `${JSON.stringify(numbers(PanelType))}.filter((key) => ViewManager.isRegistered(key))`,
    );
    const all = [...numbers(ModuleType), ...known].filter((key) => !STAY.includes(key));
    let tried = 0;
    const closed: string[] = [];
    for (const key of all) {
      now = ModuleType[key] ?? PanelType[key]!;
      const isThere = await open(page, key, WARM_UP).catch(() => undefined);
      if (isThere === undefined) closed.push(now);
      if (!isThere) continue;
      tried++;
      const before = await traces.take();
      await open(page, key, ROUNDS).catch(lose);
      const grown = await traces.grown(before, ROUNDS);
      if (grown) lose(`${now} leaves ${grown}`);
    }
    if (closed.length) console.error(`views: only their own code can open ${closed.join(', ')}`);
    return tried;
  });
