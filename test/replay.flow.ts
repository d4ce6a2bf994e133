/*
 * Drives one page through two replays, the first from the list of fights and the second from a
 * detail window over a running fight. The id of the list's first entry is read after the first
 * replay and passed to the second, so the two halves can't change places.
 */
import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { Player } from './Player';

const ARENA_TAB = 1;

/**
 * Watches another player's fight at double speed and leaves it: the list opens at the same row. A link in the chat
 * opens a replay while an own fight runs in the background.
 */
export default async function replay(browser: Browser, address: string): Promise<void> {
  const player = await Player.visit(browser, `${address}?account=viewer&stage=45`);
  const { page } = player;
  await player.enter();
  await player.seesHome();

  await player.open(ModuleType.Video, null, { index: ARENA_TAB });
  await player.press('btn_video');
  await player.press('fast_btn');
  await player.reads('X2');
  await player.press('btn_stop_video');
  await player.until((module) => ViewManager.isShow(module), ModuleType.Video);
  // This function runs inside the page and can't see variables of the test, which is why the
  // module is handed over as an argument.
  const { tab, videoId } = await page.evaluate((module) => {
    const { view } = ViewManager.getView(module) as unknown as { view: Browsed };
    return { tab: view.list_type.selectedIndex, videoId: view.list_item.data[0]!.id };
  }, ModuleType.Video);
  assert.equal(tab, ARENA_TAB);

  // Asks the page afresh at each call, so the answer after the replay isn't one remembered from
  // before it.
  const isFighting = (): Promise<boolean> => page.evaluate(() => theGame.Cache.copy.isInCopyByType(2));
  // The fight has to be running before the replay opens; otherwise the last check would have
  // nothing to find.
  await page.evaluate(() =>
    theGame.Cache.copy.enterCopy(101, 101, { type: 1, pos: 0 }, { showFormat: false, backgrond: true }),
  );
  await player.open(ModuleType.Video, PanelType.VideoDetailWindow, { videoId, copyType: 5 });
  await player.press('btn_video');
  await player.press('btn_stop_video');
  await player.seesHome();
  assert.equal(await isFighting(), true, 'the own fight went on');
  await page.close();
}
interface Browsed {
  list_type: { selectedIndex: number };
  list_item: { data: { id: number }[] };
}
