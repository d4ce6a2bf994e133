import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { ModuleType } from '#core/screens/ModuleType';
import { startSandbox } from '../sandbox/sandbox';
import { Player } from '../test/Player';
import { openBrowser } from '../tools/chromium';
import { familyScreens, readSamples, type Screen } from '../tools/show/screens';
import type { Measure } from './measure';

const STAGE = 80;
/** Nothing is drawn meanwhile: software takes longer for it than for all else. */
const NEVER = 1e9;
const ROUNDS = 5;
/** Milliseconds for a screen to come, and for what it does afterwards. */
const LONGEST = 1000;
const AFTER = 40;
const PAUSE = 500;
const USUAL = 0.9;
const SLOW = 40;

/** Adds up what views take to be built, filled and shown; what else goes on in the page doesn't count. */
const COUNT = `{
  let base = ViewManager.getView(${ModuleType.Home});
  while (!Object.hasOwn(base, 'openNow')) base = Object.getPrototypeOf(base);
  const { openNow } = base;
  let depth = 0;
  base.openNow = function (...args) {
    const start = performance.now();
    depth++;
    try {
      return openNow.apply(this, args);
    } finally {
      if (!--depth) spent += performance.now() - start;
    }
  };
  globalThis.spent = 0;
}`;

/** Opens a screen from the home screen and closes it again; tells whether it came. */
const open = ({ module, panel }: Screen, sample = 'null'): string => `(async () => {
  const pause = (time) => new Promise((done) => setTimeout(done, time));
  const keys = ${JSON.stringify([module, panel].filter((key) => key !== null))};
  const data = (() => { try { return ${sample}; } catch { return null; } })();
  globalThis.shown = async () => {
    spent = 0;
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

interface Visit {
  costs: { name: string; time: number }[];
  /** Megabytes that five more rounds add. */
  grow(): Promise<number>;
}
let first: Promise<Visit> | undefined;
/** The first time for each; waiting for its files doesn't count. */
const openAll = (): Promise<Visit> =>
  (first ??= (async () => {
    const samples = await readSamples();
    const screens = [...familyScreens().values()].flat();
    const folder = mkdtempSync(join(tmpdir(), 'players-'));
    process.on('exit', () => rmSync(folder, { recursive: true, force: true }));
    const sandbox = await startSandbox({ port: 0, players: folder });
    const browser = await openBrowser();
    const player = await Player.visit(
      browser,
      `${sandbox.address}?account=viewer&stage=${STAGE}`,
      async (page) => void (await page.addInitScript(`drawEvery = ${NEVER}`)),
    );
    const { page } = player;
    await player.enter();
    await player.seesHome();
    await page.waitForTimeout(PAUSE * 4);
    const session = await page.context().newCDPSession(page);
    await page.evaluate(COUNT);
    const visit = async (screen: Screen): Promise<number | undefined> => {
      await page.evaluate(open(screen, samples[screen.name]));
      const isThere = await page.evaluate<boolean>('shown()').catch(() => false);
      const time = await page.evaluate<number>('spent');
      await page.evaluate('closes()').catch(() => {});
      return isThere && time ? time : undefined;
    };
    const costs: Visit['costs'] = [];
    const able: Screen[] = [];
    for (const screen of screens) {
      const time = await visit(screen);
      // some open from others alone
      if (time === undefined) continue;
      costs.push({ name: screen.name, time });
      able.push(screen);
    }
    costs.sort((a, b) => a.time - b.time);
    const held = async (): Promise<number> => {
      await session.send('HeapProfiler.collectGarbage');
      return (await session.send('Runtime.getHeapUsage')).usedSize / 2 ** 20;
    };
    const grow = async (): Promise<number> => {
      const least = await held();
      for (let round = 0; round < ROUNDS; round++) for (const screen of able) await visit(screen);
      return (await held()) - least;
    };
    return { costs, grow };
  })());

export const measures: Measure[] = [
  /** Script of a first opening: what nine of ten screens stay below, and the slowest. */
  {
    name: 'screens.open',
    unit: 'ms',
    run: async () => {
      const { costs } = await openAll();
      return { ours: costs[Math.floor(costs.length * USUAL)]!.time };
    },
  },
  {
    name: 'screens.slowest',
    unit: 'ms',
    run: async () => {
      const { costs } = await openAll();
      const slow = costs.slice(-SLOW).map(({ name, time }) => `${name} ${time.toFixed()}`);
      console.error(`of ${costs.length}, the slowest: ${slow.join(', ')}`);
      return { ours: costs.at(-1)!.time };
    },
  },
  /** What the page holds more after each was opened and closed five times again. */
  { name: 'screens.memory', unit: 'MB', run: async () => ({ ours: await (await openAll()).grow() }) },
];
