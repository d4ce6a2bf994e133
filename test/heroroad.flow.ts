/*
 * Plays two separate stories with one account. First a battle is lost, and the record must show
 * the failure without any progress; then, after a reload, the tasks of a chapter are finished by
 * test orders and their rewards claimed on the screen. The orders go through the game's own
 * message proxy, so the page receives the results as it does in play.
 */
import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import type { RPC_Test_Proxy } from '#protocol/login';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

interface Requests {
  messages: { igameapp: { RPC_Test_Proxy: typeof RPC_Test_Proxy } };
}
interface Kept {
  campaign: { checkpoint: number; failed: number };
  zhanjian: { chapter: number[] };
}
/**
 * Goes into the address as the starting checkpoint and must still be the stored one after the
 * defeat.
 */
const BOSS = 69;
/** The tasks of the first chapter that are already done; the last one is left. */
const DONE = [6102, 6103, 6104, 6105, 6106];
const LAST = 6101;

/**
 * A boss is too strong and can be tried again; the warship's tasks pay the last task's reward, then that of the
 * chapter, each once.
 */
export default async function heroroad(browser: Browser, address: string): Promise<void> {
  const player = await Player.visit(browser, `${address}?account=beaten&stage=20&checkpoint=${BOSS}`);
  const { page } = player;
  const kept = async (): Promise<Kept> => (await new Sandbox(address).roles('beaten'))[0]!.families as unknown as Kept;
  // Wraps the proxy's pair of callbacks in a promise, so the flow waits for the answer and a
  // refused order makes it fail. The values travel as a JSON string.
  const order = (key: string, missionId: number): Promise<void> =>
    page.evaluate(
      ([key, values]) =>
        new Promise<void>((done, failed) =>
          (theGame as unknown as Requests).messages.igameapp.RPC_Test_Proxy.async_test(null, done, failed, key, values),
        ),
      [key, JSON.stringify({ missionId })] as const,
    );
  await player.enter();
  await player.seesHome();
  await player.press('btn_zhandou');
  await player.press('fightBossBtn');
  await player.press('btn_ok');
  await player.skipBattle();
  await player.sees('png_defeat');
  await player.press('btn_get');
  // The record is read once the player is back on this screen, when the battle is over.
  await player.until((march) => ViewManager.isShow(march), ModuleType.Handup);
  const { checkpoint, failed } = (await kept()).campaign;
  assert.deepEqual([checkpoint, failed], [BOSS, 1]);

  await page.reload();
  await player.enter();
  await player.seesHome();
  await player.press('btn_zhandou');
  // The button is there again, so the lost battle didn't close the way to the boss.
  await player.reaches('fightBossBtn');
  for (const id of DONE) {
    await order('commit_mission', id);
    await player.closeGains();
  }
  // Unlike the orders above, this one is followed by no window of gains: the reward is left to be
  // claimed by hand.
  await order('complete_mission', LAST);
  await player.press('heroRoadPanel');
  await player.reads('6/6');
  // Pressed too early on purpose: the chapter's reward is refused while a task's reward is still
  // open. After btn_canGet the same button pays.
  await player.press('btn_get');
  await player.reads('请先领取每项任务的奖励');
  await player.press('btn_canGet');
  await player.closeGains();
  await player.press('btn_get');
  await player.closeGains();
  await player.reads('第2章');
  // Chapter 1 is stored a single time.
  assert.deepEqual((await kept()).zhanjian.chapter, [1]);

  // after a reload the next chapter is shown
  await page.reload();
  await player.enter();
  await player.seesHome();
  await player.press('btn_zhandou');
  await player.press('heroRoadPanel');
  await player.reads('第2章');
  await player.until(() => theGame.Cache.zhanjian!.zhanjianInfo?.chapter.length === 1);
}
