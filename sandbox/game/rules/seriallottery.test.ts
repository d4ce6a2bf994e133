/*
 * Plays the serial lottery as one player in a test world, then checks on its own how the current
 * round follows from the slot states. The first test is one long sequence on a single session, so
 * each expectation rests on the draws, claims and state changes before it. Its helpers give the
 * refusal code of a call, with 0 for a call that went through.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { heroTable } from '#core/tables/t_hero';
import { CMD_PLAYER_SERIAL_LOTTERY_INFO } from '#protocol/lottery';
import { currentRound } from '#rules/summon/serialLottery';
import { type TestWorld, testWorld } from '../../testWorld';
import { giveHero, heroes } from '../people/heroes';
import { handup } from './handup';

const [TAKEN, UNMET, FULL] = [1006, 1007, 1013];
let place: TestWorld;
beforeAll(async () => {
  place = await testWorld();
});
afterAll(() => place.close());

test('of three draws a round one is kept, once its task is done', () => {
  const anna = place.join('anna');
  const { session } = anna;
  const states = (): number[] => Object.values(place.current(CMD_PLAYER_SERIAL_LOTTERY_INFO, session).rewardInfo);
  const draw = (slot: number): number => anna.refusal('RPC_SerialLottery_Proxy.async_lottery', slot);
  const take = (slot: number): number => anna.refusal('RPC_SerialLottery_Proxy.async_getRewards', slot);
  expect(states()).toEqual([0, 0, 0, 0, 0, 0, 0, 0, 0]);
  // Slot 4 is in the second round, which stays shut until a draw of the first is claimed. Slot 1
  // can't be claimed while slot 3 is undrawn.
  expect([draw(1), draw(1), draw(2), draw(4), take(1)]).toEqual([0, TAKEN, 0, UNMET, UNMET]);

  place.world.act(() => void (session.of(handup).checkpoint = 11));
  expect(anna.last(CMD_PLAYER_SERIAL_LOTTERY_INFO)!.rewardInfo).toMatchObject({ 1: 2, 2: 2, 3: 0 });
  expect([take(1), draw(3)]).toEqual([UNMET, 0]);
  const before = session.of(heroes).heroes.length;
  place.world.act(() => {
    while (session.of(heroes).heroes.length < 191) giveHero(session, 10101);
  });
  // With 191 heroes the ten of a draw don't fit. The refusal must leave the draw claimable, as the
  // next claim shows.
  expect(take(2)).toBe(FULL);
  place.world.act(() => void (session.of(heroes).heroes.length = before));
  expect([take(2), take(1), draw(4)]).toEqual([0, UNMET, 0]);
  expect(states()).toEqual([3, 3, 3, 1, 0, 0, 0, 0, 0]);
  expect(session.of(heroes).heroes.length - before).toBe(10);

  const best = [1, 2, 3, 4].map((slot) => {
    const [ids] = anna.call('RPC_SerialLottery_Proxy.async_getLotteryInfo', slot);
    const stars = heroTable.pick(ids).map(({ star }) => star);
    expect(stars.toSorted()).toEqual([3, 3, 3, 3, 3, 3, 4, 4, 4, 5]);
    return ids[stars.indexOf(5)];
  });
  expect(new Set(best).size).toBe(4);
});

// A claimed slot (3) moves the player on, but the third round stays current after its own claim.
test.each([
  [1, {}],
  [2, { 2: 3 }],
  [3, { 2: 3, 5: 3 }],
  [3, { 7: 2, 8: 3 }],
])('round %i goes with the states %o', (round, states) => {
  expect(currentRound(states)).toBe(round);
});
