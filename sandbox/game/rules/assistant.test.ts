/*
 * Plays through the calls for assistants, each test with a player of its own. Both share one world
 * and move its clock forward, so each compares times only within itself.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { CMD_PLAYER_ASSISTANT_INFO } from '#protocol/assistant';
import { type TestWorld, testWorld } from '../../testWorld';
import { give } from '../goods/bag';
import { heroes } from '../people/heroes';
import { DAY, HOUR } from '../time/calendar';

let place: TestWorld;
beforeAll(async () => {
  place = await testWorld();
});
afterAll(() => place.close());

test('steps make an assistant, who strengthens the party and brings a gift a day', () => {
  const player = place.join('friend');
  const { session } = player;
  const info = () => player.last(CMD_PLAYER_ASSISTANT_INFO)!;
  // The steps below are paid from the bag.
  place.world.act(() => give(session, '110050001#500&110030001#900000'));
  const before = heroes.power(session);
  // Without an assistant there is no gift of the day, so id 1 doesn't match.
  expect(player.refusal('RPC_Assistant_Proxy.async_getDailyRewards', 1)).toBeGreaterThan(0);
  // Five steps of 20 make 100 experience, exactly what the first level takes: level 1 with 0 left
  // over.
  for (let i = 0; i < 5; i++) player.call('RPC_Assistant_Proxy.async_upgradeAssistant', 1);
  expect(info()).toMatchObject({ useAssistant: 1, dailyRewardId: 1, dailyRewardStatus: 0 });
  expect(info().assistants[1]).toMatchObject({ level: 1, experience: 0 });
  expect(heroes.power(session)).toBeGreaterThan(before);
  player.call('RPC_Assistant_Proxy.async_getDailyRewards', 1);
  // A second gift on the same day is refused to somebody who has bought nothing.
  expect(player.refusal('RPC_Assistant_Proxy.async_getDailyRewards', 1)).toBeGreaterThan(0);
  place.conditions.clockAhead += DAY;
  place.world.live(1);
  expect(info()).toMatchObject({ dailyRewardId: 2, dailyRewardStatus: 0 });
});

test('a task is done, then paid, and the next one takes its time', () => {
  const player = place.join('tasks');
  const call = (id: number, operate: number): number =>
    player.refusal('RPC_Assistant_Proxy.async_completeMission', id, operate);
  // In order: claiming too early, completing, completing twice, claiming, and starting the next
  // task during its pause. 0 stands for an accepted call.
  expect([call(1, 2), call(1, 1), call(1, 1), call(1, 2), call(2, 1)]).toEqual([1010, 0, 1010, 0, 1010]);
  // Exactly the length of the pause, which is already enough.
  place.conditions.clockAhead += 12 * HOUR;
  place.world.live(1);
  expect([call(2, 1), call(2, 2)]).toEqual([0, 0]);
});
