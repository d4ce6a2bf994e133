import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { ModuleType } from '#core/screens/ModuleType';
import { startSandbox } from '../sandbox/sandbox';
import { Player } from '../test/Player';
import { Census } from '../test/ui/Census';
import { openBrowser } from '../tools/chromium';
import { familyScreens, readSamples, type Screen } from '../tools/show/screens';
import type { Measure } from './measure';

const STAGE = 80;
/** Frames aren't drawn meanwhile: in software that would take longer than everything else. */
const NEVER = 1e9;
const ROUNDS = 5;
/** Software draws a page of this size quickly. */
const SMALL = { width: 90, height: 180 };
/**
 * PixiJS keeps a list of the changes in a scrolled part, with destroyed objects, until that part is drawn. Players see
 * each screen before they close it, so each is drawn once here, too; otherwise more would be kept after each opening.
 */
const DRAW = `(async () => {
  drawEvery = 0;
  for (let i = 0; i < 2; i++) await new Promise(requestAnimationFrame);
  drawEvery = ${NEVER};
})()`;
/** Milliseconds for a screen to open, and for the work that follows. */
const LONGEST = 1000;
const AFTER = 40;
const PAUSE = 500;
const USUAL = 0.9;
const SLOW = 40;
/** Microseconds between two samples of the profile. After a longer gap the machine was busy with other work. */
const LOOK = 200;

/** Marks building, filling and showing views in the profile. Of all other work only texts in sight are counted. */
const MARK = `{
  let base = ViewManager.getView(${ModuleType.Home});
  while (!Object.hasOwn(base, 'openNow')) base = Object.getPrototypeOf(base);
  const { openNow } = base;
  base.openNow = function opensScreen(...args) {
    return openNow.apply(this, args);
  };
}`;

interface Profile {
  nodes: { id: number; callFrame: { functionName: string }; children?: number[] }[];
  samples?: number[];
  timeDeltas?: number[];
}
const COUNTED = ['opensScreen', 'drawSeen'];
/** Milliseconds of script that ran below the marks. */
function spentIn({ nodes, samples = [], timeDeltas = [] }: Profile): number {
  const marked = new Set<number>();
  // callers come before the functions that they call
  for (const { id, callFrame, children = [] } of nodes) {
    if (COUNTED.includes(callFrame.functionName)) marked.add(id);
    if (marked.has(id)) for (const child of children) marked.add(child);
  }
  let spent = 0;
  samples.forEach((id, i) => {
    if (marked.has(id)) spent += Math.min(timeDeltas[i]!, 2 * LOOK);
  });
  return spent / 1000;
}

/** Opens a screen from the home screen and closes it again; returns whether it opened. */
const open = ({ module, panel }: Screen, sample = 'null'): string => `(async () => {
  const pause = (time) => new Promise((done) => setTimeout(done, time));
  const keys = ${JSON.stringify([module, panel].filter((key) => key !== null))};
  const data = (() => { try { return ${sample}; } catch { return null; } })();
  globalThis.shown = async () => {
    ViewManager.showView(${module}, ${panel}, data);
    for (const end = Date.now() + ${LONGEST}; Date.now() < end; await pause(10))
      if (keys.some((key) => ViewManager.isShow(key) && ViewManager.getView(key)?.isShow)) {
        // its texts are drawn with the next frame
        for (let i = 0; i < 2; i++) await new Promise(requestAnimationFrame);
        return pause(${AFTER}).then(() => true);
      }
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
  /** Objects on the page after each screen was drawn once, and after five more rounds. */
  held: () => Promise<Record<'first' | 'last', { megabytes: number; objects: number }>>;
}
let first: Promise<Visit> | undefined;
/** The first opening of each screen; waiting for its files isn't counted. */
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
    const census = await Census.of(page);
    await page.evaluate(MARK);
    await session.send('Profiler.enable');
    await session.send('Profiler.setSamplingInterval', { interval: LOOK });
    const visit = async (screen: Screen): Promise<number | undefined> => {
      await page.evaluate(open(screen, samples[screen.name]));
      await session.send('Profiler.start');
      const isThere = await page.evaluate<boolean>('shown()').catch(() => false);
      const time = spentIn((await session.send('Profiler.stop')).profile);
      await page.evaluate('closes()').catch(() => {});
      return isThere && time ? time : undefined;
    };
    const costs: Visit['costs'] = [];
    const able: Screen[] = [];
    for (const screen of screens) {
      const time = await visit(screen);
      // some screens only open from others
      if (time === undefined) continue;
      costs.push({ name: screen.name, time });
      able.push(screen);
    }
    costs.sort((a, b) => a.time - b.time);
    const count = async (): Promise<{ megabytes: number; objects: number }> => {
      // garbage is collected before counting
      const { objects } = await census.take();
      return { objects, megabytes: (await session.send('Runtime.getHeapUsage')).usedSize / 2 ** 20 };
    };
    let counts: ReturnType<Visit['held']> | undefined;
    const held: Visit['held'] = () =>
      (counts ??= (async () => {
        await session.send('Profiler.disable');
        await page.setViewportSize(SMALL);
        const drawAll = async (): Promise<void> => {
          for (const screen of able) {
            await page.evaluate(open(screen, samples[screen.name]));
            for (const step of ['shown()', DRAW, 'closes()']) await page.evaluate(step).catch(() => {});
          }
        };
        await drawAll();
        const first = await count();
        for (let round = 0; round < ROUNDS; round++) await drawAll();
        return { first, last: await count() };
      })());
    return { costs, held };
  })());

export const measures: Measure[] = [
  /** Script time of a first opening: the time that nine of ten screens stay below, and that of the slowest. */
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
  /**
   * Objects on the page after all screens were opened, drawn and closed five more times, compared with the first time.
   */
  {
    name: 'screens.memory',
    unit: 'MB',
    run: async () => {
      const { first, last } = await (await openAll()).held();
      return { ours: last.megabytes, peer: first.megabytes };
    },
  },
  {
    name: 'screens.objects',
    unit: '',
    run: async () => {
      const { first, last } = await (await openAll()).held();
      return { ours: last.objects, peer: first.objects };
    },
  },
];
