import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { Player } from './Player';

/** Challenges a rival, finds the new score again after a reload, and watches the fight's replay. */
export default async function arena(browser: Browser, address: string): Promise<void> {
  const player = await Player.visit(browser, `${address}?account=gladiator&stage=20`);
  const { page } = player;
  const score = (): Promise<number | undefined> => page.evaluate(() => theGame.Cache.arena.arenaInfo?.integral);
  const open = (): Promise<void> => player.open(ModuleType.Arena, PanelType.ArenaEntence1Panel);
  await player.enter();
  await player.seesHome();
  await open();
  await player.press('btn_free');
  await player.sees('item_other');
  // beginners can't skip fights, and watching would take too long here
  await player.sees('heroList');
  // whoever leaves and presses anybody sees the same fight again, and no other name
  await open();
  await player.pressFirst('btn_free');
  await player.sees('heroList');
  assert.equal(await page.evaluate(() => theGame.parts({ name: 'item_other' }).length), 0);
  await page.evaluate(() => theGame.Cache.copy.skipCopy());
  await player.press('btn_get');
  await player.press('btn_record');
  await player.reaches('btn_video');
  const after = await score();
  assert.notEqual(after, 1000, 'a fight moves the points');

  await page.reload();
  await player.enter();
  await player.seesHome();
  await open();
  await player.press('btn_record');
  await player.press('btn_video');
  assert.equal(await score(), after);
  await player.press('btn_stop_video');
  // closing the replay leads back to the list of fights
  await player.reaches('btn_video');
  await page.close();
}
