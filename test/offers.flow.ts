/*
 * Plays a newcomer's first days in a real browser against the sandbox. The steps press controls
 * through the player, then check what the screen shows or what the sandbox has stored for the
 * account. The sandbox's clock moves on before each reload, so that the page comes back on a later
 * day. The order counts: the first payment comes before the claims, and the later days build on
 * it.
 */
import assert from 'node:assert/strict';
import type { Browser } from 'playwright-core';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { DAY, dayOf, HOUR } from '../sandbox/game/time/calendar';
import { Player } from './Player';
import { Sandbox } from './Sandbox';

interface Kept {
  heroes: { heroes: { heroId: number }[] };
  purchases: { total: number };
  customgifts: { taken: Record<number, number[]> };
  skinshop: { owned: number[] };
}
/** Icons of the home screen. */
const [HERO, SKIN, FIRST, ONE_YUAN] = ['2014', '2015', '2101', '2107'];
const [ANGEL, HER_CLOTHES] = [40508, 5];

/**
 * A new player claims the free hero, pays one yuan, claims rewards on three days, and buys a gift with chosen items.
 */
export default async function offers(browser: Browser, address: string): Promise<void> {
  const sandbox = new Sandbox(address);
  // An offset from now, not a time: at 15:00 it is 24 + 12 - 15 = 21 hours. Starting at noon keeps
  // midnight far away while the steps of one day run.
  const noon = dayOf(Date.now()) + DAY + 12 * HOUR - Date.now();
  await sandbox.pretend({ level: 15, clockAhead: noon });
  const player = await Player.visit(browser, `${address}?account=newcomer`);
  const { page } = player;
  // Asks the sandbox anew at each call, so a check sees what the last press has changed.
  const kept = async (): Promise<Kept> => (await sandbox.roles('newcomer'))[0]!.families as unknown as Kept;
  const pay = async (): Promise<void> => {
    await player.press('btn_2');
    await page.getByRole('button', { name: '支付' }).click();
  };
  // Counts from the first noon, not from the day before: day 2 is `noon + 2 * DAY`. The clock has
  // to move before the reload, or the page would sign in on the old day.
  const nextDay = async (day: number): Promise<void> => {
    await sandbox.pretend({ clockAhead: noon + day * DAY });
    await page.reload();
    await player.enter();
    await player.seesHome();
  };
  const claimFirst = async (): Promise<void> => {
    await player.press(FIRST!);
    await player.press('btn_superGorecharge');
    await player.closeGains();
    await player.press('btn_close');
  };
  await player.settleIn();

  await player.press(HERO!);
  await player.press('btn_claim');
  // Waits for the reveal to come before waiting for it to go: the second wait alone would succeed
  // before the reveal had opened.
  await player.until((reveal) => ViewManager.isShow(reveal), PanelType.EvocationNewHeroShowView);
  await player.until((reveal) => !ViewManager.isShow(reveal), PanelType.EvocationNewHeroShowView);
  await player.loses(HERO!);
  assert.ok((await kept()).heroes.heroes.some(({ heroId }) => heroId === ANGEL));

  await player.open(ModuleType.NewServerExclusive, PanelType.NewServerExclusiveDailyView);
  await player.reaches('dailyGiftBtn');
  await player.pressText('￥1', true);
  await pay();
  await player.closeGains();
  await player.press('btn_close');
  // The total doesn't count in yuan: one yuan adds 10.
  assert.equal((await kept()).purchases.total, 10);
  await claimFirst();

  await player.press(ONE_YUAN!);
  await player.press('btn_ok');
  await pay();
  await player.pressFirst('btn');
  await player.closeGains();
  // The first day's rewards are claimed above, so these two days make three, after which the icon
  // has to go.
  for (const day of [1, 2]) {
    await nextDay(day);
    await claimFirst();
    await player.press(ONE_YUAN!);
    await player.pressFirst('btn');
    await player.closeGains();
  }
  await player.loses(ONE_YUAN!);

  await player.press(SKIN!);
  await player.press('btn_claim');
  await player.loses(SKIN!);
  assert.deepEqual((await kept()).skinshop.owned, [HER_CLOTHES]);

  await player.open(ModuleType.NewServerExclusive, PanelType.NewServerExclusiveCustomGiftView);
  await player.pressBeside('轻装定制', 'btn_ok');
  await player.reaches('list_gift');
  await player.pressText('英雄经验');
  await player.press('btn_add2');
  await player.pressText('高级召唤券');
  await player.pressBeside('取消', 'btn_ok');
  // Replaces the second item after the choice was confirmed, so the purchase has to follow the
  // later choice.
  await player.press('btn_change');
  await player.press('btn_add2');
  await player.pressText('天赋之书');
  await player.pressBeside('取消', 'btn_ok');
  await player.pressText('6元购买');
  await pay();
  await player.closeGains();
  await player.reads('已购买');
  assert.deepEqual((await kept()).customgifts.taken, { 2: [110020001, 302001] });

  // a skin can be tried in a fight as often as the player likes
  await player.open(ModuleType.LimitActivitie, PanelType.LimitSkinShopView);
  await player.reads('晨曦·初雪披风');
  for (let trial = 0; trial < 2; trial++) {
    await player.press('reviewBtn');
    await player.sees('heroList');
    // During the trial fight the home screen must not be open. Skipping the fight leads back to
    // the shop's module, where the second trial starts.
    assert.equal(await page.evaluate((home) => ViewManager.isShow(home), ModuleType.Home), false);
    await player.skipBattle(ModuleType.LimitActivitie);
  }
  await player.reaches('reviewBtn');
}
