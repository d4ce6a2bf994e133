/*
 * Plays the limited activities through on one test world whose clock the tests move forward. join
 * makes a player, pass lives through days one at a time, and jump moves the opening day of the
 * server to reach a given day of the plan. The world is shared, so clock and opening day carry
 * over from one test to the next. Refusals are compared by number, 0 being success.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { activeTemplateTable } from '#core/tables/t_active_template';
import { CMD_PLAYER_TARGET_ACTIVE_INFOS } from '#protocol/daily';
import { CMD_ACTIVE_LIMITED_TIME_REDEMPTION } from '#protocol/festival';
import { CMD_ACTIVE_UPLEVEL_GIFT } from '#protocol/fund';
import { CMD_ACTIVE_DIAN_SHI_COIN } from '#protocol/target';
import { CMD_ACTIVE_ACCUMRECHARGE, CMD_ACTIVE_CONTOPUPREBATE } from '#protocol/topup';
import { CMD_BLACK_GOLD_CARD } from '#protocol/vip';
import { readRewards } from '#rules/items/rewardText';
import { Deed } from '#rules/missions/Deed';
import { PayType } from '#rules/recharge/PayType';
import { Caller, type TestWorld, testWorld } from '../../testWorld';
import { running } from '../goods/activities';
import { owned } from '../goods/bag';
import type { Session } from '../Session';
import { DAY, dayOf, HOUR } from '../time/calendar';
import { mail } from './mail';

const NEW_SERVER = 3;
const [COIN, TICKET] = [110030001, 110510001];
/**
 * The answer to a claim or exchange whose activity is no longer running.
 */
const ENDED = 1016;

let place: TestWorld;
beforeAll(async () => {
  // One hour past midnight on the day after the real one, so adding whole days lands at the same
  // hour and ten hours more stay within the day.
  place = await testWorld(dayOf(Date.now()) + DAY + HOUR);
  place.world.live(NEW_SERVER);
});
afterAll(() => place.close());

/**
 * The server is brought up to date before the player, and then the families that have a came
 * handler get their turn.
 */
function wake(caller: Caller): void {
  place.world.live(NEW_SERVER);
  place.world.wake(caller.session);
  place.world.act(() => place.world.families.forEach((family) => family.came?.(caller.session)));
}
function join(name: string, level = 20): Caller {
  const { players } = place.world;
  const caller = new Caller(place.world.session(players.create(name, NEW_SERVER, name, 1, 1, place.world.now).id));
  caller.session.player.level = level;
  wake(caller);
  return caller;
}
function pass(days: number, caller: Caller): void {
  for (let i = 0; i < days; i++) {
    // One day per round, so that whatever happens at a midnight happens for each day passed.
    place.conditions.clockAhead += DAY;
    wake(caller);
  }
}
/** Jumps to another day of the server without living through the days before it. No activity may go on meanwhile. */
function jump(day: number, caller: Caller): void {
  const server = place.world.server(NEW_SERVER);
  // The opening is set so that today is day - 1, and the one day passed next leads to the wanted
  // day. For day 3 it lies one day back.
  server.opened = dayOf(place.world.now) - (day - 2) * DAY;
  pass(1, caller);
}
const letters = ({ session }: Caller, title: string): string[] =>
  session
    .of(mail)
    .letters.filter((letter: { title: string }) => letter.title === title)
    .map(({ gifts }: { gifts: string }) => gifts);
function pay(caller: Caller, type: PayType, price: number, product: number): void {
  expect(caller.buy(type, price, 0, product)).toBe(0);
}

test('gifts for levels are shared by the whole server, and each is taken once', () => {
  const anna = join('anna', 12);
  const take = (level: number): number => anna.refusal('RPC_Active_Proxy.async_getUpLevelGiftReward', 19301, level);
  // At level 12 the gift for 8 is given once, the repeat is 1006 for already taken, and 16 is 1007
  // for a condition not met.
  expect([take(8), take(8), take(16)]).toEqual([0, 1006, 1007]);
  expect(anna.last(CMD_ACTIVE_UPLEVEL_GIFT)).toMatchObject({ gotReward: [8], UpLevelGiftGotNum: { 8: 1 } });
  pass(3, anna);
  const { UpLevelGiftGotNum: taken } = anna.last(CMD_ACTIVE_UPLEVEL_GIFT)!;
  // Anna's own gift is among the 30.
  expect(taken[8]).toBe(30);
  // neighbours have taken all of them
  expect(take(12)).toBe(1017);
});

test('coins for diamonds have stages, and places that are paid once', () => {
  const ben = join('ben');
  jump(3, ben);
  const touch = (times: number): void => place.world.act(() => ben.session.report(Deed.MidasTouch, 0, times));
  const stage = (index: number): number => ben.refusal('RPC_Active_Proxy.async_getDianShiCoinReward', 19601, index);
  touch(3);
  // Three times are enough for stage 1 but not for stage 2.
  expect([stage(2), stage(1), stage(1)]).toEqual([1007, 0, 1006]);
  touch(40);
  const [{ rank }] = ben.call('RPC_Active_Proxy.async_getDianShiCoinRank', 19601, 0);
  // The list runs from the last place to the first, so ben leads with 3 + 40.
  expect(rank.at(-1)).toMatchObject({ num: 43, playerInfo: { name: 'ben' } });
  pass(4, ben);
  expect(letters(ben, '点石成金排名奖励')).toHaveLength(1);
  // Stage 2 was reached by the second touch but not claimed, so it comes by mail.
  expect(letters(ben, '点石成金没领的奖励')).toHaveLength(1);
  expect(stage(2)).toBe(ENDED);
  jump(40, ben);
  expect(ben.last(CMD_ACTIVE_DIAN_SHI_COIN)).toMatchObject({ num: 0, gotReward: [] });
  // Still the one letter from before: a new run has begun with a count of 0, and the old places
  // weren't paid again.
  expect(letters(ben, '点石成金排名奖励')).toHaveLength(1);
});

test('the plan repeats every four weeks, with few activities at a time', () => {
  const { world, player } = join('cora').session;
  const { opened } = world.server(NEW_SERVER);
  const limited = new Set([100, 101, 195, 196, 221, 223, 224, 226, 302]);
  const on = (day: number): number[] =>
    running({ world: Object.create(world, { now: { value: opened + (day - 1) * DAY } }), player } as Session)
      .map(({ config_id }) => activeTemplateTable.get(config_id)!.type)
      .filter((type) => limited.has(type));
  expect([1, 8, 15, 22, 29, 36, 43].map(on)).toEqual([
    [100, 101, 224],
    [100, 195, 224, 302],
    [100, 101, 221, 224],
    [224],
    [100, 195],
    [100, 226, 302],
    [100, 101, 221, 224, 302],
  ]);
  // The comparison starts at day 43 because earlier weeks still differ from their later
  // counterparts: day 15 lacks 302, which day 43 has.
  for (let day = 43; day < 71; day++) {
    expect(on(day).length).toBeLessThanOrEqual(5);
    expect(on(day + 28)).toEqual(on(day));
  }
});

test('an exchange drops its currency while it runs, and turns what is left over into coins', () => {
  const dora = join('dora');
  jump(29, dora);
  place.conditions.clockAhead += 10 * HOUR;
  dora.call('RPC_Checkpoint_Proxy.async_getHangupAward', false);
  expect(owned(dora.session, TICKET)).toBeGreaterThan(30);
  const exchange = (count: number): number =>
    dora.refusal('RPC_Active_Proxy.async_redemptionLimitedTimeRedemptionItem', 19501, 108, count);
  expect([exchange(1), exchange(20)]).toEqual([0, 1018]);
  expect(dora.last(CMD_ACTIVE_LIMITED_TIME_REDEMPTION)!.LimitedTimeRedemptionNum).toEqual({ 108: 1 });
  const left = owned(dora.session, TICKET);
  jump(37, dora);
  expect(owned(dora.session, TICKET)).toBe(0);
  // with those that the party had found since
  const [coins] = letters(dora, '航灯票兑成了金币').flatMap((gifts) => readRewards(gifts));
  // Coins come at 1000 a ticket. A precision of -4 allows a difference of just under 5000 coins,
  // or five tickets.
  expect(coins).toEqual({ id: COIN, count: expect.closeTo((left + 57.6) * 1000, -4) });
  expect(exchange(1)).toBe(ENDED);
});

test('payments count from the beginning of a run; days in between do no harm', () => {
  const emil = join('emil');
  jump(30, emil);
  const spend = (): void => pay(emil, PayType.Diamonds, 60, 701);
  const take = (tier: number): number => emil.refusal('RPC_Active_Proxy.async_getContinousTopUpRebates', 10001, tier);
  spend();
  pass(2, emil);
  spend();
  spend();
  // Three payments on two different days count as 2, and tier 1 needs more than that.
  expect(emil.last(CMD_ACTIVE_CONTOPUPREBATE)!.indexMap[1]).toBe(2);
  expect(take(1)).toBe(1007);
  jump(43, emil);
  // The total has started over with a new run, although emil paid in the earlier one.
  expect(emil.last(CMD_ACTIVE_ACCUMRECHARGE)?.rechaege).toBe(0);
});

test('a black-gold card pays day by day, also after its sale', () => {
  const finn = join('finn');
  jump(14, finn);
  pay(finn, PayType.BlackWeekCard, 980, 0);
  const take = (id: number): number => finn.refusal('RPC_BlackGoldCard_Proxy.async_getReward', id);
  // Day 2 is refused before day 1 is taken and also after it, since it opens only at the next
  // midnight.
  expect([take(2), take(1), take(1), take(2)]).toEqual([1007, 0, 1006, 1007]);
  pass(3, finn);
  // Three days on, days 1 to 4 are open. Day 3 still has to wait for day 2, and day 5 isn't open
  // yet.
  expect([take(3), take(2), take(3), take(4), take(5)]).toEqual([1007, 0, 0, 0, 1007]);
  jump(36, finn);
  // The next sale has emptied the card, and the days never claimed came together in one letter.
  expect(letters(finn, '黑金周卡还欠你几天')).toHaveLength(1);
  expect(finn.last(CMD_BLACK_GOLD_CARD)).toMatchObject({ isbuy: false });
});

test('each Monday has another target, and last week is paid', () => {
  const gina = join('gina');
  const kindNow = (): number => place.current(CMD_PLAYER_TARGET_ACTIVE_INFOS, gina.session).activeType;
  const kind = kindNow();
  // Listed in the order of the kinds, which start at 1.
  const deed = [Deed.MidasTouch, Deed.VoyageDone, Deed.DailyCopy, Deed.ArenaWin][kind - 1]!;
  place.world.act(() => gina.session.report(deed, 0, 100));
  // Stops on the first day of the new week, so exactly one week gets paid.
  while (kindNow() === kind) pass(1, gina);
  // After kind 4 comes 4 % 4 + 1 = 1.
  expect(kindNow()).toBe((kind % 4) + 1);
  expect(letters(gina, '每周目标排名奖励')).toHaveLength(1);
  expect(letters(gina, '每周目标没领的奖励')).toHaveLength(1);
});
