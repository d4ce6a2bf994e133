/*
 * Checks that a ranking set up with `rankPlayers` lists players by value, and that `payRanks`
 * sends letters only to those who are in it.
 */
import { expect, test } from 'vitest';
import { testWorld } from '../../testWorld';
import { mail } from '../rules/mail';
import { payRanks, rankPlayers } from './toplists';

test('players stand in a ranking by what they reached, and are paid for their rank', async () => {
  const place = await testWorld();
  const [anna, ben, late] = ['anna', 'ben', 'late'].map((name) => place.join(name));
  const scores = new Map([
    [anna!.session, 7],
    [ben!.session, 9],
  ]);
  const arena = 4;
  // `late` has no score and so gets the value 0, which `ranked` leaves out: no row above and no
  // letter below.
  rankPlayers(arena, (session) => ({ value: scores.get(session) ?? 0 }));
  const [list] = anna!.call('RPC_Toplist_Proxy.async_getToplist', arena);
  expect(list.records.map(({ rank, property1 }) => [rank, property1])).toEqual([
    [1, 'ben'],
    [2, 'anna'],
  ]);
  place.world.act(() => payRanks(place.world, 1, arena, 'ArenaDay'));
  const letters = [anna!, ben!, late!].map(({ session }) => session.of(mail).letters.map(({ content }) => content));
  expect(letters.map((each) => each.length)).toEqual([1, 1, 0]);
  expect(letters[1]![0]).toContain('第1名');
  place.close();
});
