/*
 * Follows orders from the player's call through `settlePayment` to the goods, messages, sums and
 * letters that result. `settlePayment` is called directly inside `world.act`, in place of a till.
 * The tests share a world and its clock, so the 40 days that the first one adds still hold for the
 * later ones.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { CMD_PLAYER_COMBAT_CHANGE } from '#protocol/player';
import { CMD_PLAYER_RECHARGE_INFO } from '#protocol/recharge';
import { CMD_PLAYER_VIP_INFO } from '#protocol/vip';
import { MoneyId } from '#rules/player/MoneyId';
import { PayType } from '#rules/recharge/PayType';
import { type TestWorld, testWorld } from '../../testWorld';
import { giveHero } from '../people/heroes';
import { consume } from '../rules/hero/equip';
import { DAY } from '../time/calendar';
import { give, hasRoom, owned } from './bag';
import { openOrder, paid, settlePayment } from './purchases';

let place: TestWorld;
beforeAll(async () => {
  place = await testWorld();
});
afterAll(() => place.close());

test('an order is paid once, doubled the first time, and counts for VIP and limits', () => {
  const anna = place.join('anna');
  const { session } = anna;
  const before = owned(session, MoneyId.diamond);
  const gained = (): number => owned(session, MoneyId.diamond) - before;
  const order = (price: number, productId: number): number =>
    anna.refusal('RPC_Recharge_Proxy.async_prepareRecharge', 1, price, 0, productId);
  // The default is read at each call, so `pay()` settles whatever order is open at that moment.
  const pay = (id = openOrder(session)!.id): boolean => place.world.act(() => settlePayment(session, id));

  // A wrong price and an unknown product are both refused, and neither leaves an order open.
  expect([order(10, 701), order(60, 9), openOrder(session)]).toEqual([1604, 1011, undefined]);
  order(300, 702);
  const replaced = openOrder(session)!.id;
  order(60, 701);
  const { id } = openOrder(session)!;
  // The replaced order can't be paid any more, and the second try for the same id finds nothing
  // open. 60 diamonds doubled make 120.
  expect([pay(replaced), pay(id), pay(id), gained()]).toEqual([false, true, false, 120]);
  expect(anna.last(CMD_PLAYER_VIP_INFO)?.level).toBe(1);
  order(60, 701);
  // The doubling is used up: 120 + 60 = 180 diamonds, while the two payments add up to 2 * 60 =
  // 120.
  pay();
  expect([gained(), anna.last(CMD_PLAYER_RECHARGE_INFO)]).toMatchObject([
    180,
    { todayRecharge: 120, rechargeCount: 2 },
  ]);

  // 40 days reach past the end of any month, so all three periods start again from 0 and only the
  // total stays.
  place.conditions.clockAhead += 40 * DAY;
  expect(place.world.act(() => paid(session))).toEqual({ today: 0, week: 0, month: 0, total: 120 });
});

test('VIP experience raises the level as payments do, and together with them', () => {
  const bella = place.join('bella');
  const { session } = bella;
  // The experience adds up to 55, 60 and 240; the payment of 60 below lifts the sum to 300. That
  // gives the levels 0, 1, 1 and 2.
  const levels = [55, 5, 180].map((count) => {
    place.world.act(() => give(session, [{ id: MoneyId.vipExp, count }]));
    return bella.last(CMD_PLAYER_VIP_INFO)?.level ?? 0;
  });
  bella.buy(PayType.Diamonds, 60, 0, 701);
  expect([...levels, bella.last(CMD_PLAYER_VIP_INFO)?.level]).toEqual([0, 1, 1, 2]);
  place.world.act(() => give(session, [{ id: MoneyId.vipExp, count: 1e9 }]));
  expect(bella.last(CMD_PLAYER_VIP_INFO)?.level).toBe(10);
});

test('what a VIP level adds to the power is told with the payment, not when a hero is given away', () => {
  const cara = place.grown('cara', 30);
  const { session } = cara;
  const told = (): number | undefined => cara.last(CMD_PLAYER_COMBAT_CHANGE)?.combat;
  const spare = place.world.act(() => giveHero(session, 40508));
  const before = told();
  cara.buy(PayType.Diamonds, 300, 0, 702);
  const paid = told();
  expect(paid).toBeGreaterThan(before ?? 0);
  // Had the payment left out the VIP share, the next count of the power would bring it in here and
  // the two values would differ.
  place.world.act(() => consume(session, [spare.roleId]));
  expect(told()).toBe(paid);
});

test('whoever was away when a payment came finds one letter about it, also with a full bag', () => {
  const dora = place.join('dora');
  const { session } = dora;
  // Makes an order, pays it, and answers the names of the letters that came meanwhile. The player
  // leaves after ordering and before the payment.
  const buys = (payType: PayType, price: number, productId: number, isAway = true): string[] => {
    const { length } = dora.letters;
    dora.call('RPC_Recharge_Proxy.async_prepareRecharge', payType, price, 0, productId);
    if (isAway) dora.leave();
    place.world.act(() => settlePayment(session, openOrder(session)!.id));
    return dora.letters.slice(length);
  };
  expect([buys(PayType.Diamonds, 60, 701, false), buys(PayType.Diamonds, 60, 701)]).toEqual([[], ['60钻石']]);
  const tickets = [{ id: 301002, count: 9999 }];
  place.world.act(() => {
    while (hasRoom(session, tickets)) give(session, tickets);
  });
  // With no room left, the goods travel in a letter of their own. That one must be the only
  // letter, with no second notice about the payment.
  expect(buys(PayType.PrivilegeShop, 680, 5)).toEqual(['老船票']);
});
