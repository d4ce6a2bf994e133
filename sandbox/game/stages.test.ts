import { afterAll, beforeAll, expect, test } from 'vitest';
import { CMD_COMPLETE_CHECKPOINT } from '#protocol/copyresult';
import { type Caller, type TestWorld, testWorld } from '../testWorld';
import { owned } from './bag';
import { heroes } from './heroes';

let place: TestWorld;
beforeAll(async () => {
  place = await testWorld();
});
afterAll(() => place.close());

/** Somebody who has played up to a level, ready to call the rules. */
function grown(level: number): Caller {
  return place.grown(`level ${level}`, level);
}

test('players of every stage have a party that fits it, and can win against the bosses before them', () => {
  const levels = [6, 8, 16, 20, 45, 60, 100];
  const all = levels.map(grown);
  const powers = all.map(({ session }) => heroes.power(session));
  expect(powers.toSorted((a, b) => a - b)).toEqual(powers);
  expect(all.every(({ session }) => session.of(heroes).arranges.length === 5)).toBe(true);
  const wins = all.map((somebody) => {
    let won = 0;
    for (let i = 0; i < 5; i++) {
      somebody.call('RPC_Checkpoint_Proxy.async_challangeCheckpoint', 0, 0, 0);
      somebody.call('RPC_Copy_Proxy.async_finishCopy', 101);
      won += Number(!somebody.last(CMD_COMPLETE_CHECKPOINT)!.failed);
    }
    return won;
  });
  expect(wins.every((won) => won > 0)).toBe(true);
});

test('a command is carried out whole, or refused and nothing has changed', () => {
  const anna = place.join('anna');
  const alloy = 304201;
  const send = (key: string, values: object): number =>
    anna.refusal('RPC_Test_Proxy.async_test', key, JSON.stringify(values));
  expect(send('add_item', { itemId: alloy, itemNum: 5 })).toBe(0);
  expect(send('add_item', { itemId: alloy, itemNum: -5 })).toBe(1010);
  expect(send('add_item', { itemId: 1, itemNum: 1 })).toBe(1011);
  expect(send('clear_item', { itemId: 'many' })).toBe(1010);
  expect(owned(anna.session, alloy)).toBe(5);
  expect(send('change_player_data', { level: 45 })).toBe(0);
  expect(anna.session.player.level).toBe(45);
  place.conditions.commands = false;
  expect(send('clear_bag', {})).toBe(1005);
});
