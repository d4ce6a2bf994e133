import type { Page } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { familyScreens, readSamples } from '../../tools/show/screens';
import { Player } from '../Player';
import { withGame } from '../withGame';
import { Traces } from './Traces';
import type { Trial } from './trial';

const ROUNDS = 20;
/** First openings fill pools and caches. */
const WARM_UP = 4;
const PAUSE = 60;
/** Chat and news go on meanwhile and leave something, too, but not time after time. */
const SERIES = 3;

/** Others each time: all of them would take an hour. */
const SAMPLE = 30;

/** Those that stay open, and one that plays the results of a summoning. */
const STAY = [ModuleType.Home, ModuleType.Navbar, PanelType.HomeBgView, PanelType.EvocationNewHeroShowView];

const nameOf = (key: number): string => ModuleType[key] ?? PanelType[key]!;
const samples = await readSamples();

/** Opens and closes a view some times; answers whether there is such a view. */
async function open(page: Page, key: number, times: number): Promise<boolean> {
  const isModule = key in ModuleType;
  return page.evaluate<boolean>(`(async () => {
    const pause = () => new Promise((done) => setTimeout(done, ${PAUSE}));
    let was = false;
    for (let i = 0; i < ${times}; i++) {
      ViewManager.showView(${isModule ? key : null}, ${isModule ? null : key}, ${samples[nameOf(key)] ?? null});
      // the first time its package comes
      for (let left = was ? 20 : 100; left && !ViewManager.isShow(${key}); left--) await pause();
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

/** Views open and close again and again, and leave nothing behind. */
export const views: Trial = (lose) =>
  withGame(async (browser, address) => {
    const player = await Player.visit(browser, `${address}&stage=45`);
    const { page } = player;
    await player.enter();
    await player.seesHome();
    await page.setViewportSize({ width: 180, height: 360 });
    let now = '';
    page.on('pageerror', (error) => lose(`${now}: ${error.stack}`));
    const traces = await Traces.of(page);
    const all = [...familyScreens().values()].flat().map(({ module, panel }) => panel ?? module!);
    const left = all.filter((key) => !STAY.includes(key));
    const closed: string[] = [];
    let tried = 0;
    while (tried < SAMPLE && left.length) {
      const [key] = left.splice(Math.floor(Math.random() * left.length), 1) as [number];
      now = nameOf(key);
      const isThere = await open(page, key, WARM_UP).catch(() => undefined);
      if (isThere === undefined) closed.push(now);
      if (!isThere) continue;
      tried++;
      let grown = 'something';
      for (let series = 0; grown && series < SERIES; series++) {
        const before = await traces.take();
        await open(page, key, ROUNDS).catch(lose);
        grown = await traces.grown(before, ROUNDS);
      }
      if (grown) lose(`${now} leaves ${grown}`);
    }
    if (closed.length) console.error(`views: only their own code can open ${closed.join(', ')}`);
    return tried;
  });
