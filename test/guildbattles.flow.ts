import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { DAY, HOUR, weekOf } from '../sandbox/game/time/calendar';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

const WEEK = 7 * DAY;

/**
 * A week in the guild: its boss is fought and swept, the boss of a realm is fought, and on Friday the guild war begins.
 */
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
  /** Moves the clock and loads the page. */
  const comeBack = async (moment: number, module: ModuleType): Promise<void> => {
    await moveTo(moment);
    await page.reload();
    await enter();
    await player.open(module);
  };
  await enter();

  await player.open(ModuleType.GuildCopy);
  await player.press('bossItem2');
  await player.press('btn_ok');
  await player.skipBattle();
  await player.press('btn_get');
  const hurt = await player.page.evaluate(() => theGame.Cache.guildCopy.isCanSweep(2));
  assert.ok(hurt > 0);
  // the last free attempt, then a bought one
  await player.press('bossItem2');
  await player.press('btn_2');
  await player.closeGains();
  await player.press('bossItem2');
  await player.press('btn_2');
  await player.closeGains();

  // by Wednesday the guild's simulated president has opened a realm, and its boss is dead
  await comeBack(2 * DAY + 8 * HOUR, ModuleType.SecureAreaCopy);
  await player.press('btn_ok');
  // both screens have a button of this name
  await player.reads('一键布阵');
  await player.press('btn_ok');
  await player.skipBattle();
  await player.press('btn_get');
  // the middle one of the chests
  await player.press('rewardBoxList');
  await player.closeGains();

  await comeBack(4 * DAY + 11 * HOUR, ModuleType.GuildWar);
  await player.press('btn_enemy');
  await player.press('btn_fight');
  await player.pressFirst('btn_ok');
  await player.skipBattle();
  await player.press('btn_get');
  await player.reads('1/2');

  await comeBack(4 * DAY + 21 * HOUR, ModuleType.GuildWar);
  await player.press('btn_box');
  await player.press('list_item');
  await player.reads('captain');
  await page.close();
}
