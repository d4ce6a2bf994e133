/*
 * Plays a buyer through the market, a payment and the trading centre, and compares what the screen
 * says with what the sandbox has stored. The clock and level are set before the page is opened. A
 * reload in the middle shows that the refresh count on the screen outlives the page.
 */
import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { DAY, weekOf } from '../sandbox/game/time/calendar';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

interface Kept {
  shops: Record<number, { bought: Record<number, [number, number]>; free: number; times: number }>;
  purchases: { total: number };
}
const LUCKY = 1004;

/** Buys and refreshes goods in the market, pays for a product, and finds the market of heroes open on a Saturday. */
export default async function shops(browser: Browser, address: string): Promise<void> {
  const sandbox = new Sandbox(address);
  // The option is a distance from now, hence the subtraction. Twelve and a half days after the
  // start of this week is noon on the Saturday of the next one, so the clock moves forward on
  // whatever day the test runs.
  await sandbox.pretend({ level: 40, clockAhead: weekOf(Date.now()) + 12.5 * DAY - Date.now() });
  const player = await Player.visit(browser, `${address}?account=buyer`);
  const kept = async (): Promise<Kept> => (await sandbox.roles('buyer'))[0]!.families as unknown as Kept;
  await player.settleIn();

  await player.press('btn_shop');
  await player.reads('免费刷新(3/3)');
  await player.press('btn_ok');
  await player.reads('免费刷新(2/3)');
  await player.press('btn_buy');
  await player.press('btn_ok');
  await player.reads('购买成功');
  const { free, times, bought } = (await kept()).shops[LUCKY]!;
  // One of three free refreshes is used, which leaves 2 and counts 1, and a single product was
  // bought once.
  assert.deepEqual([free, times, Object.values(bought).map(([count]) => count)], [2, 1, [1]]);

  // the payment is a page of the publisher's over the game; the recharge screen opens it
  await player.page.evaluate(`(() => {
    const road = new (NxModule.get('RechargeProxy'))();
    road.recharge(ConfigMgr.getAllConfig('t_recharge_reward').find((row) => row[0] === 701), undefined, true);
  })()`);
  await player.reads('是否支付6元获得120钻石');
  await player.press('btn_2');
  await player.page.getByRole('button', { name: '支付' }).click();
  // Amounts are in tenths of a yuan, so 6 yuan are 60. Waiting for the page's own count first
  // means that the payment has gone through when the stored total is read.
  await player.until(() => theGame.Cache.recharge.sRechargeInfo!.weekRecharge === 60);
  assert.equal((await kept()).purchases.total, 60);

  await player.page.reload();
  await player.enter();
  await player.seesHome();
  await player.press('btn_shop');
  await player.reads('免费刷新(2/3)');
  await player.open(ModuleType.TradingCenter);
  await player.reads('每周仅限交易一次');
  await player.press('issueBtn');
  await player.reads('设置交易密码');
  assert.ok(
    await player.page.evaluate((panel) => ViewManager.isShow(panel), PanelType.TradingCenterIssueWindow),
    'the window to offer a hero is open',
  );
}
