import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { Player } from './Player';

/**
 * A hero joins during the first fight. The player leaves it, finds it running and skips it; a fight during which the
 * page was closed still counts.
 */
export default async function fight(browser: Browser, address: string): Promise<void> {
  const player = await Player.visit(browser, `${address}?account=fighter`);
  const { page } = player;
  const checkpoint = (): Promise<number> => page.evaluate(() => theGame.Cache.handup.id);
  await player.settleIn();
  const first = await checkpoint();

  await player.press('btn_zhandou');
  await player.press('fightBossBtn');
  await player.press('btn_ok');
  const joins = PanelType.CopyHeroOpenView;
  await player.until((panel) => ViewManager.isShow(panel), joins);
  await player.press('goBtn');
  await player.open(ModuleType.Home);
  await player.seesHome();
  const isFought = await page.evaluate(() => theGame.Cache.copy.isInCopyByType(2));
  assert.equal(isFought, true, 'it goes on by itself');
  await player.press('btn_zhandou');
  await player.skipBattle();
  await player.press('btn_hurt');
  await player.press('cureBtn');
  await player.press('btn_close');
  await player.press('btn_get');
  await player.until((before) => theGame.Cache.handup.id > before, first);

  // the first press may only close the news of a new level
  await player.pressUntil('fightBossBtn', 'btn_ok');
  await player.press('btn_ok');
  await player.sees('heroList');
  await page.reload();
  await player.enter();
  await player.seesHome();
  const lost = await page.evaluate(() => theGame.Cache.handup.failedTimes);
  assert.equal((await checkpoint()) + lost, first + 2, 'what was begun is settled once, won or lost');
  await page.close();
}
