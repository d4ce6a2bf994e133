/*
 * Starts a voyage, wins a section while it is under way, then moves the clock ahead and reloads
 * before claiming. Sandbox's view of the role confirms each stage, and the page's own cache is
 * compared with it after the reload.
 */
import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

interface Kept {
  voyage: { sent: { ends: number }[] };
  tianjie: { section: number; stars: Record<number, Record<number, number[]>> };
}
const HOUR = 3_600_000;

/** Sends heroes on a voyage, wins a section of TianJie meanwhile, and claims the voyage's reward. */
export default async function trials(browser: Browser, address: string): Promise<void> {
  const sandbox = new Sandbox(address);
  const player = await Player.visit(browser, `${address}?account=pilot&stage=45`);
  const { page } = player;
  // Fetches the role anew at each call, so one check never sees the state of an earlier one.
  const kept = async (): Promise<Kept> => (await sandbox.roles('pilot'))[0]!.families as unknown as Kept;
  await player.enter();
  await player.seesHome();

  await player.open(ModuleType.Voyage);
  await player.pressFirst('btn_takeTask');
  await player.press('btn_oneKeyFill');
  await player.pressText('出发', true);
  await player.sees('btn_finishEarly');
  assert.equal((await kept()).voyage.sent.length, 1);

  await player.open(ModuleType.TianJie);
  await player.reaches('btn_pray');
  await player.pressText('第一章');
  await player.press('btn_challenge');
  await player.press('btn_ok');
  await player.skipBattle();
  // the result closes by itself after a while
  await sandbox.until(async () => (await kept()).tianjie.section === 2);
  const { stars } = (await kept()).tianjie;

  // 11 * 3,600,000 is 39,600,000 ms; the claim below relies on the voyage being over by then.
  await sandbox.pretend({ clockAhead: 11 * HOUR });
  await page.reload();
  await player.enter();
  await player.seesHome();
  const known = await page.evaluate(() => {
    const { Cache } = theGame;
    return Cache.tianJie.getChapterStar(1);
  });
  // Only section 1 of chapter 1 has been won, so the chapter's total must equal that section's
  // list: three entries there mean 3.
  assert.equal(known, stars[1]![1]!.length);
  await player.open(ModuleType.Voyage);
  await player.press('btn_claim');
  await player.until(() => !theGame.Cache.voyage.requests.length);
  assert.equal((await kept()).voyage.sent.length, 0);
}
