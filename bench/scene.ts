import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import type { Player as StoredPlayer } from '../sandbox/players';
import { Player } from '../test/Player';
import { withGame } from '../test/withGame';
import type { Measure } from './measure';
import { median } from './onPage';

/** So small that drawing, even in software, never delays the script. */
const SIZE = { width: 180, height: 360 };
/** Milliseconds in which every hero has met a monster twice. */
const MARCH = 20_000;
/** Two heroes who join the first three. */
const FRIENDS = [10401, 10402];
const MAIN_LINE = 2;
const MIRRORED = 'account=mirrored&stage=45';
/** Milliseconds until both sides have used their skills. */
const FIGHT = 15_000;

interface Frame {
  time: number;
  draws: number;
  triangles: number;
}
declare global {
  var frameLog: Frame[];
}

/** Notes the script time, the draw calls and the triangles of every frame of the page. */
function watchFrames(): void {
  globalThis.frameLog = [];
  let draws = 0;
  let triangles = 0;
  const card = WebGL2RenderingContext.prototype as unknown as Record<string, (...values: number[]) => void>;
  for (const name of ['drawElements', 'drawArrays', 'drawElementsInstanced', 'drawArraysInstanced']) {
    const draw = card[name]!;
    card[name] = function (...values) {
      draws++;
      // WebGL passes the start of an array before its length
      const isArray = name.startsWith('drawArrays');
      triangles += ((isArray ? values[2]! : values[1]!) / 3) * (values[isArray ? 3 : 4] ?? 1);
      draw.apply(this, values);
    };
  }
  const request = requestAnimationFrame;
  globalThis.requestAnimationFrame = (run) =>
    request((now) => {
      draws = triangles = 0;
      const start = performance.now();
      run(now);
      if (draws) frameLog.push({ time: performance.now() - start, draws, triangles });
    });
}

/** Gives the only player a full party. */
function fillParty(folder: string): void {
  const file = join(folder, readdirSync(folder).find((name) => name.endsWith('.json'))!);
  const player = JSON.parse(readFileSync(file, 'utf8')) as StoredPlayer;
  const state = player.families.heroes as { heroes: { roleId: number }[]; next: number; arranges: object[] };
  for (const heroId of FRIENDS) state.heroes.push({ ...state.heroes[0]!, ...{ heroId, roleId: state.next++ } });
  state.arranges = state.heroes.map(({ roleId }, i) => ({
    roleId,
    copyType: MAIN_LINE,
    team: 0,
    arrangeId: 1,
    pos: i + 1,
  }));
  writeFileSync(file, JSON.stringify(player));
}

/** Makes the page small and draws every frame from now on. */
async function drawSmall(page: Page): Promise<void> {
  await page.setViewportSize(SIZE);
  await page.evaluate(() => {
    globalThis.drawEvery = 0;
    frameLog.length = 0;
  });
}

/**
 * Measures the quarter of the frames with the most draw calls: then all ten fighters are on the screen, since monsters
 * come in waves.
 */
async function march(page: Page): Promise<Frame[]> {
  // every wave sends a monster to each of the five
  await page.evaluate(() => {
    Math.random = () => 0.3;
  });
  await page.waitForTimeout(MARCH / 2);
  await page.evaluate(() => {
    frameLog.length = 0;
  });
  await page.waitForTimeout(MARCH);
  for (let i = 0; i < 8; i++) {
    await page.waitForTimeout(500);
  }
  const log = await page.evaluate(() => frameLog);
  return log.sort((a, b) => b.draws - a.draws).slice(0, log.length / 4);
}

let frames: Promise<Frame[]> | undefined;
async function takeFrames(): Promise<Frame[]> {
  const players = mkdtempSync(join(tmpdir(), 'players-'));
  try {
    await withGame(async (browser, address) => (await Player.visit(browser, address)).signUp(), players);
    fillParty(players);
    return await withGame(async (browser, address) => {
      const player = await Player.visit(browser, address, async (page) => {
        await page.addInitScript(watchFrames);
      });
      await player.enter();
      await player.seesHome();
      await player.press('btn_zhandou');
      await player.page.waitForFunction((march) => ViewManager.isShow(march), ModuleType.Handup);
      await drawSmall(player.page);
      return march(player.page);
    }, players);
  } finally {
    rmSync(players, { recursive: true, force: true });
  }
}

let fight: Promise<Frame[]> | undefined;
/** A fight of five against five on a mirroring floor. */
const takeFight = (): Promise<Frame[]> =>
  withGame(async (browser, address) => {
    const player = await Player.visit(browser, address.replace('account=player', MIRRORED), async (page) => {
      await page.addInitScript(watchFrames);
    });
    const { page } = player;
    await player.enter();
    await player.seesHome();
    await player.press('btn_zhandou');
    await player.press('fightBossBtn');
    await player.press('btn_ok');
    await player.sees('heroList');
    await drawSmall(page);
    await page.waitForTimeout(FIGHT);
    return page.evaluate(() => frameLog);
  });

/** The home map: five heroes march and five monsters run at them, with all effects and the whole interface. */
export const measures: Measure[] = [
  {
    name: 'scene.frame',
    unit: 'ms',
    run: async () => ({ ours: median((await (frames ??= takeFrames())).map(({ time }) => time)) }),
  },
  /** Measured in the fullest frame. */
  {
    name: 'scene.draws',
    unit: '',
    run: async () => ({ ours: Math.max(...(await (frames ??= takeFrames())).map(({ draws }) => draws)) }),
  },
  {
    name: 'scene.fight.draws',
    unit: '',
    run: async () => ({ ours: Math.max(...(await (fight ??= takeFight())).map(({ draws }) => draws)) }),
  },
  {
    name: 'scene.fight.triangles',
    unit: '',
    run: async () => ({ ours: Math.max(...(await (fight ??= takeFight())).map(({ triangles }) => triangles)) }),
  },
];
