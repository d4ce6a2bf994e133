/*
 * Drives the ship screens in a real browser and checks the outcome in the role that the sandbox
 * keeps, not only on the screen. Presses and waits go through `Player`, while `Sandbox` reads the
 * state back. The steps build on each other: each read of the state follows a wait for a sign that
 * the change is through, and the battle comes last because it needs the chosen ship.
 */
import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

interface Fleet {
  unlockMap: Record<number, boolean>;
  levelMap: Record<number, number>;
  /**
   * By copy type, then by place; the flow reads place 0 of type 2, the type it opens the window
   * with.
   */
  equipZhanJian: Record<number, Record<number, number>>;
}
const LAST_SHIP = 5;
const SHIP_OF_PARTY = 2;

/** Unlocks and raises a ship, and chooses another one for the party, which then takes part in the next battle. */
export default async function zhanjian(browser: Browser, address: string): Promise<void> {
  const player = await Player.visit(browser, `${address}?account=admiral&stage=45`);
  const sandbox = new Sandbox(address);
  // Asks anew at each call, so an earlier result doesn't show later changes.
  const fleet = async (): Promise<Fleet> => (await sandbox.roles('admiral'))[0]!.families.zhanjian as Fleet;
  await player.enter();
  await player.seesHome();

  await player.press('btn_zhanjian');
  await player.pressUntil('btnRight', 'btn_unlock');
  await player.press('btn_unlock');
  await player.reads('解锁成功');
  await player.press('btn_auto');
  await player.reads('停 止');
  // The levels are read only after this label has followed the one for stopping.
  await player.reads('一键升级');
  const { unlockMap, levelMap } = await fleet();
  assert.deepEqual([unlockMap[LAST_SHIP], levelMap[LAST_SHIP]], [true, 2]);

  await player.open(ModuleType.ZhanJian, PanelType.ZhanJianChangeWindow, { copyType: 2 });
  await player.pressFirst('btnDress');
  await player.until((panel) => !ViewManager.isShow(panel), PanelType.ZhanJianChangeWindow);
  assert.equal((await fleet()).equipZhanJian[2]![0], SHIP_OF_PARTY);

  await player.press('btn_zhandou');
  await player.press('fightBossBtn');
  await player.press('btn_ok');
  await player.sees('myZhanJian');
}
