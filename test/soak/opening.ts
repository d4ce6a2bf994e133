import { mkdirSync, rmSync } from 'node:fs';
import type { Page } from 'playwright-core';
import sharp from 'sharp';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { followLight, missionsOf, type Way } from '../opening';
import { Player, pictureOf } from '../Player';
import { Sandbox } from '../Sandbox';
import { withGame } from '../withGame';
import type { Trial } from './trial';

/** Half of the design's size, on a low and on a high screen. */
const WIDTH = 360;
const HEIGHTS = [640, 780];
/** The main missions up to the end of the first whole chapter, with its first defeat. */
const BEGIN = 10_000;
const END = 10012;
const MINUTES = 15;
/** Frames within which a button is there, if it comes at all. */
const MOMENT = 20;
/** How many players play at the same time. */
const LANES = 3;
/** Pictures in a row of the strip, and the space between them. */
const ROW = 10;
const GAP = 4;
const FOLDER = 'build/soak';

/** The disturbance at each step. */
type Harm = (page: Page, player: Player, sandbox: Sandbox) => Promise<void>;
const HARMS: Record<string, Harm> = {
  async reload(page, player) {
    await page.reload();
    await player.enter();
  },
  async cut(page, _player, sandbox) {
    const next = page.waitForEvent('websocket');
    await sandbox.pretend({ cut: 1 });
    await next;
    await sandbox.pretend({ cut: 0 });
  },
};
/** The kind of run in which every boss wins once. */
const DEFEATS = 'defeats';
const PICTURES = 'pictures';

/** The present boss, and how often the player has lost to it. */
const bossOf = (page: Page): Promise<{ id: number; failedTimes: number }> =>
  page.evaluate(() => {
    const { id = 0, failedTimes = 0 } = theGame.Cache.handup ?? {};
    return { id, failedTimes };
  });

/** Whoever loses again does for his whole party what the first defeat has taught him. */
async function train(player: Player): Promise<void> {
  const party = await player.page.evaluate(() =>
    [...theGame.Cache.formation.getMainRoles().values()].map(({ roleId }) => roleId),
  );
  for (const roleId of party) {
    await player.open(ModuleType.Player, PanelType.PlayerHero);
    await player.pressRow('list_hero', roleId);
    // it isn't there without the means for several levels
    await player.press('btn_upLevelOnekey', MOMENT).catch(() => {});
  }
  await player.open(ModuleType.Handup);
}

/** Plays from the first login on; returns how many steps were disturbed. */
async function play(height: number, kind: string, lose: (why: unknown) => void): Promise<number> {
  const name = `${kind} ${height}`;
  const start = Date.now();
  const seconds = (): string => ((Date.now() - start) / 1000).toFixed(0);
  let last = '';
  const known = new Set<string>();
  await withGame(async (browser, address) => {
    const sandbox = new Sandbox(`${new URL(address).origin}/`);
    await sandbox.pretend({ settled: false });
    // only pictures are drawn
    const player = await Player.visit(browser, address, (page) => page.addInitScript('drawEvery = Infinity'));
    const { page } = player;
    await page.setViewportSize({ width: WIDTH, height });
    page.on('pageerror', (error) => lose(`${name}: ${error.stack}`));
    await player.enter();
    const pictures: string[] = [];
    const before = async (way: Way): Promise<boolean> => {
      const boss = await bossOf(page);
      if (kind === DEFEATS) await sandbox.pretend({ lose: !boss.failedTimes });
      if (boss.failedTimes > 1 && way.name === 'fightBossBtn') await train(player);
      const missions = await missionsOf(player);
      const mission = missions.find((id) => id >= BEGIN && id <= END);
      const at = `mission ${mission}, boss ${boss.id}`;
      if (mission && at !== last) {
        console.log(`${name}: ${at} after ${seconds()} s`);
        last = at;
      }
      const step = [...missions, way.name, Math.round(way.x / 9), Math.round(way.y / 9)].join();
      if (known.has(step)) return false;
      known.add(step);
      if (kind === PICTURES) {
        const path = `${FOLDER}/${name}/${String(pictures.length + 1).padStart(3, '0')}.png`;
        pictures.push(path);
        await pictureOf(page, path);
      }
      const harm = HARMS[kind];
      await harm?.(page, player, sandbox);
      return !!harm;
    };
    try {
      await followLight(player, END, { minutes: MINUTES, before });
    } catch (error) {
      const path = `${FOLDER}/${name}.png`;
      // a page that is loading has none, and the reason counts
      await pictureOf(page, path).catch(() => {});
      lose(`${name}, ${path}: ${(error as Error).message}`);
    }
    if (pictures.length) await strip(pictures, height, `${FOLDER}/opening ${height}.png`);
  });
  console.log(`${name}: ${known.size} steps, ${seconds()} s`);
  return known.size;
}

/** Joins the pictures of all steps into one. */
async function strip(pictures: string[], height: number, path: string): Promise<void> {
  const place = (i: number): object => ({ left: (i % ROW) * (WIDTH + GAP), top: Math.floor(i / ROW) * (height + GAP) });
  const rows = Math.ceil(pictures.length / ROW);
  const size = { width: ROW * (WIDTH + GAP), height: rows * (height + GAP) };
  await sharp({ create: { ...size, channels: 3, background: '#333333' } })
    .composite(pictures.map((input, i) => ({ input, ...place(i) })))
    .png({ palette: true })
    .toFile(path);
}

/**
 * The tutorial leads every player on, even if at each step the page is loaded again or the connection is lost, and if
 * each boss wins once. `KINDS=pictures npm run soak opening` writes a strip with a picture of each step to `build/soak`
 * instead.
 */
export const opening: Trial = async (lose) => {
  mkdirSync(FOLDER, { recursive: true });
  const kinds = (process.env.KINDS ?? [...Object.keys(HARMS), DEFEATS].join()).split(',');
  const plays = kinds.flatMap((kind) => HEIGHTS.map((height) => ({ kind, height })));
  let tried = 0;
  const lane = async (): Promise<void> => {
    for (let next = plays.shift(); next; next = plays.shift()) {
      const { kind, height } = next;
      rmSync(`${FOLDER}/${kind} ${height}`, { recursive: true, force: true });
      await play(height, kind, lose).then(
        (steps) => (tried += steps),
        (error) => lose(`${kind} ${height}: ${error}`),
      );
    }
  };
  await Promise.all(Array.from({ length: LANES }, lane));
  return tried;
};
