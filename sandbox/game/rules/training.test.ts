/*
 * A pupil plays the first lesson with each hero on offer, which shows that exactly one choice wins
 * and that the reward is paid a single time. The refusals are tried before the first win, while no
 * lesson has been passed.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { trainTable } from '#core/tables/t_train';
import { CMD_COMPLETE_TRAIN } from '#protocol/copyresult';
import { MoneyId } from '#rules/player/MoneyId';
import { type TestWorld, testWorld } from '../../testWorld';
import { owned } from '../goods/bag';

let place: TestWorld;
beforeAll(async () => {
  place = await testWorld();
});
afterAll(() => place.close());

test('the choice decides a lesson, which pays once', () => {
  const player = place.join('pupil');
  place.world.act(() => Object.assign(player.session.touch(), { level: 20 }));
  const row = trainTable.get(1)!;
  // Parsing stops at the first character that isn't a digit, which leaves the hero id at the front
  // of each entry.
  const choices = row.selectableHeroes.split('&').map((entry) => Number.parseInt(entry, 10));
  const fight = (heroId: number): boolean => {
    player.call('RPC_Role_Proxy.async_trainChallenge', 1, 1, { 10510: 4, 10402: 5, [heroId]: 1 });
    player.call('RPC_Copy_Proxy.async_finishCopy', 1101);
    return !player.last(CMD_COMPLETE_TRAIN)!.failed;
  };
  const second = { 10502: 1, 10503: 2, 40503: 3 };
  expect(player.refusal('RPC_Role_Proxy.async_trainChallenge', 2, 1, second)).toBeGreaterThan(0);
  // Both fixed heroes have places, but none of those to choose from was added.
  expect(player.refusal('RPC_Role_Proxy.async_trainChallenge', 1, 1, { 10510: 4, 10402: 5 })).toBeGreaterThan(0);
  const before = owned(player.session, MoneyId.coin);
  const results = choices.map(fight);
  expect(results.filter(Boolean)).toHaveLength(1);
  // A repeated win isn't a failure, yet pass stays false and the coins don't grow again.
  fight(choices[results.indexOf(true)]!);
  expect(player.last(CMD_COMPLETE_TRAIN)).toMatchObject({ failed: false, pass: false });
  expect(owned(player.session, MoneyId.coin) - before).toBe(20_000);
});
