/*
 * Plays the welfare and shop rules through simulated players and checks the refusal numbers,
 * messages and letters they get. Most tests share one world and its clock, so time that one test
 * adds has also passed for those after it; each therefore joins players of its own and sets the
 * hour or day it depends on.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { CMD_ACTIVE_UPGRADE_FUND } from '#protocol/fund';
import { CMD_GET_DIANSHICOIN_DATA, CMD_WEEK_CARD_INFO } from '#protocol/misc';
import { CMD_RECHARGE_PRIVILEGE_SHOP_DATA } from '#protocol/recharge';
import { CMD_DAILY_SIGN_DATA } from '#protocol/signin';
import { CMD_MONTH_CARD_INFO } from '#protocol/vip';
import { CMD_ACTIVE_REFERRAL_CODE } from '#protocol/welfare';
import { MoneyId } from '#rules/player/MoneyId';
import { PayType } from '#rules/recharge/PayType';
import { exchangesOf } from '#rules/welfare/midasTouch';
import { type TestWorld, testWorld } from '../../../testWorld';
import { give, owned } from '../../goods/bag';
import { DAY, dayOf, HOUR, monthOf } from '../../time/calendar';
import { hasPrivilege } from '../recharge/recharge';

/**
 * Refusal numbers as the client gets them; a call that goes through gives 0.
 */
const [REFUSED_TIMES, TAKEN, UNMET, LIMIT, BAD] = [1008, 1006, 1007, 1018, 1010];

let place: TestWorld;
/** Begins on the second day of a month, so that the next days are in the same month. */
beforeAll(async () => {
  // Forty days after the start of a month always fall in the next one, as months have 28 to 31
  // days. This gives one o'clock on its second day.
  place = await testWorld(monthOf(monthOf(Date.now()) + 40 * DAY) + DAY + HOUR);
});
afterAll(() => place.close());

test('sign-in waits for its last day, and a payment opens it once more', () => {
  const anna = place.join('anna');
  const sign = (): number => anna.refusal('RPC_BenefitSystem_Proxy.async_getDailySignReward');
  const days = (): number[] => place.current(CMD_DAILY_SIGN_DATA, anna.session).signRewardState;
  // In the list 0 is a day to be claimed, 1 one whose first gift was taken, and 2 one with both
  // taken. The second call asks for the second gift, which needs a payment today.
  expect([days(), sign(), sign(), days()]).toEqual([[0], 0, UNMET, [1]]);
  anna.buy(PayType.Diamonds, 60, 0, 701);
  expect([sign(), sign(), days()]).toEqual([0, TAKEN, [2]]);
  anna.wait(DAY);
  anna.wait(3 * DAY);
  // Four days have passed but only one was added, because the list doesn't grow while its last day
  // is unclaimed.
  expect(days()).toEqual([2, 0]);
  // what a payment opened and nobody took comes by letter, once
  const second = (): number => anna.letters.filter((title) => title.startsWith('签到加赠')).length;
  // Both calls take a first gift: once the old day is claimed, the list may grow again at once, so
  // the second call finds a new day. The payment then opens that day's second gift.
  expect([sign(), sign(), anna.buy(PayType.Diamonds, 60, 0, 701), second()]).toEqual([0, 0, 0, 0]);
  anna.wait(DAY);
  expect([days(), second()]).toEqual([[2, 1, 1, 0], 1]);
});

test('a month card pays each day, owes what was missed, and goes on with what was paid meanwhile', () => {
  const bert = place.join('bert');
  const claim = (type: number): number => bert.refusal('RPC_MonthCard_Proxy.async_getDayReward', type);
  const info = () => place.current(CMD_MONTH_CARD_INFO, bert.session);
  expect(claim(1)).toBe(UNMET);
  bert.buy(PayType.Diamonds, 300, 0, 702);
  const before = owned(bert.session, MoneyId.diamond);
  // The payment of 300 is enough for card 1 but not for card 2, which needs 980 in all.
  expect([claim(1), claim(1), claim(2), owned(bert.session, MoneyId.diamond) - before]).toEqual([0, TAKEN, UNMET, 100]);
  bert.buy(PayType.Diamonds, 680, 0, 703);
  // Card 1 shows its own 300 plus at most 300 of the 680 paid since. Card 2 has 300 + 680 = 980
  // and starts.
  expect(info()).toMatchObject({ totalRecharge: { 1: 600, 2: 980 }, cards: { 1: { dayGot: true }, 2: {} } });
  expect(bert.refusal('RPC_MonthCard_Proxy.async_getExtraReward')).toBe(0);
  bert.wait(31 * DAY);
  expect(bert.letters).toEqual(expect.arrayContaining(['超值月卡还欠你几天', '至尊月卡还欠你几天']));
  // The 680 paid during the first run started a second one of card 1, and its surplus was dropped.
  // Card 2 had nothing paid towards another run, so it is back at 0.
  expect(info()).toMatchObject({ totalRecharge: { 1: 300, 2: 0 }, cards: { 1: { dayGot: false } } });
});

test('each growth fund is paid for itself', () => {
  const cleo = place.join('cleo');
  const claim = (id: number): number => cleo.refusal('RPC_Active_Proxy.async_getUpgradeFundRewards', 19901, id);
  // The level is raised first, so that the refusals below come from payment and not from level.
  place.world.act(() => Object.assign(cleo.session.touch(), { level: 60 }));
  const fund = (): number => cleo.buy(PayType.GrowthFund, 980, 19901, 0);
  expect([claim(301), fund(), fund()]).toEqual([UNMET, 0, LIMIT]);
  // Targets 301 to 308 are the whole first fund. Only when they are claimed does the second come
  // on sale, so 401 is still refused here.
  expect([301, 301, 302, 303, 304, 305, 306, 307, 308, 401].map(claim)).toEqual([0, TAKEN, 0, 0, 0, 0, 0, 0, 0, UNMET]);
  expect([fund(), claim(401), claim(408)]).toEqual([0, 0, 1003]);
  expect(cleo.last(CMD_ACTIVE_UPGRADE_FUND)).toMatchObject({ hasBrought: true, hasBrought2: true });
});

test('packs for money go over the till alone, and privileges add up their days', async () => {
  // the others would have to live through its month
  const later = await testWorld();
  const dora = later.join('dora');
  const { session } = dora;
  const take = (id: number): number => dora.refusal('RPC_RechargePrivilegeShop_Proxy.async_buyPrivilegeByDiamond', id);
  // Pack 7 has one limit for both ways of paying: bought with diamonds, it can't be bought through
  // the till either.
  expect([take(1), take(7), take(7), dora.buy(PayType.PrivilegeShop, 0, 0, 7)]).toEqual([BAD, 0, LIMIT, LIMIT]);
  expect([dora.buy(PayType.PrivilegeShop, 180, 0, 4), dora.buy(PayType.PrivilegeShop, 180, 0, 4)]).toEqual([0, LIMIT]);
  const end = dora.last(CMD_RECHARGE_PRIVILEGE_SHOP_DATA)!.privilegeTotalDays[2]!;
  expect([1, 2, 3, 4].map((type) => later.world.act(() => hasPrivilege(session, type)))).toEqual([
    false,
    true,
    true,
    true,
  ]);
  // Moves to the first moment of the next month, where both packs can be bought again.
  later.conditions.clockAhead += monthOf(monthOf(later.world.now) + 40 * DAY) - later.world.now;
  expect([take(7), dora.buy(PayType.PrivilegeShop, 180, 0, 4)]).toEqual([0, 0]);
  expect(dora.last(CMD_RECHARGE_PRIVILEGE_SHOP_DATA)!.privilegeTotalDays[2]).toBeGreaterThanOrEqual(end + 28);
  later.close();
});

test('a VIP gift is sold once, to those who have the level', () => {
  const emil = place.join('emil');
  const gift = (level: number): number => emil.refusal('RPC_Vip_Proxy.async_buyVipGift', level);
  expect([gift(0), gift(0), gift(1), gift(23)]).toEqual([0, LIMIT, 1004, 1004]);
});

test('coins for diamonds begin anew at nine, nineteen and twenty-four', () => {
  const fred = place.join('fred');
  const { conditions } = place;
  // Eight in the morning of the next day, an hour before the first change. The steps of 1.5, 10
  // and 5 hours then lead to 9:30, 19:30 and 0:30, each just past one.
  conditions.clockAhead += dayOf(place.world.now) + DAY + 8 * HOUR - place.world.now;
  const take = (type: number): number => fred.refusal('RPC_DianShiCoin_Proxy.async_takeDianShiCoin', type);
  const round = (): number[] => [take(1), take(1), take(5), take(5), take(5)];
  const counts = [0, REFUSED_TIMES, 0, 0, REFUSED_TIMES];
  expect(round()).toEqual(counts);
  for (const hours of [1.5, 10, 5]) {
    conditions.clockAhead += hours * HOUR;
    place.world.live(1);
    expect(fred.last(CMD_GET_DIANSHICOIN_DATA)?.times).toEqual({});
    expect(round()).toEqual(counts);
  }
  // a new server allows once more for seven days
  expect([7, 8].map((day) => exchangesOf(5, day, false))).toEqual([3, 2]);
  // who subscribes may do it twice more
  expect([fred.buy(PayType.ExclusivePrivilege, 300, 0, 1), ...round()]).toEqual([0, 0, 0, 0, 0, REFUSED_TIMES]);
});

test('a week card brings the days before the payment, too, and what was left by letter', () => {
  const gina = place.join('gina');
  const claim = (day: number): number => gina.refusal('RPC_WeekCard_Proxy.async_getWeekCardDailyReward', day);
  const weeks = (): number => gina.buy(PayType.WeekCard, 300, 0, 30901);
  expect([claim(1), weeks(), weeks(), claim(1), claim(1), claim(8)]).toEqual([UNMET, 0, LIMIT, 0, TAKEN, UNMET]);
  // Seven days lead into the next week from whichever day this one stands at, so the state starts
  // afresh.
  gina.wait(7 * DAY);
  expect(gina.letters).toContain('超值周卡还欠你几天');
  expect(place.current(CMD_WEEK_CARD_INFO, gina.session)).toMatchObject({ isActivate: false, rewardsInfo: {} });
});

test('friends who came by a code bring rewards when they have grown', () => {
  const [hugo, ivan] = [place.join('hugo'), place.join('ivan')];
  const [code] = hugo.call('RPC_Referral_Proxy.async_getReferralCode');
  const enter = (who: typeof ivan, typed = code): number =>
    who.refusal('RPC_Referral_Proxy.async_inputReferrer', typed);
  const claim = (): number => hugo.refusal('RPC_Referral_Proxy.async_getReferralRewards', 4);
  // An empty code and the code already entered are both passed over without a refusal, while one's
  // own code counts as no player found.
  expect([enter(ivan, ''), enter(ivan), enter(ivan), enter(hugo), claim()]).toEqual([0, 0, 0, 110, UNMET]);
  ivan.buy(PayType.Diamonds, 60, 0, 701);
  // The payment is ivan's, yet hugo gets the message: the referrer's numbers are worked out again
  // after a recruit acts, and are sent if they changed.
  expect(hugo.last(CMD_ACTIVE_REFERRAL_CODE)?.avail[4]).toBe(1);
  expect([claim(), claim()]).toEqual([0, UNMET]);
  expect(hugo.call('RPC_Referral_Proxy.async_getReferralFriends')[0].map(({ name }) => name)).toEqual(['ivan']);
  place.world.act(() => give(hugo.session, `${MoneyId.diamond}#1`));
});

test.each([
  ['in time', DAY, ['签到', '签到加赠']],
  ['in the next month', 2 * DAY, ['签到']],
])('a payment %s opens the second gift of a month that ends unclaimed, or not', async (_, after, gifts) => {
  const { world, conditions } = place;
  // Eleven in the evening of the last day but one of a month. One day more is still inside the
  // month, two days are in the next.
  conditions.clockAhead += monthOf(world.now + 31 * DAY) - DAY - HOUR - world.now;
  // The delay is part of the name, so each case gets a new player in the shared world.
  const gary = place.join(`gary${after}`);
  expect(place.current(CMD_DAILY_SIGN_DATA, gary.session).signRewardState).toEqual([0]);
  conditions.clockAhead += after;
  gary.buy(PayType.Diamonds, 60, 0, 701);
  gary.wait(DAY);
  // Reduces each title to the kind of gift, taking the longer name where it fits, and drops other
  // letters.
  expect(gary.letters.flatMap((title) => /签到(加赠)?/.exec(title)?.[0] ?? [])).toEqual(gifts);
});
