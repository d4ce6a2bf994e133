import { afterAll, beforeAll, expect, test } from 'vitest';
import { CMD_ACTIVE_SUPER_FUND } from '#protocol/fund';
import { CMD_FIRST_RECHARGE_DATA } from '#protocol/recharge';
import { CMD_FAILURE_GIFT_DATA } from '#protocol/welfare';
import { PayType } from '#rules/recharge/PayType';
import { type Caller, type TestWorld, testWorld } from '../../testWorld';
import { give } from '../bag';
import { DAY } from '../calendar';
import { giveHero } from '../heroes';
import { openOrder, settlePayment } from '../purchases';
import { handup } from './handup';
import { mail } from './mail';
import { trialtower } from './trialtower';

const [TAKEN, UNMET, ROW_MISSING, LIMIT] = [1006, 1007, 1011, 1018];

let place: TestWorld;
beforeAll(async () => {
  place = await testWorld();
});
afterAll(() => place.close());

function wait(player: Caller, time: number): void {
  place.conditions.clockAhead += time;
  place.world.live(1);
  place.world.wake(player.session);
}
function buy(player: Caller, payType: PayType, price: number, activeId: number, productId: number): number {
  const refused = player.refusal('RPC_Recharge_Proxy.async_prepareRecharge', payType, price, activeId, productId);
  if (!refused && price) place.world.act(() => settlePayment(player.session, openOrder(player.session)!.id));
  return refused;
}
const letters = (player: Caller): string[] => player.session.of(mail).letters.map(({ title }) => title);

test('a first payment pays on three days, and once a day by its amount', () => {
  const anna = place.join('anna');
  const claim = (id: number): number => anna.refusal('RPC_RechargeReward_Proxy.async_getFirstRechargeReward', id);
  expect([claim(211), claim(101)]).toEqual([UNMET, UNMET]);
  buy(anna, PayType.Diamonds, 60, 0, 701);
  expect([211, 211, 212, 221, 101, 101, 102].map(claim)).toEqual([0, TAKEN, UNMET, UNMET, 0, TAKEN, UNMET]);
  wait(anna, DAY);
  expect([claim(212), claim(213), claim(101)]).toEqual([0, UNMET, UNMET]);
  buy(anna, PayType.Diamonds, 300, 0, 702);
  wait(anna, 3 * DAY);
  expect([213, 221, 222, 223].map(claim)).toEqual([0, 0, 0, 0]);
  expect(letters(anna)).toContain('昨天的首充豪礼');
  expect(anna.last(CMD_FIRST_RECHARGE_DATA)!.rewardState).not.toHaveProperty('101');
});

test('a fund waits for the supreme card, and for those who miss days', () => {
  const bert = place.join('bert');
  const fund = (): number => buy(bert, PayType.SuperFund, 1280, 19801, 100301);
  const claim = (id: number): number => bert.refusal('RPC_Active_Proxy.async_getSuperFundRewards', 19801, 100, id);
  expect([fund(), claim(10001)]).toEqual([UNMET, UNMET]);
  buy(bert, PayType.Diamonds, 980, 0, 704);
  expect([fund(), fund()]).toEqual([0, LIMIT]);
  expect([10002, 10001, 10001, 10002].map(claim)).toEqual([UNMET, 0, TAKEN, UNMET]);
  wait(bert, 2 * DAY);
  expect([10002, 10003, 10004].map(claim)).toEqual([0, 0, UNMET]);
  expect(bert.last(CMD_ACTIVE_SUPER_FUND)).toMatchObject({ superFund: { 100: 3 }, hasGot: { 100: [1, 2, 3, 4] } });
});

test('the pack after a defeat fits the checkpoint, and is sold once a day', () => {
  const cleo = place.join('cleo');
  const { session } = cleo;
  const take = (id: number): number => cleo.refusal('RPC_FailureGift_Proxy.async_buyFailureGift', id);
  const show = (): void => void cleo.call('RPC_FailureGift_Proxy.async_setOpenedState');
  const isOffered = (): boolean => place.current(CMD_FAILURE_GIFT_DATA, session).isOpened;
  place.world.act(() => {
    session.of(handup).checkpoint = 90;
    give(session, '110010001#1000');
  });
  expect([isOffered(), take(2)]).toEqual([true, UNMET]);
  show();
  expect([isOffered(), take(1), take(2), take(2)]).toEqual([false, ROW_MISSING, 0, LIMIT]);
  wait(cleo, DAY);
  expect([isOffered(), take(2)]).toEqual([true, UNMET]);
});

test('who has a five-star hero may buy its packs, each so often a day', () => {
  const dora = place.join('dora');
  const pack = (): number => buy(dora, PayType.FiveStarHero, 300, 0, 100502);
  expect(pack()).toBe(UNMET);
  place.world.act(() => giveHero(dora.session, 10402, 5));
  expect([pack(), pack()]).toEqual([0, LIMIT]);
  wait(dora, DAY);
  expect(pack()).toBe(0);
});

test('goals of the grow-up gift pay whoever bought it', () => {
  const emma = place.join('emma');
  const gift = (): number => buy(emma, PayType.GrowUpGift, 1280, 20401, 101);
  const claim = (id: number): number => emma.refusal('RPC_Active_Proxy.async_getGrowUpGiftReward', 20401, id);
  place.world.act(() => Object.assign(emma.session.of(trialtower), { floor: 10 }));
  expect([claim(1), gift(), gift()]).toEqual([UNMET, 0, LIMIT]);
  expect([1, 1, 2, 3].map(claim)).toEqual([0, TAKEN, 0, UNMET]);
});
