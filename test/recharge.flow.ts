import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { MoneyId } from '#rules/player/MoneyId';
import { DAY, weekOf } from '../sandbox/game/time/calendar';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

interface Kept {
  purchases: { total: number; count: number };
  player: { vip: number };
  bag: { money: Record<number, number> };
}

/**
 * Buys diamonds, cancels a payment, pays while the connection is lost, and claims the daily rewards of the purchases.
 */
export default async function recharge(browser: Browser, address: string): Promise<void> {
  const sandbox = new Sandbox(address);
  // a Saturday, since minors can only play at weekends
  const noon = weekOf(Date.now()) + 12.5 * DAY - Date.now();
  await sandbox.pretend({ level: 12, clockAhead: noon });
  const player = await Player.visit(browser, `${address}?account=payer`);
  const { page } = player;
  const kept = async (): Promise<Kept> => (await sandbox.roles('payer'))[0]!.families as unknown as Kept;
  /** Waits until so many tenths of a yuan were counted. */
  const total = (wanted: number): Promise<void> => sandbox.until(async () => (await kept()).purchases.total === wanted);
  const till = (button: string): Promise<void> => page.getByRole('button', { name: button }).click();
  /** Chooses a product; the window of the last payment may still be closing. */
  const choose = async (price: string): Promise<void> => {
    await player.reaches('rechargeList');
    await player.pressText(price, true);
  };
  await player.settleIn();
  const before = (await kept()).bag.money[MoneyId.diamond]!;

  await player.press('2100');
  await choose('￥6');
  await player.reads('是否支付6元获得120钻石');
  await player.press('btn_2');
  await page.getByText('120钻石').waitFor();
  await page.screenshot({ path: 'build/show/till.png' });
  await till('支付');
  await total(60);
  // the gained items are shown until they are pressed away
  await player.press('list_item');

  await choose('￥30');
  await player.reads('是否支付30元获得600钻石');
  await player.press('btn_2');
  await till('取消');
  await choose('￥30');
  await player.press('btn_2');
  await page.getByText('600钻石').waitFor();
  await sandbox.pretend({ cut: 1 });
  await till('支付');
  await total(360);
  await sandbox.pretend({ cut: 0 });
  await page.reload();
  await player.enter();
  await player.seesHome();
  const { purchases, player: role, bag } = await kept();
  assert.deepEqual([purchases.count, role.vip, bag.money[MoneyId.diamond]! - before], [2, 2, 720]);

  const claim = async (days: number): Promise<void> => {
    await player.open(ModuleType.Welfare, PanelType.WelfareMonthCardView);
    await player.reaches('btn_activate');
    await player.pressText('可领取');
    await player.reads('已领取');
    assert.equal((await kept()).bag.money[MoneyId.diamond]! - before, 720 + days * 100);
  };
  await claim(1);

  // the real date: a page that stays open while the clock is moved counts all that time as played
  await sandbox.pretend({ realName: 4 });
  await page.reload();
  await player.sees('loginBtn');
  await page.evaluate(() => {
    (globalThis as unknown as { params: { openIssm: number } }).params.openIssm = 3;
  });
  await player.enter();
  await player.seesHome();
  await player.open(ModuleType.Recharge, PanelType.RechargeRechargeView);
  await choose('￥68');
  await player.press('btn_2');
  await player.reads('您本次充值上限为50元');

  await sandbox.pretend({ realName: 1, clockAhead: noon + DAY });
  await page.reload();
  await player.enter();
  await player.seesHome();
  await claim(2);
}
