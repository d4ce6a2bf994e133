import type { CDPSession, Page } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { Player } from '../test/Player';
import { withGame } from '../test/withGame';
import { familyScreens, readSamples, type Screen } from '../tools/show/screens';
import type { Measure } from './measure';

const STAGE = 80;
/** Nothing is drawn meanwhile: software takes longer for it than for all else. */
const NEVER = 1e9;
const ROUNDS = 5;
/** Milliseconds for a screen to come, and for what it does afterwards. */
const LONGEST = 1500;
const AFTER = 60;
const PAUSE = 500;
const USUAL = 0.9;

interface Opened {
  times: number[];
  slowest: string;
  /** Megabytes that five more rounds have added. */
  grown: number;
}

const metric = async (session: CDPSession, wanted: string): Promise<number> => {
  const { metrics } = await session.send('Performance.getMetrics');
  return metrics.find(({ name }) => name === wanted)!.value;
};

/** Opens a screen from the home screen and closes it again; tells whether it came. */
const open = ({ module, panel }: Screen, sample = 'null'): string => `(async () => {
  const pause = (time) => new Promise((done) => setTimeout(done, time));
  const keys = ${JSON.stringify([module, panel].filter((key) => key !== null))};
  const data = (() => { try { return ${sample}; } catch { return null; } })();
  globalThis.shown = async () => {
    ViewManager.showView(${module}, ${panel}, data);
    for (const end = Date.now() + ${LONGEST}; Date.now() < end; await pause(10))
      if (keys.some((key) => ViewManager.isShow(key) && ViewManager.getView(key)?.isShow)) return pause(${AFTER}).then(() => true);
    return false;
  };
  globalThis.closes = async () => {
    ViewManager.hideView(${module}, ${panel});
    ViewManager.closeAll();
    ViewManager.showView(${ModuleType.Home});
    await pause(${AFTER});
  };
})()`;

let all: Promise<Opened> | undefined;
const openAll = (): Promise<Opened> =>
  (all ??= withGame(async (browser, address) => {
    const samples = await readSamples();
    const screens = [...familyScreens().values()].flat();
    const context = await browser.newContext({ viewport: { width: 360, height: 720 } });
    const enter = async (): Promise<Page> => {
      const page = await context.newPage();
      await page.addInitScript(`globalThis.__name = (named) => named; globalThis.drawEvery = ${NEVER}`);
      await page.goto(`${address}&stage=${STAGE}`);
      const player = Player.on(page);
      await player.enter();
      await player.seesHome();
      await page.waitForTimeout(PAUSE * 4);
      return page;
    };
    const visit = async (page: Page, screen: Screen, session?: CDPSession, rate = 0): Promise<number | undefined> => {
      await page.evaluate(open(screen, samples[screen.name]));
      const [before, start] = [session ? await metric(session, 'ScriptDuration') : 0, performance.now()];
      const isThere = await page.evaluate<boolean>('shown()').catch(() => false);
      const time = session ? ((await metric(session, 'ScriptDuration')) - before) * 1000 : 0;
      const idle = rate * (performance.now() - start);
      await page.evaluate('closes()').catch(() => {});
      return isThere ? Math.max(0, time - idle) : undefined;
    };
    // the first page only brings the files; some screens open from others alone
    const first = await enter();
    const able: Screen[] = [];
    for (const screen of screens) if ((await visit(first, screen)) !== undefined) able.push(screen);
    await first.close();

    const page = await enter();
    const session = await context.newCDPSession(page);
    await session.send('Performance.enable', { timeDomain: 'threadTicks' });
    const before = await metric(session, 'ScriptDuration');
    await page.waitForTimeout(PAUSE);
    const rate = ((await metric(session, 'ScriptDuration')) - before) * (1000 / PAUSE);
    const costs: { name: string; time: number }[] = [];
    for (const screen of able) {
      const time = await visit(page, screen, session, rate);
      if (time !== undefined) costs.push({ name: screen.name, time });
    }
    costs.sort((a, b) => a.time - b.time);
    const held = async (): Promise<number> => {
      await session.send('HeapProfiler.collectGarbage');
      return (await session.send('Runtime.getHeapUsage')).usedSize / 2 ** 20;
    };
    const least = await held();
    for (let round = 0; round < ROUNDS; round++) for (const screen of able) await visit(page, screen);
    const slow = costs.slice(-12).map(({ name, time }) => `${name} ${time.toFixed(0)}`);
    return { times: costs.map(({ time }) => time), slowest: slow.join(', '), grown: (await held()) - least };
  }));

export const measures: Measure[] = [
  /** Script of a first opening, its files already there: what nine of ten screens stay below, and the slowest. */
  {
    name: 'screens.open',
    unit: 'ms',
    run: async () => {
      const { times } = await openAll();
      return { ours: times[Math.floor(times.length * USUAL)]! };
    },
  },
  {
    name: 'screens.slowest',
    unit: 'ms',
    run: async () => {
      const { times, slowest } = await openAll();
      console.error(slowest);
      return { ours: times.at(-1)! };
    },
  },
  /** What the page holds more after each was opened and closed five times again. */
  { name: 'screens.memory', unit: 'MB', run: async () => ({ ours: (await openAll()).grown }) },
];
