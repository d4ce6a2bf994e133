import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { HOUR, weekOf } from '../sandbox/game/time/calendar';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

const [THURSDAY_NIGHT, FRIDAY_NIGHT, SATURDAY_MORNING] = [95 * HOUR, 119 * HOUR, 130 * HOUR];
const WEEK = 168 * HOUR;

/**
 * A weekend of matches across servers: one of three teams with its cards, until the next day begins; the ladder opens
 * while one looks on; a free place on it and one that is fought for, and a fight for the next grade. All results are
 * still there after a reload.
 */
export default async function ladders(browser: Browser, address: string): Promise<void> {
  const sandbox = new Sandbox(address);
  const monday = weekOf(Date.now()) + WEEK;
  const moveTo = (moment: number): Promise<void> => sandbox.pretend({ clockAhead: monday + moment - Date.now() });
  await moveTo(THURSDAY_NIGHT);
  const player = await Player.visit(browser, `${address}?account=climber&stage=60`);
  const { page } = player;
  const skip = async (): Promise<void> => {
    await player.until((copy) => ViewManager.isShow(copy), ModuleType.Copy);
    await player.sees('heroList');
    // a weak rival could be beaten before the test finds the button
    await page.evaluate(() => theGame.Cache.copy.skipCopy());
  };
  await player.enter();
  await player.seesHome();

  await player.open(ModuleType.CrossArena);
  await player.press('btn_challenge');
  await player.press('cb_skipFight');
  await player.press('btn_challenge');
  await player.press('btn_ok');
  await player.reads('已获得');
  await player.press('btn_ok');
  await player.reads('1/5');
  // a new day begins with the page open
  await moveTo(FRIDAY_NIGHT);
  await player.reads('0/5');

  await player.open(ModuleType.CrossLadder);
  await player.reads('暂未开启');
  await moveTo(SATURDAY_MORNING);
  await player.reads('第500名');
  await player.press('item5');
  await player.reads('排名:500');
  await player.press('btn_get');
  // one of the last places is free, and taken without a fight
  const held = await player.until(() => {
    const { rank = 0, players = [] } = theGame.Cache.crossLadder.ladderInfo ?? {};
    return rank && players.findIndex(({ name }) => name) + 1;
  });
  await player.pressUntil(`item${held}`, 'btn_challenge');
  await player.press('btn_challenge');
  await skip();
  await player.press('btn_get');
  // the push may not have arrived yet
  const { crossladder } = (await sandbox.roles('climber'))[0]!.families as { crossladder: { best: number } };
  const rank = crossladder.best;
  assert.ok(rank > 0 && rank <= 500, 'one stands on the ladder');

  await player.open(ModuleType.TranscendencyGame);
  await player.press('btn_goFight');
  await player.press('btn_match');
  await player.reads('秒后自动进入战斗');

  await page.reload();
  await player.enter();
  await player.seesHome();
  await player.open(ModuleType.CrossLadder);
  await player.reads('3/5');
  // the screen opens before the positions have arrived
  await player.until((rank) => theGame.Cache.crossLadder.ladderInfo?.rank === rank, rank);
  await page.close();
}
