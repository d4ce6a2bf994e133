/*
 * Plays several days of a game world with test players and checks the answers, pushed messages and
 * letters of the daily, first-week, pass, diary, online and news rules. All tests share one world,
 * whose clock moves forward and is not set back, so what one test lets pass is past for the next.
 * The helpers join, pass and finish bring a player in, let days go by and settle missions. In the
 * answers, 0 means accepted, 1006 a repeat and 1007 something not reached yet.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { CMD_DAILY_ACTIVITY_INFO, CMD_DAILYNEW_INFO, CMD_PLAYER_XUEBA_INFOS } from '#protocol/daily';
import { CMD_ACTIVE_ADVENTRUE_DAIRY } from '#protocol/festival';
import { CMD_ACTIVE_SEVEND_DAY_TARGET } from '#protocol/target';
import { ActivityType } from '#rules/activities/ActivityType';
import { MissionStatus } from '#rules/missions/MissionRecord';
import { MoneyId } from '#rules/player/MoneyId';
import { PayType } from '#rules/recharge/PayType';
import { type Caller, type TestWorld, testWorld } from '../../testWorld';
import { owned } from '../goods/bag';
import { heroes } from '../people/heroes';
import { DAY } from '../time/calendar';
import { mail } from './mail';
import { complete, mission } from './mission';

let place: TestWorld;
beforeAll(async () => {
  place = await testWorld();
  place.world.live(1);
});
afterAll(() => place.close());

/**
 * Runs a visit by hand: wakes the session, then gives every family that has a came hook its turn
 * inside one act.
 */
function come(caller: Caller): void {
  place.world.wake(caller.session);
  place.world.act(() => place.world.families.forEach((family) => family.came?.(caller.session)));
}
/**
 * The level is set before the first visit, so that the came hooks already find it.
 */
function join(name: string, level: number): Caller {
  const caller = place.join(name);
  caller.session.player.level = level;
  come(caller);
  return caller;
}
/**
 * Goes day by day instead of in one leap, so the named callers visit on every day; players not
 * named stay away.
 */
function pass(days: number, ...callers: Caller[]): void {
  for (let day = 0; day < days; day++) {
    place.conditions.clockAhead += DAY;
    for (const caller of callers) come(caller);
  }
}
const finish = ({ session }: Caller, ...ids: number[]): void =>
  place.world.act(() => complete(session, ids, MissionStatus.Committed));
const letters = ({ session }: Caller): { title: string; gifts: string }[] => session.of(mail).letters;

test('daily tasks bring points, points open chests once, and all of it begins anew each morning', () => {
  const anna = join('anna', 10);
  const open = (id: number): number => anna.refusal('RPC_DailyActivity_Proxy.async_getActivityRewards', id);
  finish(anna, 201);
  // Mission 201 brings 25 points, enough for chest 1 but not for chest 2.
  expect([open(1), open(1), open(2)]).toEqual([0, 1006, 1007]);
  expect(anna.last(CMD_DAILY_ACTIVITY_INFO)).toMatchObject({ dailyActivity: 25, gotRewards: [1] });
  pass(1, anna);
  expect(anna.last(CMD_DAILY_ACTIVITY_INFO)).toMatchObject({ dailyActivity: 0, gotRewards: [] });
  expect(anna.session.of(mission).missions.filter(({ id }) => id === 201)).toEqual([]);
});

test('each day of the first week is paid once and in its order, and what is left of the targets comes by letter', () => {
  const ben = join('ben', 10);
  const claim = (day: number): number => ben.refusal('RPC_SevenDayLogin_Proxy.async_getSevenDayLoginReward', day);
  expect([claim(2), claim(1), claim(1), claim(2)]).toEqual([1007, 0, 1006, 1007]);
  for (const id of [20101, 20102, 20103, 20111, 20112, 20113, 20121, 20122, 20123]) finish(ben, id);
  // Completed is done but not claimed: the nine committed targets give 9, and this one is added
  // when the week ends.
  place.world.act(() => complete(ben.session, [20201], MissionStatus.Completed));
  expect(ben.last(CMD_ACTIVE_SEVEND_DAY_TARGET)?.active).toBe(9);
  pass(7, ben);
  // Day 1 was paid above; seven days on, days 2 to 8 are all due and can be taken one after
  // another on the same day.
  expect([2, 3, 4, 5, 6, 7, 8].map(claim)).toEqual([0, 0, 0, 0, 0, 0, 0]);
  // the promised hero comes himself, not as fragments
  expect(ben.session.of(heroes).heroes.map(({ heroId }) => heroId)).toEqual(expect.arrayContaining([10510, 40503]));
  // the tenth point opens the first box
  expect(letters(ben).filter(({ title }) => title === '第一周的宝箱')).toHaveLength(1);
  expect(ben.refusal('RPC_Active_Proxy.async_getSevenDayTargetActive', 19201, 1)).not.toBe(0);
});

test('a pass bought on its last day pays every step that was reached, once', () => {
  const carl = join('carl', 20);
  const info = () => place.current(CMD_PLAYER_XUEBA_INFOS, carl.session).xueBa[ActivityType.PioneerPass]!;
  const claim = (id: number): number => carl.refusal('RPC_XueBa_Proxy.async_getTargetReward', id);
  finish(carl, 7006, 7007, 7001);
  expect(info()).toMatchObject({ isOpen: true, integral: 220, privilege: false });
  expect([claim(201001), claim(201001), claim(201004)]).toEqual([0, 1006, 1007]);
  carl.buy(PayType.Pass, 680, 0, ActivityType.PioneerPass);
  expect(info().privilege).toBe(true);
  expect(carl.refusal('RPC_Recharge_Proxy.async_prepareRecharge', PayType.Pass, 680, 0, ActivityType.PioneerPass)).toBe(
    1006,
  );
  // Measured after the purchase, so the 30 diamonds are the paid track's share of step 201001
  // alone, whose free share was taken before.
  const before = owned(carl.session, MoneyId.diamond);
  expect([claim(201001), claim(201001)]).toEqual([0, 1006]);
  expect(owned(carl.session, MoneyId.diamond) - before).toBe(30);
  pass(28, carl);
  expect(letters(carl).filter(({ title }) => title === '先锋战令到期')).toHaveLength(1);
  expect(info()).toMatchObject({ isOpen: true, privilege: false, rewardGet: {} });
}, 240_000);

test('what was done for the diary counts though nobody claimed it', () => {
  const dora = join('dora', 20);
  const state = () => place.current(CMD_ACTIVE_ADVENTRUE_DAIRY, dora.session);
  const { opened } = place.world.server(1);
  // up to the next run
  while (!dora.session.of(mission).missions.some(({ id }) => id === 21101)) pass(1, dora);
  expect((place.world.now - opened) / DAY).toBeGreaterThan(8);
  place.world.act(() => complete(dora.session, [21101], MissionStatus.Completed));
  // Nobody claims 21101, yet after the next day's visit its 4 points of experience are counted.
  pass(1, dora);
  expect(state()).toMatchObject({ level: 1, exp: 4 });
  pass(6, dora);
  expect(letters(dora).filter(({ title }) => title === '日记里夹着的奖励')).toHaveLength(1);
});

test('time in the game is paid once, and the question with what one has is no claim', () => {
  const emil = join('emil', 5);
  const claim = (level: number): number => emil.refusal('RPC_OnlineReward_Proxy.async_getReward', level);
  expect([claim(0), claim(1)]).toEqual([0, 1007]);
  place.conditions.clockAhead += 90_000;
  // Level 1 is due now, level 2 is not. Asking again for the level one already has answers 0, just
  // as level 0 did at the start, not 1006.
  expect([claim(2), claim(1), claim(1), claim(2)]).toEqual([1007, 0, 0, 1007]);
});

test('the news come with the first visit of a day and tell of people who are there', () => {
  const fina = join('fina', 20);
  expect(fina.last(CMD_DAILYNEW_INFO)).toBeUndefined();
  pass(1, fina);
  const first = fina.last(CMD_DAILYNEW_INFO);
  expect(first?.info[3]?.player.name).toBeTruthy();
  come(fina);
  // toBe compares identity, so a second message on the same day would fail here even with equal
  // contents.
  expect(fina.last(CMD_DAILYNEW_INFO)).toBe(first);
  pass(1, fina);
  expect(fina.last(CMD_DAILYNEW_INFO)).not.toBe(first);
});
