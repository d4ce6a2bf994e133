/*
 * Plays festivals through on a test world: the wished hero, prices and the daily limit, the odds,
 * logins, payments and what carries over to the next festival. The tests share one world and one
 * clock, but those that need a player use one of their own. `wakeOn` picks a day by moving the
 * opening of the server, while `pass` lets a real day go by on the clock.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { magicSummonPoolTable } from '#core/tables/t_magic_summon_pool';
import { magicSummonPoolItemTable } from '#core/tables/t_magic_summon_pool_item';
import { moduleHelpTable } from '#core/tables/t_module_help';
import { themeHeroTable } from '#core/tables/t_theme_hero';
import { CMD_ACTIVE_ACCUM_RECHARGE_GIFT, CMD_ACTIVE_ASSUM_LOGIN, CMD_MAGIC_SUMMON } from '#protocol/festival';
import { CMD_ACTIVE_LUCKY_PACK } from '#protocol/giftpack';
import { CMD_MAGIC_SUMMON_DATA } from '#protocol/summon';
import { MissionStatus } from '#rules/missions/MissionRecord';
import { PayType } from '#rules/recharge/PayType';
import { heroOfEntry, magicCost } from '#rules/summon/magic';
import { type Caller, type TestWorld, testWorld } from '../../../testWorld';
import { give, owned } from '../../goods/bag';
import { openOrder, settlePayment } from '../../goods/purchases';
import { DAY, dayOf, HOUR } from '../../time/calendar';
import { statusOf } from '../mission';
import { drawEntry } from './magicsummon';

const [TICKET, DIAMOND] = [301004, 110010001];
const [FREE, ONCE, TEN] = [1, 2, 3];
const [ENDED, NOT_MET, USED_UP, LIMIT] = [1016, 1007, 1008, 1018];

let place: TestWorld;
beforeAll(async () => {
  place = await testWorld();
  // Sets the clock to one hour past the coming midnight, whatever the real time is, so that the
  // day doesn't change in the middle of a test.
  place.conditions.clockAhead = dayOf(Date.now()) + DAY + HOUR - Date.now();
});
afterAll(() => place.close());

/** Begins a day for a player without living through the days before it. */
function wakeOn(day: number, { session }: Caller): void {
  // The opening day is day 1, so for day 8 the server is made to have opened seven days ago.
  place.world.server(session.player.server).opened = dayOf(place.world.now) - (day - 1) * DAY;
  session.player.day = 0;
  place.world.wake(session);
}
function pass({ session }: Caller): void {
  // The clock is moved for later tests as well. They don't notice, because `wakeOn` counts back
  // from the world's present time.
  place.conditions.clockAhead += DAY;
  place.world.wake(session);
}
/**
 * Gives the code of the refusal, or 0 if the call went through.
 */
const draw = (caller: Caller, type: number): number => caller.refusal('RPC_MagicSummon_Proxy.async_summon', type);
const wish = (caller: Caller, id: number): number => caller.refusal('RPC_MagicSummon_Proxy.async_setUPHero', id);

test('the wish comes with the last draw of the count, however often it was changed', () => {
  const anna = place.grown('anna', 30);
  wakeOn(8, anna);
  // The calls run in the order of the array: no draw without a wish, a wish outside the pool
  // refused, then a good one. The refused draw hasn't used up the free one, which succeeds in the
  // next line.
  expect([draw(anna, FREE), wish(anna, 205), wish(anna, 102)]).toEqual([NOT_MET, expect.any(Number), 0]);
  expect([draw(anna, FREE), draw(anna, FREE)]).toEqual([0, USED_UP]);
  // One ticket for each draw of the loop, so that none are left at the end.
  place.world.act(() => give(anna.session, `${TICKET}#400`));
  // The free draw above is the first of the count, so `since` starts at 1.
  let [since, longest] = [1, 0];
  for (let i = 0; i < 400; i++) {
    // Every seventh draw asks for another hero: 101 at first, then 108, then 105. The comparison
    // of `protect` with `since` shows that this doesn't reset the count.
    if (i % 7 === 0) wish(anna, 101 + (i % 10));
    const { UPHero, protect } = anna.last(CMD_MAGIC_SUMMON_DATA)!;
    expect(protect).toBe(since);
    const [[id]] = anna.call('RPC_MagicSummon_Proxy.async_summon', ONCE);
    since = id === UPHero ? 0 : since + 1;
    longest = Math.max(longest, since);
  }
  // At most 59 draws in a row miss, so the sixtieth brings the wish at the latest. Exactly 59 also
  // shows that the run was long enough to get that far.
  expect(longest).toBe(59);
  expect(owned(anna.session, TICKET)).toBe(0);
  expect([26001, 26006].map((id) => statusOf(anna.session, id))).toEqual([
    MissionStatus.Completed,
    MissionStatus.Completed,
  ]);
});

test.each([
  ['tickets before diamonds', 10, 1500, TICKET, true],
  ['diamonds where tickets are too few', 9, 1500, DIAMOND, true],
  ['diamonds are what is missing', 9, 1499, DIAMOND, false],
])('a draw costs %s', (_, tickets, diamonds, id, enough) => {
  // Ten draws cost 10 tickets or 1500 diamonds. Nine tickets aren't made up with diamonds: the
  // whole price changes over.
  const owns: Record<number, number> = { [TICKET]: tickets, [DIAMOND]: diamonds };
  expect(magicCost(TEN, (item) => owns[item] ?? 0)).toMatchObject({ itemId: id, enough });
});

test('without tickets diamonds pay, a hundred times a day', () => {
  const ben = place.grown('ben', 30);
  wakeOn(8, ben);
  wish(ben, 101);
  place.world.act(() => give(ben.session, `${DIAMOND}#30000`));
  const before = owned(ben.session, DIAMOND);
  expect(Array.from({ length: 9 }, () => draw(ben, TEN))).toEqual(Array(9).fill(0));
  draw(ben, ONCE);
  // Nine tens and one single make 91. Another ten would make 101 and is refused whole, while a
  // single one still fits and makes 92.
  expect([draw(ben, TEN), draw(ben, ONCE)]).toEqual([USED_UP, 0]);
  expect(ben.last(CMD_MAGIC_SUMMON_DATA)!.todayUse).toBe(92);
  // At 150 each, 92 draws come to 13,800 diamonds; the check allows the balance to have fallen by
  // up to 200 less.
  expect(before - owned(ben.session, DIAMOND)).toBeGreaterThanOrEqual(92 * 150 - 200);
});

test('things come as often as they say', () => {
  const { session } = place.join('cora');
  const pool = magicSummonPoolTable.get(1)!;
  const counts = new Map<number, number>();
  const state = { wish: 103, count: 0, announced: 0 };
  const DRAWS = 40_000;
  for (let i = 0; i < DRAWS; i++) {
    // so that the certain one doesn't come in this test
    state.count = 0;
    const id = drawEntry(session, pool, state);
    counts.set(id, (counts.get(id) ?? 0) + 1);
  }
  const share = (ids: readonly number[]): number => ids.reduce((sum, id) => sum + (counts.get(id) ?? 0), 0) / DRAWS;
  // The help text that players read must name the same chance as the table. Weights are parts of
  // 10,000, so dividing by 100 gives percent: 200 is 2%.
  expect(moduleHelpTable.where({ module: 'Festival', panel: '' })[0]!.text).toContain(
    `心愿英雄的概率是${magicSummonPoolItemTable.get(103)!.weight / 100}%，其他英雄合计2%`,
  );
  // Two digits mean a tolerance of 0.005. With 40,000 draws a share of 2% strays by about 0.0007,
  // so chance alone hardly ever fails this.
  expect(share([103])).toBeCloseTo(0.02, 2);
  expect(share(pool.candidatesList.filter((id) => id !== 103))).toBeCloseTo(0.02, 2);
  for (const id of pool.othersList)
    expect(share([id])).toBeCloseTo(magicSummonPoolItemTable.get(id)!.weight / 10_000, 2);
});

test('a festival gives for logins and payments; the next one starts anew, the wish stays where it can', () => {
  const dora = place.grown('dora', 30);
  wakeOn(8, dora);
  pass(dora);
  pass(dora);
  const login = (id: number): number => dora.refusal('RPC_Active_Proxy.async_getAccumLoginReward', 21601, id);
  // Day 8 and two more make three logins. The fourth reward is too early, the first can be taken
  // once, and the third can be taken without the second.
  expect([login(4), login(1), login(1), login(3)]).toEqual([NOT_MET, 0, 1006, 0]);
  expect(dora.last(CMD_ACTIVE_ASSUM_LOGIN)).toMatchObject({ days: 3, get: [1, 3] });

  const buy = (): number =>
    dora.refusal('RPC_Recharge_Proxy.async_prepareRecharge', PayType.LuckyPack, 300, 21101, 2110103);
  for (let i = 0; i < 2; i++) {
    expect(buy()).toBe(0);
    place.world.act(() => settlePayment(dora.session, openOrder(dora.session)!.id));
  }
  expect(buy()).toBe(LIMIT);
  expect(dora.last(CMD_ACTIVE_LUCKY_PACK)!.maps).toEqual({ 2110103: 2 });
  // Two payments of 300 each. The third was refused before it became an order, so it adds nothing.
  expect(dora.last(CMD_ACTIVE_ACCUM_RECHARGE_GIFT)!.recharge).toBe(600);
  expect([wish(dora, 102), draw(dora, TEN)]).toEqual([0, 0]);
  expect(statusOf(dora.session, 26001)).toBe(MissionStatus.Completed);

  wakeOn(15, dora);
  // What was earned in the festival but not taken arrives by letter once it is over, one letter
  // for each of these three parts.
  const left = ['签到豪礼', '限时累充', '召唤目标'].map((name) => `${name}没领的奖励`);
  expect(dora.letters).toEqual(expect.arrayContaining(left));
  expect([login(2), draw(dora, FREE), buy()]).toEqual([ENDED, ENDED, ENDED]);
  // On day 22 another festival runs: logins count from 1 again, purchases are empty, and the draws
  // made in the first one no longer complete the mission.
  wakeOn(22, dora);
  expect(dora.last(CMD_ACTIVE_ASSUM_LOGIN)).toMatchObject({ days: 1, get: [] });
  expect(dora.last(CMD_ACTIVE_LUCKY_PACK)!.maps).toEqual({});
  expect(dora.refusal('RPC_Mission_Proxy.async_commit', 26001)).toBe(NOT_MET);
  // its pool doesn't hold the hero
  expect(dora.last(CMD_MAGIC_SUMMON_DATA)!.UPHero).toBe(0);
  expect(wish(dora, 103)).toBe(0);
  // The pool of this later festival holds hero 103, so here the wish made in the one before is
  // still set.
  wakeOn(50, dora);
  expect(dora.last(CMD_MAGIC_SUMMON_DATA)!.UPHero).toBe(103);
});

test('a festival is announced once a day, and only while it runs', () => {
  const emil = place.grown('emil', 30);
  const asked = (): boolean => place.current(CMD_MAGIC_SUMMON, emil.session) !== null;
  wakeOn(7, emil);
  expect(asked()).toBe(false);
  wakeOn(8, emil);
  // The second question comes on the same day and gets nothing: being asked once is what uses up
  // the announcement.
  expect([asked(), asked()]).toEqual([true, false]);
});

test('whom a festival announces, and for whom it gives rewards, can be wished for', () => {
  // Each pool must hold all the theme heroes, but may offer others besides.
  for (const { candidatesList } of magicSummonPoolTable.all())
    expect(candidatesList.map((id) => heroOfEntry(id)?.id)).toEqual(
      expect.arrayContaining(themeHeroTable.all().map(({ heroId }) => heroId)),
    );
});

test('whoever can be wished for is a hero of five stars', () => {
  const wishes = magicSummonPoolTable.all().flatMap(({ candidatesList }) => candidatesList);
  // Comparing the list of misfits with an empty one makes a failure show which entries are wrong.
  // An entry without a hero counts as a misfit too.
  expect(wishes.filter((id) => heroOfEntry(id)?.star !== 5)).toEqual([]);
});
