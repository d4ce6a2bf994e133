/*
 * Drives the arena through the calls a client makes, in one shared world whose clock is moved by
 * hand. The tests build on each other: the fight test gives anna her place, the week test then
 * carries her over the end of a season, and the missions test reads the place she has left by
 * then. Players who need another level or line-up join the same world under names of their own.
 * The last two tests depend on the exact moment, so each opens a world for itself and closes it.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { CMD_COMPLETE_ARENA } from '#protocol/copyresult';
import { CopyType } from '#rules/copies/CopyType';
import { Deed } from '#rules/missions/Deed';
import { type Caller, type TestWorld, testWorld } from '../../testWorld';
import { heroes } from '../people/heroes';
import { identityOf } from '../people/player';
import { arenaRank, joinArena, moveScores } from '../ranks/arenaRanks';
import { growTo } from '../stages';
import { DAY, HOUR, weekOf } from '../time/calendar';
import { mail } from './mail';
import { hasDone } from './mission';

const COIN = 110090001;
let place: TestWorld;
let anna: Caller;

beforeAll(async () => {
  // early on a Monday, when a season begins
  place = await testWorld(weekOf(Date.now()) + 7 * DAY + HOUR);
  anna = place.grown('anna', 20);
});
afterAll(() => place.close());

/**
 * Reading has an effect: it chooses rivals if none were chosen today, and it remembers the
 * player's best place.
 */
const info = (player = anna) => player.call('RPC_Arena_Proxy.async_getArenaInfo')[0];

test('three rivals are about as strong as the player, and stay until they are changed', () => {
  const own = place.world.act(() => heroes.power(anna.session));
  const { fights, rank } = info();
  // The place is 0 inside the rules before the first fight, and the call turns that into -1.
  expect(rank).toBe(-1);
  // The bands reach from 0.8 to 1.3 of the own power. The margin is wider because a stranger may
  // be a little weaker than the power that was drawn.
  expect(fights.map(({ combat }) => combat / own).every((share) => share > 0.7 && share < 1.4)).toBe(true);
  expect(info().fights).toEqual(fights);
  const [next] = anna.call('RPC_Arena_Proxy.async_refresh');
  expect(next.fights.some(({ name }) => fights.some((each) => each.name === name))).toBe(false);
});
test('who is stronger than everybody meets the strongest, and nobody twice', () => {
  // The search for strangers ends at the top of the list here. With three rivals of before and two
  // new ones taken, one of the six strongest is still left for the third band.
  const best = place.grown('best', 100);
  for (let time = 0; time < 4; time++) {
    const { fights } = best.call('RPC_Arena_Proxy.async_refresh')[0];
    expect(new Set(fights.map(({ entityId }) => entityId.sign)).size).toBe(3);
    expect(fights.every(({ level }) => level > 20)).toBe(true);
  }
});
test('whoever has played every day since a server opened still meets somebody stronger', () => {
  // it opened ten days ago
  const eager = place.join('eager', 2);
  const own = place.world.act(() => {
    growTo(eager.session, 30);
    return heroes.power(eager.session);
  });
  // Three refreshes give nine offers. A single stranger can fall just below the band he was drawn
  // for, so only the strongest of the nine has to lie above 1.07.
  const offers = [1, 2, 3].flatMap(() => eager.call('RPC_Arena_Proxy.async_refresh')[0].fights);
  expect(Math.max(...offers.map(({ combat }) => combat)) / own).toBeGreaterThan(1.07);
});
test('whoever has done no more than the lessons finds somebody to beat', () => {
  const newcomer = place.join('newcomer', 2);
  const fights = [1, 2, 3].flatMap(() => newcomer.call('RPC_Arena_Proxy.async_refresh')[0].fights);
  // the five heroes of the lessons reach 3500
  expect(Math.max(...fights.map(({ combat }) => combat))).toBeLessThan(3500);
});
test('a fight moves the points of both, and only those who are offered can be fought', () => {
  const [rival, other] = info().fights;
  anna.call('RPC_Arena_Proxy.async_challenge', rival!.entityId);
  // pressed twice, it is one fight
  anna.call('RPC_Arena_Proxy.async_challenge', rival!.entityId);
  // 401 is the arena's row in the copy table. Only finishing it moves the points and pays.
  anna.call('RPC_Copy_Proxy.async_finishCopy', 401);
  const done = anna.last(CMD_COMPLETE_ARENA)!;
  // The message holds the new score, so taking the change away must give the score that was shown
  // with the offer.
  expect(done.enemyIntegral - done.enemyIntegralChange).toBe(rival!.integral);
  const own = [done.myIntegralChange, done.enemyIntegralChange];
  // Turned so that the winner's change comes first. If anna loses with [-10, 20], this reads [20,
  // -10], and the loser's part is half of the winner's.
  const [gained = 0, lost] = done.failed ? own.toReversed() : own;
  expect([gained > 0, lost]).toEqual([true, -Math.round(gained / 2)]);
  expect(done.reward).toEqual({ [COIN]: done.failed ? 10 : 20 });
  const { integral, challengeCount, rank } = info();
  // The count is 1 although the challenge was called twice: the second call only shows the running
  // fight again.
  expect([integral, challengeCount]).toEqual([done.myIntegral, 1]);
  expect(rank).toBeGreaterThan(0);
  // the lists of replays tell the places of both
  const [[film]] = anna.call('RPC_Video_Proxy.async_getPersonalVideoPlaybackList');
  expect(film!.value).toEqual({ 1: rank, 2: expect.toSatisfy((place: number) => place > 0) });
  // The refresh replaces the stored rivals, so the one who was on offer a moment ago is refused
  // now.
  anna.call('RPC_Arena_Proxy.async_refresh');
  expect(anna.refusal('RPC_Arena_Proxy.async_challenge', other!.entityId)).toBe(1301);
});
test('a week brings attacks, letters for places, other rivals, and a new season', () => {
  const { integral, fights } = info();
  // From Monday at one o'clock, seven days cross seven midnights. The last one is also the turn of
  // the week, which brings the letter for the season beside the seven for the days.
  place.conditions.clockAhead += 7 * DAY;
  place.world.live(1);
  const titles = anna.session.of(mail).letters.map(({ title }) => title);
  expect(titles.filter((title) => title === '昨日排名奖励')).toHaveLength(7);
  expect(titles).toContain('赛季排名奖励');
  expect(info()).toMatchObject({ challengeCount: 0 });
  expect(info().integral).not.toBe(integral);
  expect(info().fights.some(({ name }) => fights.some((each) => each.name === name))).toBe(false);
});

test('who leaves one hero on guard loses points to whoever attacks', () => {
  const clara = place.grown('clara', 60);
  // One hero alone makes the line-up hopeless both ways: clara loses her own challenge, and that
  // challenge also puts her on the timetable of attacks.
  const { roleId, pos } = clara.session.of(heroes).arranges[0]!;
  clara.call('RPC_Role_Proxy.async_setArrange', CopyType.Arena, 1, { 0: { [roleId]: pos } });
  clara.call('RPC_Arena_Proxy.async_challenge', info(clara).fights[0]!.entityId);
  expect(clara.finish(401, CMD_COMPLETE_ARENA)).toMatchObject({ failed: true, reward: { [COIN]: 10 } });
  const before = info(clara).integral;
  // The first attack comes six to twelve hours after the challenge, so a day is long enough for at
  // least one.
  clara.wait(DAY);
  expect(info(clara).integral).toBeLessThan(before);
});

test('missions count the best place that the player has read, also when attackers who lost have raised him', () => {
  const { fights } = info();
  const self = identityOf(anna.session);
  place.world.act(() => {
    // Moving the scores directly raises anna without a call of her own, so her best place isn't
    // updated yet.
    for (let attack = 0; attack < 20; attack++) moveScores(place.world, self, fights[0]!.entityId);
  });
  // The order counts: info() runs while the argument is built and stores the new best place, which
  // hasDone reads afterwards.
  expect(hasDone(anna.session, `${Deed.ArenaRank}#${info().rank}#0`)).toBe(true);
});

test('a new season leaves everybody about where he stood', async () => {
  const { world, conditions, join, close } = await testWorld(weekOf(Date.now()) + 14 * DAY - HOUR);
  const { session } = join('dora');
  world.act(() => joinArena(session, 1500));
  // The first reading is an hour before the week turns, the second an hour after it, with the
  // halving of the scores in between.
  const [before, after] = [0, 2 * HOUR].map((later) => {
    conditions.clockAhead += later;
    world.live(1);
    return world.act(() => arenaRank(session));
  });
  expect(Math.abs(after! - before!)).toBeLessThan(10);
  close();
});

test('on the first day of a server nobody attacks for whom the arena is still closed', async () => {
  const early = await testWorld(weekOf(Date.now()) + 7 * DAY + HOUR);
  const emil = early.join('emil', 3);
  early.world.live(3);
  early.world.act(() => growTo(emil.session, 10));
  emil.call('RPC_Arena_Proxy.async_challenge', info(emil).fights[0]!.entityId);
  emil.finish(401, CMD_COMPLETE_ARENA);
  // Longer than the longest pause of twelve hours, so an attack falls due within this time.
  emil.wait(22 * HOUR);
  const [replays] = emil.call('RPC_Video_Proxy.async_getPersonalCopyVideoList', CopyType.Arena);
  expect(replays.flatMap(({ value }) => Object.values(value))).not.toContain(0);
  early.close();
});
