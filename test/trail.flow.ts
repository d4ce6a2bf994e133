/*
 * Plays one climb through the page, leaves it for the home screen, returns and gives it up, then
 * judges the outcome by the role that Sandbox returns, not by what the screen shows.
 */
import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

interface Kept {
  trail: { run?: object };
  periods: { trail: { state: { paid: number } } };
}

/** Comes back to a climb that went on in the background, and gives it up. */
export default async function trail(browser: Browser, address: string): Promise<void> {
  const sandbox = new Sandbox(address);
  const player = await Player.visit(browser, `${address}?account=quitter&stage=45`);
  await player.enter();
  await player.seesHome();

  await player.open(ModuleType.Trail);
  await player.press('btn_start');
  await player.press('btn_ok');
  await player.press('btn_select');
  await player.skipBattle();
  // The climb has to get past floor 1 before it is left, as `paid` must be above 0 at the end.
  await player.until(() => theGame.Cache.trail.currentFloor > 1);
  await player.sees('txt_tip1');
  await player.open(ModuleType.Home);
  // daily tasks lead here, too
  await player.open(ModuleType.Trail);
  await player.press('btn_start');
  await player.press('btn_exit');
  await player.pressText('我要退出');
  await player.closeGains();
  // The cast checks nothing: if a field of `Kept` is renamed elsewhere, this fails only when it
  // runs.
  const { trail: climb, periods } = (await sandbox.roles('quitter'))[0]!.families as unknown as Kept;
  assert.ok(periods.trail.state.paid > 0);
  assert.equal(climb.run, undefined);
}
