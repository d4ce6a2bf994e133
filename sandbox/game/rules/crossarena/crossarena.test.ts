/*
 * Plays the arena through its remote calls, in a world that is built anew for each test and holds
 * one player of the test's own. The helpers work on the shared place and anna, which beforeEach
 * replaces, so no test inherits tickets, scores or cards from another. Asking for the state comes
 * before a challenge, since that call fills the free tickets and names the rivals who may be
 * challenged. Jumps of the clock are counted from the start of a week, because open days and the
 * end of the season depend on it.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { CMD_COMPLETE_CROSS_ARENA } from '#protocol/copyresult';
import { CMD_CROSS_ARENA_COPY_ROUND } from '#protocol/crossarena';
import { MoneyId } from '#rules/player/MoneyId';
import { type Caller, type TestWorld, testWorld } from '../../../testWorld';
import { give, owned } from '../../goods/bag';
import { DAY, HOUR, weekOf } from '../../time/calendar';
import { crossarena } from './crossarena';

const ARENA = 2201;
const TICKET = 314002;
let place: TestWorld;
let anna: Caller;
/**
 * Counts the moment from the start of next week, so callers take 7 * DAY off to stay in the
 * present one: 3 * DAY + HOUR - 7 * DAY lands on Thursday at one. The target has to lie ahead of
 * now, or the clock would be turned back.
 */
const at = (moment: number): void => {
  place.conditions.clockAhead += weekOf(place.world.now) + 7 * DAY + moment - place.world.now;
  place.world.live(1);
  place.world.wake(anna.session);
};
const state = () => anna.call('RPC_CrossArena_Proxy.async_getCrossArenaInfo');
/**
 * Runs just the left hooks of the families, so anna can go on making calls without coming back
 * first.
 */
const leave = (): void => place.world.act(() => place.world.families.forEach((family) => family.left?.(anna.session)));
const come = (): void => place.world.act(() => place.world.families.forEach((family) => family.came?.(anna.session)));
const choose = (card: number) => anna.call('RPC_CrossArena_Proxy.async_chooseChallengeReward', card)[0];
const letters = () => anna.call('RPC_Mail_Proxy.async_getMailList')[0].map(({ title }) => title);

// beginning on a Tuesday is faster than living through the days before it
beforeEach(async () => {
  place = await testWorld(weekOf(Date.now()) + 8 * DAY + HOUR);
  anna = place.grown('anna', 60);
  place.world.live(1);
  place.world.wake(anna.session);
});
afterEach(() => place.close());

test('a match goes over rounds, each asked for anew, and costs one ticket', () => {
  const [{ integral }, rivals] = state();
  const tickets = owned(anna.session, TICKET);
  expect([rivals.length, tickets >= 5]).toEqual([3, true]);
  let rounds = 0;
  do {
    // a second press changes nothing
    for (let press = 0; press < 2; press++)
      anna.call('RPC_CrossArena_Proxy.async_challenge', rivals[0]!.entityId, false);
    // The number rises by one for each turn of the loop although the call was made twice: the
    // second press finds a series that is running and shows its round again.
    expect(anna.last(CMD_CROSS_ARENA_COPY_ROUND)!.value).toBe(++rounds);
    anna.call('RPC_Copy_Proxy.async_finishCopy', ARENA);
  } while (!anna.last(CMD_COMPLETE_CROSS_ARENA)!.settle);
  const told = anna.last(CMD_COMPLETE_CROSS_ARENA)!;
  expect([rounds >= 2, owned(anna.session, TICKET)]).toEqual([true, tickets - 1]);
  const [info] = state();
  expect([info.integral, info.dayChall, info.rank > 0]).toEqual([integral + told.myIntegralChange, 1, true]);
  expect(told.myIntegralChange > 0).toBe(!told.failed);
  const [[match]] = anna.call('RPC_Video_Proxy.async_getPersonalCopySpecialVideoList', 23);
  expect(match!.playerOther).toMatchObject({ 1: { value: told.myIntegral }, 2: { value: told.enemyIntegral } });
  // as when attackers lose
  anna.session.of(crossarena).score += 500;
  const [risen] = state();
  // The best rank has already caught up, because asking for the state works out the rank before it
  // reads the best one.
  expect([risen.rank < info.rank, risen.maxRank]).toEqual([true, risen.rank]);
});

test('five free tickets come on each day of play, whatever was bought, but none on top of unused ones', () => {
  const tickets = (): number => owned(anna.session, TICKET);
  state();
  const before = tickets();
  place.world.act(() => give(anna.session, [{ id: TICKET, count: 9 }]));
  for (let match = 0; match < 2; match++)
    anna.call('RPC_CrossArena_Proxy.async_challenge', state()[1][0]!.entityId, true);
  at(3 * DAY + HOUR - 7 * DAY);
  state();
  // Two matches leave before + 7 tickets, of which 3 still count as free. The next open day fills
  // those 3 up to 5, so 2 are added and the sum is before + 9.
  expect(tickets()).toBe(before + 9);
});

test('a match left in the middle is fought out, and its end told to whoever comes back for it', () => {
  const [, [rival]] = state();
  anna.call('RPC_CrossArena_Proxy.async_challenge', rival!.entityId, false);
  leave();
  const score = state()[0].integral;
  // The winner's stake is at least 5 and the loser's at least 3, so the score moves whichever way
  // the match ends.
  expect(score).not.toBe(1000);
  // The outcome hasn't been told yet, so this request is answered with it and begins no match: the
  // count of fights stays at 1.
  anna.call('RPC_CrossArena_Proxy.async_challenge', rival!.entityId, false);
  expect([anna.last(CMD_COMPLETE_CROSS_ARENA)!.myIntegral, state()[0].dayChall]).toEqual([score, 1]);
});

test('a match whose last round was left is told once; then the rival can be challenged again', () => {
  const [, [rival]] = state();
  anna.call('RPC_CrossArena_Proxy.async_challenge', rival!.entityId, false);
  // At one all, the round that is running decides the match.
  place.world.act(() => Object.assign(anna.session.of(crossarena).series!, { won: 1, lost: 1 }));
  anna.leave();
  anna.come();
  expect(anna.finish(ARENA, CMD_COMPLETE_CROSS_ARENA).settle).toBe(true);
  anna.call('RPC_CrossArena_Proxy.async_challenge', rival!.entityId, false);
  expect(state()[0].dayChall).toBe(2);
});

test('a card that a page takes for its free one never costs anything', () => {
  anna.call('RPC_CrossArena_Proxy.async_challenge', state()[1][0]!.entityId, true);
  const cards = anna.last(CMD_COMPLETE_CROSS_ARENA)!.reward;
  const diamonds = () => owned(anna.session, 110010001);
  const before = diamonds();
  expect(choose(2)).toEqual({ 2: cards[2] });
  come();
  // Coming back marked the cards as untold, so asking for card 0 is taken as a repeat and gives
  // card 2 again. That answer marks them as told, and the same request is then a purchase.
  expect(choose(0)).toEqual({ 2: cards[2] });
  expect(diamonds()).toBe(before);
  expect(choose(0)).toEqual({ 0: cards[0] });
  expect(diamonds()).toBeLessThan(before);
});

test('boxes and cards that were left lying come by letter, and so does the rank of the season', () => {
  anna.call('RPC_CrossArena_Proxy.async_challenge', state()[1][0]!.entityId, true);
  const coins = owned(anna.session, MoneyId.coin);
  anna.call('RPC_CrossArena_Proxy.async_getDailyBox', 1);
  expect([
    owned(anna.session, MoneyId.coin) > coins,
    anna.refusal('RPC_CrossArena_Proxy.async_getDailyBox', 1),
  ]).toEqual([true, expect.any(Number)]);
  at(2 * DAY - 7 * DAY);
  expect([letters().includes('没领走的奖励'), state()[0].dayChall]).toEqual([true, 0]);
  // Wednesday is no day of play, so the challenge is refused before a ticket is paid.
  expect(anna.refusal('RPC_CrossArena_Proxy.async_challenge', state()[1][0]!.entityId, true)).toBe(1204);
  at(6 * DAY - 7 * DAY);
  expect(letters().includes('排名奖励')).toBe(true);
});

test('only the best may hide a second team, and keep it hidden when they fall', () => {
  const hide = (...teams: number[]): number => anna.refusal('RPC_CrossArena_Proxy.async_setHideTeam', teams);
  anna.call('RPC_CrossArena_Proxy.async_challenge', state()[1][0]!.entityId, true);
  const tries = [1000, 2000, 1000].map((score) => {
    anna.session.of(crossarena).score = score;
    return [hide(0, 1), state()[0].hideTeam];
  });
  // At 1000 the rank allows one hidden team, so two are refused. At 2000 two are allowed, and back
  // at 1000 the two that are already hidden keep the limit at 2.
  expect(tries).toEqual([
    [1304, []],
    [0, [0, 1]],
    [0, [0, 1]],
  ]);
  // Hiding a single team brings the kept number down to 1, so the second request is over the limit
  // again.
  expect([hide(2), hide(0, 1)]).toEqual([0, 1304]);
});

test('a match that is still being watched when the season ends counts for its ranks', () => {
  at(6 * DAY - 1.5 * HOUR - 7 * DAY);
  anna.call('RPC_CrossArena_Proxy.async_challenge', state()[1][0]!.entityId, false);
  // The round was never finished by the page; the end of the season has to fight the match out
  // before it pays the ranks.
  at(6 * DAY - 7 * DAY);
  expect(letters()).toContain('排名奖励');
});
