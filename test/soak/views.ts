import type { Page } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { familyScreens, readSamples } from '../../tools/show/screens';
import { Player } from '../Player';
import { withGame } from '../withGame';
import { Traces } from './Traces';
import type { Trial } from './trial';

const ROUNDS = 20;
/** How often everything is opened before counting: the first openings fill pools and caches. */
const WARM_UP = 4;
const PAUSE = 60;
/** Chat and pushes go on meanwhile and leave something behind, but not in every series. */
const SERIES = 3;

/** A new random choice in each run: testing all of them would take an hour. */
const SAMPLE = 30;

/** Screens that stay open, and one that only shows the results of a draw. */
const STAY = [ModuleType.Home, ModuleType.Navbar, PanelType.HomeBgView, PanelType.EvocationNewHeroShowView];

const nameOf = (key: number): string => ModuleType[key] ?? PanelType[key]!;
const samples = await readSamples();

/** Opens and closes a view several times; returns whether it exists. */
async function open(page: Page, key: number, times: number): Promise<boolean> {
  const isModule = key in ModuleType;
  return page.evaluate<boolean>(`(async () => {
    const pause = () => new Promise((done) => setTimeout(done, ${PAUSE}));
    const draw = async () => {
      globalThis.drawEvery = 0;
      for (let i = 0; i < 3; i++) await new Promise(requestAnimationFrame);
      globalThis.drawEvery = Infinity;
    };
    // a view that still loads counts as shown, too
    const isOpen = () => ViewManager.isShow(${key}) && ViewManager.getView(${key})?.isShow !== false;
    let was = false;
    for (let i = 0; i < ${times}; i++) {
      ViewManager.showView(${isModule ? key : null}, ${isModule ? null : key}, ${samples[nameOf(key)] ?? null});
      // the first time its package has to be loaded
      for (let left = was ? 20 : 100; left && !isOpen(); left--) await pause();
      if (!isOpen()) return was;
      was = true;
      await pause();
      // what has left a list stays in memory until the list is drawn
      if (i === ${times - 1}) await draw();
      if (${isModule}) ViewManager.showView(${ModuleType.Home});
      ViewManager.hideView(${isModule ? key : null}, ${isModule ? null : key});
      await pause();
    }
    return was;
  })()`);
}

/** Views are opened and closed again and again, and must leave nothing in memory. */
export const views: Trial = (lose) =>
  withGame(async (browser, address) => {
    const player = await Player.visit(browser, `${address}&stage=45`);
    const { page } = player;
    await player.enter();
    await player.seesHome();
    // drawing takes most of the time
    await page.evaluate('globalThis.drawEvery = Infinity');
    let now = '';
    const errors: string[] = [];
    page.on('pageerror', (error) => errors.push(`${now}: ${error.stack}`));
    const traces = await Traces.of(page);
    const all = [...familyScreens().values()].flat().map(({ module, panel }) => panel ?? module!);
    const left = all.filter((key) => !STAY.includes(key));
    const closed: string[] = [];
    let tried = 0;
    while (tried < SAMPLE && left.length) {
      const [key] = left.splice(Math.floor(Math.random() * left.length), 1) as [number];
      now = nameOf(key);
      const isThere = await open(page, key, WARM_UP).catch(() => undefined);
      // some need data that only their own code has, and fail without
      if (isThere === undefined || (!isThere && errors.length)) closed.push(now);
      if (!isThere) errors.length = 0;
      if (!isThere) continue;
      tried++;
      let grown = 'something';
      for (let series = 0; grown && series < SERIES; series++) {
        const before = await traces.take();
        await open(page, key, ROUNDS).catch(lose);
        grown = await traces.grown(before, ROUNDS);
      }
      if (grown) lose(`${now} leaves ${grown}`);
      errors.splice(0).forEach(lose);
    }
    if (closed.length) console.error(`views: only their own code can open ${closed.join(', ')}`);
    return tried;
  });
