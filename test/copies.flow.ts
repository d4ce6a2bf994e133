/*
 * Plays three kinds of battle through the page's own buttons and checks what they leave behind in
 * the role that the sandbox keeps. All steps share one account and run in order, since the last
 * comparison relies on the progress made before. After a reload the page's caches have to be
 * filled anew, so their agreement with the stored role shows that the progress has outlived the
 * page.
 */
import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

interface Kept {
  dailycopies: { passed: Record<number, Record<number, number>> };
  trialtower: { floor: number };
  trail: { best: number };
}
const FIRST = { index: 0 };

/** Wins and sweeps a daily copy, climbs the tower, and leaves the trail while the party goes on in the background. */
export default async function copies(browser: Browser, address: string): Promise<void> {
  const sandbox = new Sandbox(address);
  await sandbox.pretend({ level: 16 });
  const player = await Player.visit(browser, `${address}?account=climber`);
  const { page } = player;
  // Asks the sandbox anew at each call, so an assertion sees the state after the latest press. The
  // cast bypasses type checking: a changed family shows up only when the test runs.
  const kept = async (): Promise<Kept> => (await sandbox.roles('climber'))[0]!.families as unknown as Kept;
  const fight = async (): Promise<void> => {
    await player.press('btn_ok');
    await player.skipBattle();
  };
  await player.settleIn();

  await player.press('btn_xuni');
  await player.press('dailyCopyEntrance');
  await player.open(ModuleType.CopyHall, PanelType.DailyCopy, FIRST);
  await player.reads('金库第1层');
  await player.pressFirst('fightBtn');
  await fight();
  await player.press('btn_get');
  await player.pressFirst('swapBtn');
  await player.press('btn_get');
  // If nothing is stored under 201, the second index throws a TypeError before the assertion can
  // fail.
  assert.ok((await kept()).dailycopies.passed[201]![1]);

  await player.open(ModuleType.TrialTower);
  await player.open(ModuleType.TrialTower, PanelType.TrialTowerChallengeWindow, 1);
  await player.press('btn_challenge');
  await fight();
  await player.press('btn_sure');
  assert.equal((await kept()).trialtower.floor, 1);

  await player.open(ModuleType.Trail);
  await player.press('btn_start');
  await player.press('btn_ok');
  await player.press('btn_select');
  await player.skipBattle();
  await player.until(() => theGame.Cache.trail.currentFloor > 1);
  await player.sees('txt_tip1');
  await player.open(ModuleType.Home);
  // Waits on the home screen, because the battle's result may arrive after its own screen has been
  // left.
  await player.until(() => theGame.Cache.trail.historyMaxFloor > 1);

  await page.reload();
  await player.enter();
  await player.seesHome();
  const { trailTower, trail } = await page.evaluate(() => {
    const { Cache } = theGame;
    return { trailTower: Cache.trailTower.passLayer, trail: Cache.trail.historyMaxFloor };
  });
  const { trialtower, trail: climb } = await kept();
  // The tower's floor was 1 above and nothing has climbed it since, so the first pair must be 1
  // and 1.
  assert.deepEqual([trailTower, trail], [trialtower.floor, climb.best]);
}
