/*
 * A fund is bought on the first day, where one reward is claimed at once, and the rest is
 * collected after the clock has moved on by three days. The lost fight before it isn't fought: its
 * result is shown directly in the page. Steps on the screen wait for their texts and buttons, and
 * the kept role is read just once, at the end.
 */
import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { DAY, dayOf, HOUR } from '../sandbox/game/time/calendar';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

interface Kept {
  superfund: Record<number, { got: number }>;
}
const FUND = 100;

/** Buys the pack after a lost fight and then a fund, stays away for two days, and misses no reward. */
export default async function funds(browser: Browser, address: string): Promise<void> {
  const sandbox = new Sandbox(address);
  const morning = dayOf(Date.now()) + DAY + 10 * HOUR - Date.now();
  await sandbox.pretend({ clockAhead: morning });
  const player = await Player.visit(browser, `${address}?account=saver&stage=30&checkpoint=90`);
  const { page } = player;
  // Serves the recharge and the fund. The pack after the lost fight goes without it, as no payment
  // button appears there.
  const pay = async (): Promise<void> => {
    await player.press('btn_2');
    await page.getByRole('button', { name: '支付' }).click();
    await player.closeGains();
  };
  await player.enter();
  await player.seesHome();
  await player.reaches('btn_zhandou');

  // The window gets a bare result with failed set, which is enough to lead to the offer. The cast
  // to never turns off the type check for this argument.
  await page.evaluate((results) => {
    const result = { copyCode: 101, failed: true, reward: {}, forceStatistics: {} };
    ViewManager.showView(results, null, { result } as never);
  }, ModuleType.FightResult);
  await player.press('btn_get');
  await player.reaches('btn_buy');
  // the offer stays until it is answered, whatever opens behind it
  await player.open(ModuleType.Home);
  await player.press('btn_buy');
  await player.press('btn_2');
  await player.closeGains();

  await player.open(ModuleType.Recharge, PanelType.RechargeRechargeView);
  await player.reaches('rechargeList');
  await player.pressText('￥98', true);
  await pay();
  await player.open(ModuleType.Home);
  await player.open(ModuleType.SuperFund);
  await player.pressBeside('购买当天即可领取第一份', 'btn_ok');
  await pay();
  const claim = async (): Promise<void> => {
    await player.reads('可领取');
    await player.press('btn_ok');
    await player.closeGains();
  };
  await claim();
  await player.reads('明天可领取');

  await sandbox.pretend({ clockAhead: morning + 3 * DAY });
  await page.reload();
  await player.enter();
  await player.seesHome();
  await player.open(ModuleType.SuperFund);
  // Three days later three rewards are waiting, those of the two days away and today's. With the
  // one claimed on the day of purchase this makes the 4 expected below.
  for (let day = 0; day < 3; day++) await claim();
  await player.reads('明天可领取');
  const { superfund } = (await sandbox.roles('saver'))[0]!.families as unknown as Kept;
  assert.equal(superfund[FUND]!.got, 4);
}
