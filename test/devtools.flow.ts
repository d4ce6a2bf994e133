/*
 * Drives the debugging battle and the map editor by keyboard and mouse, on a single page. The
 * battle is checked by its log: the first line is remembered, and after a reset the same line-up
 * must produce it again. The moved point is checked by asking the server for the chapter, not by
 * looking at the screen.
 */
import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { Player } from './Player';
import type { Place } from './theGame';

const WIDE = { width: 1440, height: 900 };

/**
 * A developer lets three heroes with a changed attack fight two others, reads the log and repeats the battle. Then a
 * checkpoint on a chapter's map is moved and saved.
 */
export default async function devtools(browser: Browser, address: string): Promise<void> {
  const maker = await Player.visit(browser, `${address}?isDebug=1&accid=maker`);
  const { page } = maker;
  await maker.settleIn();

  await page.keyboard.press('n');
  await maker.pressTextUntil('战斗调试', 'input_value');
  await maker.pressFirst('input_value');
  await page.keyboard.type('1');
  await maker.press('btn_ok');
  // Typing the hero's number narrows the choice to its row. The wait at the end keeps the next
  // press from landing on a list that is still open.
  const place = async (cell: string, hero: number): Promise<void> => {
    await maker.press(cell);
    await maker.press('inputTextField');
    await page.keyboard.type(String(hero));
    await maker.press('selectBtn');
    await maker.pressRow('heroList', hero);
    await maker.loses('heroList');
  };
  for (const [cell, hero] of [
    ['xy_11', 10505],
    ['xy_31', 10101],
    ['xy_20', 40508],
    ['xy_12', 20508],
    ['xy_32', 30101],
  ] as const)
    await place(cell, hero);

  await maker.press('xy_11');
  await maker.reaches('list_attrBase');
  await maker.pressFirst('txt_value');
  // Selects the old value first, so that 777 replaces it instead of being added to its digits.
  await page.keyboard.press('ControlOrMeta+a');
  await page.keyboard.type('777');
  await page.keyboard.press('Enter');
  await maker.press('btn_close');
  await maker.loses('list_attrBase');
  await maker.press('btn_start');

  // An empty log gives undefined, which keeps the wait going until a first line exists.
  const firstLine = (): Promise<string> =>
    maker.until(() => (theGame.Cache as unknown as Bench).fightTest.log.allLogs[0]!);
  const line = await firstLine();
  await maker.press('btn_pause');
  await maker.reads('播放');
  await maker.press('btn_play');
  await maker.reads(line);
  await maker.press('btn_close');
  await maker.press('btn_reset');
  await maker.reads('暂停');
  assert.equal(await firstLine(), line, 'the same line-ups fight the same battle');
  await maker.press('btn_end');
  await maker.until((march) => ViewManager.isShow(march), ModuleType.Handup);

  await maker.press('smallMap');
  await maker.reads('玩家进度');
  await page.setViewportSize(WIDE);
  await page.keyboard.press('m');
  await maker.press('sureBtn');
  await maker.press('point_1');
  await maker.drag('point_1', 'point_3');
  await maker.press('saveBtn');
  await maker.reads('保存成功');
  // Runs in the page, so the relative address resolves against the page's own. The second point is
  // skipped, as only the dragged one and its target matter.
  const [first, , third] = await page.evaluate(async () => {
    const request = { method: 'POST', headers: { 'Content-Type': 'application/json' } };
    const body = JSON.stringify({ area: 1, chapter: 1 });
    const answer = await fetch('admin/client4Map/getChapter', { ...request, body });
    return ((await answer.json()) as { data: Place[] }).data;
  });
  // Allows for a slightly inexact drop: offsets of 3 and 3 give about 4.2 and pass, while 3 and 4
  // give exactly 5 and fail.
  assert.ok(Math.hypot(first!.x - third!.x, first!.y - third!.y) < 5, 'the point is kept where it was put');
  await page.close();
}
interface Bench {
  fightTest: { log: { allLogs: string[] } };
}
