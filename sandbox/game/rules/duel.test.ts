/*
 * Plays duels between players in one test world, from request and answer to the result. The tests
 * share that world and build on each other: consent settings, the clock and earlier duels carry
 * over, so their order matters. Requests and starts are read from what each player was pushed,
 * either the last message or the one still current.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { CMD_COMPLETE_COMPARENOTES } from '#protocol/copyresult';
import {
  CMD_PLAYER_COMPARENOTES_VERIFY_REQUEST as REQUEST,
  CMD_PLAYER_COMPARENOTES_VERIFY_RESPOND as START,
} from '#protocol/duel';
import { type Caller, type TestWorld, testWorld } from '../../testWorld';
import { identityOf } from '../people/player';
import { growTo } from '../stages';
import { DAY } from '../time/calendar';

let place: TestWorld;
let anna: Caller;
let bela: Caller;
const id = (caller: Caller) => identityOf(caller.session);
beforeAll(async () => {
  place = await testWorld();
  [anna, bela] = [place.join('anna'), place.join('bela')];
  for (const { session } of [anna, bela]) place.world.act(() => growTo(session, 20));
});
afterAll(() => place.close());

test('two players who agree see the same fight, once', () => {
  // Bela now wants to be asked first. The setting stays on for the tests below, where requests to
  // her wait for an answer.
  bela.call('RPC_CompareNotes_Proxy.async_setVerifyValue', id(bela), true);
  expect(anna.call('RPC_CompareNotes_Proxy.async_requestCompareNotes', id(bela))).toEqual([false]);
  expect(place.current(REQUEST, bela.session)).not.toBeNull();
  bela.call('RPC_CompareNotes_Proxy.async_respondCompareNotes', id(anna));
  expect(place.current(REQUEST, bela.session)).toBeNull();

  const results = [anna, bela].map((each) => {
    const { room, challengerType } = each.last(START)!;
    each.call('RPC_CompareNotes_Proxy.async_doubleEnterFighting', room, challengerType);
    // Entering the fight uses up the call to it, so it is not shown again.
    expect(place.current(START, each.session)).toBeNull();
    each.call('RPC_Copy_Proxy.async_finishCopy', 1801);
    return each.last(CMD_COMPLETE_COMPARENOTES)!;
  });
  // Exactly one of the two may have failed, and both results point to the same recording.
  expect(results[0]!.failed).toBe(!results[1]!.failed);
  expect(results[0]!.videoId).toBe(results[1]!.videoId);
});
test('whoever has left before an agreed duel began is not called to it the next day', () => {
  anna.call('RPC_CompareNotes_Proxy.async_requestCompareNotes', id(bela));
  bela.call('RPC_CompareNotes_Proxy.async_respondCompareNotes', id(anna));
  // Read before the clock moves, to prove that the call was there and has lapsed by the next day.
  const soon = place.current(START, anna.session)?.oppositePlayer.name;
  place.conditions.clockAhead += DAY;
  expect([soon, place.current(START, anna.session)]).toEqual(['bela', null]);
});
test('two invitations at once can both be accepted, and two who accept each other fight once', () => {
  const cora = place.grown('cora', 20);
  const ask = (who: Caller, whom: Caller) => who.call('RPC_CompareNotes_Proxy.async_requestCompareNotes', id(whom));
  const accept = (who: Caller, whom: Caller) => who.call('RPC_CompareNotes_Proxy.async_respondCompareNotes', id(whom));
  const room = (who: Caller) => who.last(START)!.room;
  ask(anna, bela);
  ask(cora, bela);
  accept(bela, anna);
  accept(bela, cora);
  // Bela stands in both duels, yet each has its own room.
  expect(room(anna)).not.toBe(room(cora));

  cora.call('RPC_CompareNotes_Proxy.async_setVerifyValue', id(cora), true);
  ask(cora, bela);
  ask(bela, cora);
  accept(bela, cora);
  // Their requests crossed, so both can accept. The second acceptance must lead to the room
  // already agreed and not open another.
  const agreed = room(bela);
  accept(cora, bela);
  expect([room(bela), room(cora)]).toEqual([agreed, agreed]);
});
test('whoever does not want to be asked is fought at once', () => {
  // Anna has not switched on being asked, so the answer is true and the fight can start at once.
  // The reverse is refused, because Bela did so in the first test.
  expect(bela.call('RPC_CompareNotes_Proxy.async_requestCompareNotes', id(anna))).toEqual([true]);
  bela.call('RPC_CompareNotes_Proxy.async_singleEnterFighting', id(anna));
  expect(anna.refusal('RPC_CompareNotes_Proxy.async_singleEnterFighting', id(bela))).toBe(1409);
});
