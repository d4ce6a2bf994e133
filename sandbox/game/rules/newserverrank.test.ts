/*
 * Plays one newcomer through the races of a young server, from before the diamond race opens until
 * after it has ended. The clock only moves forward, so each block builds on what was spent and
 * claimed before it.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { CMD_ACTIVE_RANK_TARGET_DATA } from '#protocol/target';
import { MoneyId } from '#rules/player/MoneyId';
import { Caller, type TestWorld, testWorld } from '../../testWorld';
import { give, pay } from '../goods/bag';
import { DAY, dayOf, HOUR } from '../time/calendar';
import { mail } from './mail';

const YOUNG = 3;
const [POWER, POWER_TARGETS, SPENT, SPENT_TARGETS] = [90201, 95201, 90301, 95301];
const [TAKEN, NOT_MET, ENDED] = [1006, 1007, 1016];

let place: TestWorld;
beforeAll(async () => {
  // Starts an hour into a day, so that steps of whole days never land on the day's boundary.
  place = await testWorld(dayOf(Date.now()) + DAY + HOUR);
  place.world.live(YOUNG);
});
afterAll(() => place.close());

function wake(caller: Caller): void {
  place.world.live(YOUNG);
  place.world.wake(caller.session);
  place.world.act(() => place.world.families.forEach((family) => family.came?.(caller.session)));
}
function join(name: string): Caller {
  const { players } = place.world;
  const caller = new Caller(place.world.session(players.create(name, YOUNG, name, 1, 1, place.world.now).id));
  wake(caller);
  return caller;
}
/**
 * Moves the clock first and wakes the player afterwards, since what fell due in between is settled
 * on waking.
 */
function pass(days: number, caller: Caller): void {
  place.conditions.clockAhead += days * DAY;
  wake(caller);
}
const letters = ({ session }: Caller): string[] =>
  session
    .of(mail)
    .letters.map(({ title }: { title: string }) => title)
    .filter((title) => title.includes('冲榜'))
    .sort();
/**
 * Gives exactly what it takes: the balance stays as it was, and only the spending counts.
 */
const spend = ({ session }: Caller, count: number): void =>
  place.world.act(() => {
    give(session, [{ id: MoneyId.diamond, count }]);
    pay(session, [{ id: MoneyId.diamond, count }]);
  });

test('races rank players and neighbours; diamonds count from the start, and each place is paid by one letter', () => {
  const anna = join('anna');
  const rankOf = (activeId: number): number => {
    const [{ data }] = anna.call('RPC_Active_Proxy.async_getOpenServerRank', activeId);
    // The list must come with the highest value first, whichever race is asked for.
    expect(data.map(({ value }) => value)).toEqual(data.map(({ value }) => value).toSorted((a, b) => b - a));
    return data.find(({ playerInfo }) => playerInfo.name === 'anna')?.rank ?? 0;
  };
  const claim = (activeId: number, index: number): number =>
    anna.refusal('RPC_Active_Proxy.async_getRankTargetReward', activeId, index);
  const target = (activeId: number) => anna.last(CMD_ACTIVE_RANK_TARGET_DATA)!.data[activeId];

  expect(rankOf(POWER)).toBeGreaterThan(20);
  // Spent before the diamond race opens: the value of 0 below shows that these 5000 are not
  // counted.
  spend(anna, 5000);
  expect(claim(SPENT_TARGETS, 1)).toBe(ENDED);

  pass(4, anna);
  expect(target(SPENT_TARGETS)).toEqual({ value: 0, gotReward: {} });
  // A value of 0 keeps a player out of the ranking, which `rankOf` turns into 0.
  expect(rankOf(SPENT)).toBe(0);
  spend(anna, 40_000);
  expect(rankOf(SPENT)).toBe(1);
  expect([claim(SPENT_TARGETS, 1), claim(SPENT_TARGETS, 1), claim(POWER_TARGETS, 5)]).toEqual([0, TAKEN, NOT_MET]);
  expect(target(SPENT_TARGETS)).toEqual({ value: 40_000, gotReward: { 1: true } });

  // two races end while the others go on
  pass(3, anna);
  expect(letters(anna).filter((title) => title.endsWith('排名奖励'))).toEqual(['图鉴冲榜排名奖励', '战力冲榜排名奖励']);
  expect(target(POWER_TARGETS)).toBeUndefined();
  pass(10, anna);
  // One letter pays the place and one the targets that were reached but not claimed. Sorting by
  // code unit puts the place first.
  const own = letters(anna).filter((title) => title.startsWith('消费'));
  expect(own).toEqual(['消费冲榜排名奖励', '消费冲榜没领的奖励']);
  expect(claim(SPENT_TARGETS, 2)).toBe(ENDED);
});
