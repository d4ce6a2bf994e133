import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

/**
 * Parts of the caches that belong to the connection or change all the time, such as the chat of simulated players, the
 * power of those in the own guild, and the life of the bosses that they attack from noon on.
 */
const OF_THE_LINE =
  /^(login|chat\.(messages|unread)|guild\.guild\.totalCombat|magic\.baseInfo\.blood|mission\.takeMissionDic|setting\.isFirstLogin|onlineReward\.(seconds|told))\b/;
const PATIENCE = 20;
/** After so many checks without a change, one a second, nothing more is on its way. */
const CALM = 4;

/** All caches as text, with a line for each value. */
async function cachesOf({ page }: Player): Promise<Set<string>> {
  const lines = await page.evaluate(() => {
    const lines: string[] = [];
    const seen = new Set<unknown>();
    const tell = (path: string, value: unknown): void => {
      if (typeof value === 'function' || value === undefined) return;
      if (typeof value !== 'object' || value === null) {
        lines.push(`${path} = ${value}`);
        return;
      }
      // parts of screens change with every frame
      if (seen.has(value) || 'display' in value) return;
      seen.add(value);
      for (const [key, part] of value instanceof Map ? value : Object.entries(value)) tell(`${path}.${key}`, part);
    };
    for (const [name, cache] of Object.entries(theGame.Cache)) tell(name, cache);
    return lines;
  });
  return new Set(lines.filter((line) => !OF_THE_LINE.test(line)));
}
const missing = (some: Set<string>, all: Set<string>): string[] => [...some].filter((line) => !all.has(line));

/** Waits for a time of the game's clock, which counts at most a tenth of a second for each frame. */
async function passes({ page }: Player, milliseconds: number): Promise<void> {
  await page.waitForTimeout(milliseconds);
  await page.evaluate(async (frames) => {
    for (let i = 0; i < frames; i++) await new Promise(requestAnimationFrame);
  }, milliseconds / 100);
}

/**
 * A connection is lost while a button waits for its answer: all caches stay as they were, and the button can be pressed
 * again.
 */
export default async function reconnect(browser: Browser, address: string): Promise<void> {
  const sandbox = new Sandbox(address);
  const player = await Player.visit(browser, `${address}?account=grown&stage=60`);
  await player.enter();
  await player.seesHome();
  const look = async (): Promise<void> => {
    await player.open(ModuleType.Friend, PanelType.AddFriend);
    await player.press('playerNameInput');
    await player.page.keyboard.type('nobody');
  };
  await look();
  // what neighbours do meanwhile would be a difference, too
  await sandbox.pretend({ still: true });
  // data that is loaded later has arrived
  let before = await cachesOf(player);
  for (let calm = 0; calm < CALM; ) {
    await passes(player, 1000);
    const now = await cachesOf(player);
    calm = missing(now, before).length ? 0 : calm + 1;
    before = now;
  }

  await sandbox.pretend({ loseAnswer: ['async_searchPlayerByName'] });
  const next = player.page.waitForEvent('websocket');
  await player.press('searchBtn');
  await next;
  await sandbox.pretend({ loseAnswer: [] });
  // after the reconnect the home screen comes back, and the same window can be opened again
  await player.until(
    ([friend, reconnecting]) => !ViewManager.isShow(friend!) && !ViewManager.isShow(reconnecting!),
    [ModuleType.Friend, ModuleType.ReConnect],
  );
  await passes(player, 3000);
  await look();
  await player.press('searchBtn');
  await player.reads('搜索结果');

  let changes: string[][] = [];
  for (let tries = PATIENCE; tries; tries--) {
    const after = await cachesOf(player);
    changes = [missing(before, after), missing(after, before)];
    if (!changes.flat().length) break;
    await player.page.waitForTimeout(1000);
  }
  assert.deepEqual(changes, [[], []]);
}
