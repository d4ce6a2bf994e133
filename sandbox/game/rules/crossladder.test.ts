/*
 * Plays the weekend ladder through its remote calls, from taking places and fighting for them to
 * the daily limits and the payment at the close. Each test gets a new world and a new player
 * without a place. Information has to be requested before a challenge, because that request stores
 * the offers against which the challenge is checked.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { CMD_COMPLETE_SKYLADDER } from '#protocol/copyresult';
import { Toplist } from '#rules/ranks/Toplist';
import { type Caller, type TestWorld, testWorld } from '../../testWorld';
import { owned } from '../goods/bag';
import { DAY, HOUR, weekOf } from '../time/calendar';

const LADDER = 1701;
const COIN = 110250001;
let place: TestWorld;
let anna: Caller;
const at = (moment: number): void => {
  // The moment counts from the start of the following week: -HOUR is the last hour of this week, 5
  // * DAY the beginning of the next week's sixth day.
  place.conditions.clockAhead += weekOf(place.world.now) + 7 * DAY + moment - place.world.now;
  place.world.live(1);
};
/**
 * This does more than read: it draws offers when they are missing or outdated and notes who holds
 * each place now.
 */
const info = () => anna.call('RPC_SkyLadder_Proxy.async_getSkyLadderInfo')[0];
const finish = (): void => void anna.call('RPC_Copy_Proxy.async_finishCopy', LADDER);

// beginning on a Saturday is faster than living through the days before it
beforeEach(async () => {
  place = await testWorld(weekOf(Date.now()) + 12 * DAY + HOUR);
  anna = place.grown('anna', 60);
  place.world.live(1);
});
afterEach(() => place.close());

test('a free place is taken at once, a held one in a fight, and both are better than before', () => {
  // Without a place one is offered 496 to 500. Of these only 500 opens free, and a free place
  // comes without a name.
  const free = info().players.find(({ name }) => !name)!;
  expect(anna.call('RPC_SkyLadder_Proxy.async_challenge', 1701, free.rank)).toEqual([free.rank]);
  // the page looks up the reward for the own place in the ranking, however far down that is
  const [{ records }] = anna.call('RPC_Toplist_Proxy.async_getToplist', Toplist.SkyLadder);
  expect(records.find(({ entityId }) => entityId === anna.session.player.id)?.rank).toBe(free.rank);
  const { players } = info();
  // At 500 the old offers no longer lie ahead, so new ones are drawn, none of them below rank - 1.
  expect(Math.max(...players.map(({ rank }) => rank))).toBeLessThan(free.rank);
  const weakest = players.toSorted((a, b) => b.rank - a.rank).find(({ name }) => name)!;
  // pressed twice, it is one fight
  for (let press = 0; press < 2; press++)
    expect(anna.call('RPC_SkyLadder_Proxy.async_challenge', 1701, weakest.rank)).toEqual([0]);
  // Entering the fight moves nobody; places change when it is finished.
  expect(info().rank).toBe(free.rank);
  expect(anna.changeBy(finish)).toMatchObject({ [COIN]: 30 });
  const told = anna.last(CMD_COMPLETE_SKYLADDER)!;
  expect([told.failed, told.myRank, told.enemyRank]).toEqual([false, free.rank, weakest.rank]);
  // Two challenges are used, one for the free place and one for the fight: the second press is
  // answered before anything is counted.
  expect([info().rank, info().challengeCount]).toEqual([weakest.rank, 2]);
  finishIsRefused();
});
const finishIsRefused = (): void => expect(anna.refusal('RPC_Copy_Proxy.async_finishCopy', LADDER)).toBeGreaterThan(0);

test('whoever only sits down in free places stays among the last hundred', () => {
  for (let look = 0; look < 100; look++) {
    const free = info().players.find(({ name }) => !name);
    if (free && info().challengeCount < 5) anna.call('RPC_SkyLadder_Proxy.async_challenge', LADDER, free.rank);
    else anna.call('RPC_SkyLadder_Proxy.async_refresh');
  }
  // Places open free only at every tenth rank from 400 on, so sitting down can't lead further up.
  // A rank of 0 would fail here, too.
  expect(info().rank).toBeGreaterThanOrEqual(400);
});

test('a place that has changed hands is refused and costs nothing', () => {
  const { players } = info();
  const bert = place.grown(`bert${place.world.players.everyone.length}`, 60);
  const free = players.find(({ name }) => !name)!;
  // Bert needs offers of his own before he may challenge.
  bert.call('RPC_SkyLadder_Proxy.async_getSkyLadderInfo');
  bert.call('RPC_SkyLadder_Proxy.async_challenge', 1701, free.rank);
  // Anna's stored offer still says that nobody holds the place, which no longer matches.
  expect(anna.refusal('RPC_SkyLadder_Proxy.async_challenge', 1701, free.rank)).toBe(1301);
  // Place 1 was never offered to her. Both refusals come before a challenge is counted, hence 0.
  expect([info().challengeCount, anna.refusal('RPC_SkyLadder_Proxy.async_challenge', 1701, 1)]).toEqual([0, 1301]);
});

test('whoever has won a place keeps it though others were fighting for the same one', () => {
  const players = [anna, place.grown('bert', 60), place.grown('cora', 60)];
  const rankOf = (player: Caller) => player.call('RPC_SkyLadder_Proxy.async_getSkyLadderInfo')[0].rank;
  const { rank } = info().players.find(({ name }) => name)!;
  // All three enter while the same rival still holds the place; only then are the fights finished,
  // one after another.
  for (const player of players) {
    rankOf(player);
    player.call('RPC_SkyLadder_Proxy.async_challenge', LADDER, rank);
  }
  // If the place is 496, the first winner gets it. The beaten rival then has none, so the next two
  // get 497 and 498.
  const told = players.map((player) => player.finish(LADDER, CMD_COMPLETE_SKYLADDER).enemyRank);
  expect(new Set(told).size).toBe(3);
  expect(players.map(rankOf)).toEqual(told);
});

test('five challenges a day, then bought ones; each of the strongest is worshipped once', () => {
  // These challenges count and pay as wins, but involve no fight and change no place.
  for (let i = 0; i < 5; i++) anna.call('RPC_SkyLadder_Proxy.async_oneKeychallenge');
  expect(anna.refusal('RPC_SkyLadder_Proxy.async_oneKeychallenge')).toBe(1008);
  expect(anna.call('RPC_SkyLadder_Proxy.async_buyChallengeCount')).toEqual([1]);
  anna.call('RPC_SkyLadder_Proxy.async_oneKeychallenge');
  const [best] = anna.call('RPC_SkyLadder_Proxy.async_getWorkShip');
  const { entityId } = best[0]!.publicPlayer;
  anna.call('RPC_SkyLadder_Proxy.async_workShip', entityId);
  expect(anna.refusal('RPC_SkyLadder_Proxy.async_workShip', entityId)).toBe(1305);
  expect(anna.call('RPC_SkyLadder_Proxy.async_getWorkShip')[1]).toEqual({ [entityId.sign]: 1 });
  // Five daily challenges and a bought one make six wins at 30 coins, and the worship pays as
  // well.
  expect(owned(anna.session, COIN)).toBeGreaterThan(6 * 30);
});

test('on Sunday at 23:00 it closes and pays each place once', () => {
  const free = info().players.find(({ name }) => !name)!;
  anna.call('RPC_SkyLadder_Proxy.async_challenge', 1701, free.rank);
  const letters = () =>
    anna.call('RPC_Mail_Proxy.async_getMailList')[0].filter(({ title }) => title === '本周排名奖励');
  at(-HOUR);
  // Once closed, the ladder offers no places, and the ranking has been paid by one letter.
  expect([info().players.length, letters().length]).toEqual([0, 1]);
  expect(anna.refusal('RPC_SkyLadder_Proxy.async_refresh')).toBe(1005);
  at(5 * DAY);
  // The new weekend clears the holders, so her rank is gone, and no second letter has come.
  expect([info().rank, letters().length]).toEqual([0, 1]);
});
