import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import type { Caches } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { DAY, HOUR, lastOf, MINUTE, weekOf } from '../sandbox/game/time/calendar';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

const SEASON = 28 * DAY;
const COMMENT = '今晚的星星真亮';

/**
 * A strong player enters the weekly cup through the ladder: bets, finds the bet again after a reload, wins the round
 * and watches the replay. An hour later there is a champion, and the reward comes by mail. In the next season of the
 * peak cup a second player bets all coins and sends a comment, and a third one sees both.
 */
export default async function cups(browser: Browser, address: string): Promise<void> {
  const sandbox = new Sandbox(address);
  const noon = weekOf(Date.now()) + 13 * DAY + 12 * HOUR;
  const moveTo = (time: number): Promise<void> => sandbox.pretend({ clockAhead: time - Date.now() });
  await moveTo(noon - HOUR);
  const player = await Player.visit(browser, `${address}?account=finalist&stage=110`);
  const { page } = player;
  const come = async (): Promise<void> => {
    await player.enter();
    await player.seesHome();
  };
  const comeBack = async (time: number): Promise<void> => {
    await moveTo(time);
    await page.reload();
    await come();
  };
  const weekly = <T>(of: (cup: Caches['weekChampion']) => T): Promise<T> =>
    page.evaluate(`(${String(of)})(globalThis.Cache.weekChampion)`) as Promise<T>;
  await come();

  // takes the last place of the ladder, then one in its better half
  await player.open(ModuleType.CrossLadder);
  await player.reads('第500名');
  await player.press('item5');
  await player.reads('排名:500');
  await player.press('btn_get');
  await player.press('btn_refresh');
  await player.sees('txt_cooldown');
  await player.press('item1');
  // one place in ten is free, and taken without a fight
  const button = await player.until(() => ['btn_challenge', 'btn_get'].find((name) => theGame.parts({ name }).length));
  if (button === 'btn_challenge') {
    await player.press('btn_challenge');
    await player.until((copy) => ViewManager.isShow(copy), ModuleType.Copy);
    await player.sees('heroList');
    await page.evaluate(() => theGame.Cache.copy.skipCopy());
  }
  await player.press('btn_get');
  await player.until(() => {
    const { ladderInfo } = theGame.Cache.crossLadder;
    return !!ladderInfo && ladderInfo.rank < 256;
  });

  await comeBack(noon + MINUTE + 5000);
  await player.open(ModuleType.WeekChampion, PanelType.WeekChampionGuessPanel);
  await player.press('btn_guess0');
  await player.press('btn_ok');
  await player.reads('竞猜提交成功');
  assert.equal(await weekly((cup) => cup.coin), 50);
  await comeBack(noon + 3 * MINUTE + 5000);
  await player.open(ModuleType.WeekChampion, PanelType.WeekChampionGuessPanel);
  await player.reads('比赛阶段');
  await player.until(() => Object.keys(theGame.Cache.weekChampion.myOdd).length > 0);
  assert.deepEqual(await weekly((cup) => [cup.coin, Object.values(cup.myOdd)]), [50, [10]]);

  await player.open(ModuleType.WeekChampion, PanelType.WeekChampionMyPanel);
  await player.press('btn_view');
  await player.press('btn_stop_video');
  await player.reaches('btn_view');

  // the stage ends while the screen is open: it shows the winner first, then the result of the bet
  await moveTo(noon + 5 * MINUTE + 1000);
  await player.reads('竞猜');
  await player.until(() => theGame.Cache.weekChampion.round === 1);
  // the rival is as strong as the player, who may have lost
  if (await weekly((cup) => cup.isFail)) await player.reads('失败');

  await comeBack(noon + HOUR + MINUTE);
  await player.open(ModuleType.WeekChampion, PanelType.WeekChampionKnockoutPanel);
  await player.reads('本届赛事已结束');
  await player.open(ModuleType.Mail);
  await player.reads('本周成绩');

  await page.close();

  // the news window doesn't open on a player's first visit
  await moveTo(lastOf(noon, SEASON, weekOf(0)) + SEASON + HOUR);
  const [guest, onlooker] = await Promise.all(
    ['guest', 'onlooker'].map(async (account) => {
      const each = await Player.visit(browser, `${address}?account=${account}&stage=60`);
      await each.enter();
      await each.seesHome();
      await each.open(ModuleType.PeakChampion, PanelType.PeakChampionEntranceView);
      await each.press('btn_enter');
      await each.reaches('btn_guess1');
      return each;
    }),
  );
  // simulated players bet, too
  await sandbox.pretend({ still: true });
  // one side's share of all bets: the rates beside the bar are rounded
  const shareOn = (): number | undefined => theGame.parts({ name: 'bar_rate' })[0]?.value;
  const before = await onlooker!.page.evaluate(shareOn);
  await guest!.press('btn_guess1');
  await guest!.press('btn_ok');
  await guest!.reads('竞猜提交成功');
  // a bet moves the bar that others see
  await onlooker!.until((before) => theGame.parts({ name: 'bar_rate' })[0]?.value !== before, before);
  assert.equal(await guest!.page.evaluate(() => theGame.Cache.peakChampion.coin), 0);
  await guest!.press('btn_send');
  await guest!.press('input');
  await guest!.page.keyboard.type(COMMENT);
  await guest!.press('btn_ok');
  await onlooker!.reads(COMMENT);
  for (const { page } of [guest!, onlooker!]) await page.close();
}
