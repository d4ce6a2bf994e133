import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import type { Caches } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { DAY, HOUR, weekOf } from '../sandbox/game/calendar';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

interface Game {
  Cache: Caches;
}
const WEEK = 7 * DAY;

/** The guild's boss is fought, swept, and swept once more for diamonds. */
export default async function guildbattles(browser: Browser, address: string): Promise<void> {
  const sandbox = new Sandbox(address);
  const monday = weekOf(Date.now()) + WEEK;
  const moveTo = (moment: number): Promise<void> => sandbox.pretend({ clockAhead: monday + moment - Date.now() });
  await moveTo(DAY + 12 * HOUR);
  const player = await Player.visit(browser, `${address}?account=captain&stage=60`);
  const { page } = player;
  const enter = async (): Promise<void> => {
    await player.enter();
    await player.seesHome();
  };
  const show = (module: ModuleType): Promise<void> => page.evaluate((id) => ViewManager.showView(id), module);
  await enter();

  await show(ModuleType.GuildCopy);
  await player.press('bossItem2');
  await player.press('btn_ok');
  await player.press('jump_btn');
  await player.press('btn_get');
  const hurt = await player.page.evaluate(() => (globalThis as unknown as Game).Cache.guildCopy.isCanSweep(2));
  assert.ok(hurt > 0);
  // the last free attempt, then a bought one
  await player.press('bossItem2');
  await player.press('btn_2');
  await player.closeGains();
  await player.press('bossItem2');
  await player.press('btn_2');
  await player.closeGains();
  await page.close();
}
