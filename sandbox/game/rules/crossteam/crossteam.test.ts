/*
 * Plays the team tower through its requests, in a world whose clock the tests move. Each test
 * starts with a new world and three players, and anna's arrival fills the hall with teams. Callers
 * send requests by name, then read the code of a refusal or the last message pushed to them; the
 * tests also set floors and times directly to skip the way up. Within a test the steps build on
 * each other, since team, floors and clock carry over.
 */
import { afterAll, beforeEach, expect, test } from 'vitest';
import { CMD_COMPLETE_STAR_CONQUER } from '#protocol/copyresult';
import { CMD_PLAYER_STAR_CONQUER_DATA } from '#protocol/starconquer';
import { CMD_PLAYER_TEAM_REQUEST_LIST, CMD_PLAYER_TEAM_UPDATE, CMD_TEAM_INFO_UPDATE } from '#protocol/team';
import { CrossTeamConfig } from '#rules/copies/CrossTeamConfig';
import { type Reward, readRewards } from '#rules/items/rewardText';
import { MissionStatus } from '#rules/missions/MissionRecord';
import { MoneyId } from '#rules/player/MoneyId';
import { type Caller, type TestWorld, testWorld } from '../../../testWorld';
import { copies, copyData } from '../../fights/copies';
import { owned } from '../../goods/bag';
import { identityOf } from '../../people/player';
import { DAY, dayOf, HOUR } from '../../time/calendar';
import { mail } from '../mail';
import { complete } from '../mission';
import { crossteam } from './crossteam';
import { fillHall } from './others';
import { membersOf, openLevel, signOf, type Team, teamOf } from './state';
import { today } from './teams';

const COPY = 2501;
const [APPLICATION, INVITATION] = [1, 2];
/**
 * Worlds stay open until afterAll closes them together, the extra one of the first test included.
 */
const places: TestWorld[] = [];
let place: TestWorld;
let anna: Caller;
let ben: Caller;
let carl: Caller;
beforeEach(async () => {
  places.push((place = await testWorld()));
  // noon, so that an hour more or less stays on the same day
  place.conditions.clockAhead = dayOf(Date.now()) + DAY + 12 * HOUR - Date.now();
  place.world.live(1);
  // The levels matter below: ben at 80 is the strongest, so he follows as captain, and anna at 36
  // loses the first fight for floor 9.
  [anna, ben, carl] = [place.grown('anna', 36), place.grown('ben', 80), place.grown('carl', 45)];
  place.world.act(() => crossteam.came!(anna.session));
});
afterAll(() => places.forEach((each) => each.close()));

const team = (who: Caller): Team | undefined => place.world.act(() => teamOf(who.session));
/** The first player leads a team, the others apply for it. */
function gather(captain: Caller, ...others: Caller[]): number {
  const [{ teamId }] = captain.call('RPC_Team_Proxy.async_createTeam');
  for (const other of others) {
    other.call('RPC_Team_Proxy.async_applyJoin', teamId);
    // The application must exist before the captain can agree to it. Each player joins before the
    // next one applies, so members stand in the order of the arguments.
    captain.call('RPC_Team_Proxy.async_agreeJoin', APPLICATION, teamId, identityOf(other.session));
  }
  return teamId;
}
const later = (time: number): void => {
  place.conditions.clockAhead += time;
};

test('teams wait for whoever comes first', async () => {
  const quiet = await testWorld();
  places.push(quiet);
  // The hall is filled before the player exists, so her level can't guide it. The opening level
  // that fillHall adds to its list has to bring teams for her.
  quiet.world.act(() => fillHall(quiet.world));
  const first = quiet.grown('first', openLevel());
  expect(first.call('RPC_Team_Proxy.async_getTeamList', false, false)[0].length).toBeGreaterThan(5);
});

test('players and neighbours of several servers find each other', () => {
  const [open] = anna.call('RPC_Team_Proxy.async_getTeamList', false, false);
  expect(new Set(open.map(({ captain }) => captain.server)).size).toBeGreaterThan(2);
  // nobody who would win all floors for her
  const levels = open.flatMap(({ members }) => members.map(({ mimiPlayer }) => mimiPlayer.level));
  // Ben and carl may bring stronger teams into the same hall, so this checks what anna is shown:
  // at level 36 she must see nobody of level 46 or more.
  expect(Math.max(...levels)).toBeLessThan(anna.session.player.level + 10);
  // neighbours answer at once, and every captain refuses somebody, whoever is there that day
  const REFUSED = 2;
  const answerOf = (who: Caller, teamId: number): string | number => {
    who.call('RPC_Team_Proxy.async_applyJoin', teamId);
    // Without a team the application was not accepted, and the newest entry of the pushed list
    // holds the answer.
    if (!team(who)) return who.last(CMD_PLAYER_TEAM_REQUEST_LIST)!.requstLst.at(-1)!.tag;
    expect(who.last(CMD_TEAM_INFO_UPDATE)!.teamId).toBe(teamId);
    who.call('RPC_Team_Proxy.async_quitTeam', teamId);
    // The team was left only to ask the next one. Setting the day's count back lets each
    // application start from the same state.
    place.world.act(() => Object.assign(today(who.session), { quits: 0 }));
    return 'joined';
  };
  // The rule in wants says no when the sum of both ids divides by 5: ids 7 and 13 make 20 and are
  // refused, 8 and 13 make 21 and fit. Several people are needed to meet both answers.
  const people = [anna, ben, carl, place.grown('dora', 45), place.grown('emil', 45)];
  for (const { teamId } of open)
    expect(new Set(people.map((who) => answerOf(who, teamId)))).toEqual(new Set(['joined', REFUSED]));

  const [{ teamId }] = anna.call('RPC_Team_Proxy.async_createTeam');
  const who = identityOf(ben.session);
  anna.call('RPC_Team_Proxy.async_inviteTeamate', teamId, who);
  // The first invitation is still open, so a second one to the same player is refused.
  expect(anna.refusal('RPC_Team_Proxy.async_inviteTeamate', teamId, who)).toBe(1009);
  expect(ben.call('RPC_Team_Proxy.async_getTeamInviteList', false, false)[0].map((each) => each.teamId)).toEqual([
    teamId,
  ]);
  // Here the invited player agrees for himself and passes his own identity; with an application
  // the captain passes the applicant's.
  ben.call('RPC_Team_Proxy.async_agreeJoin', INVITATION, teamId, who);
  expect(membersOf(team(anna)!)).toEqual([anna, ben].map(({ session }) => signOf(session)));
  expect(carl.refusal('RPC_Team_Proxy.async_agreeJoin', INVITATION, teamId, identityOf(carl.session))).toBeGreaterThan(
    0,
  );
});

test('the captain orders and removes; a captain who leaves or stays away is replaced by the strongest', () => {
  const teamId = gather(anna, carl, ben);
  const [annaId, benId, carlId] = [anna, ben, carl].map(({ session }) => identityOf(session));
  expect(ben.refusal('RPC_Team_Proxy.async_kickTeamate', teamId, carlId!)).toBe(1703);
  // Naming only place 1 would put ben there while he still stands at place 3, and leave no place
  // for anna.
  expect(anna.refusal('RPC_Team_Proxy.async_adjustSequence', teamId, { 1: benId! })).toBeGreaterThan(0);
  // Places count from one. The members stand as anna, carl, ben; both ends of the swap are named
  // and carl keeps place 2.
  anna.call('RPC_Team_Proxy.async_adjustSequence', teamId, { 1: benId!, 3: annaId! });
  expect(membersOf(team(anna)!)).toEqual([benId, carlId, annaId].map((each) => each!.sign));

  carl.call('RPC_Team_Proxy.async_impeachCaptain', teamId);
  expect(team(anna)!.captain).toBe(annaId!.sign);
  anna.session.send = undefined;
  // The time she was last seen is set to now, so that the step of a day below is exactly how long
  // she has been away.
  place.world.act(() => Object.assign(anna.session.touch(), { seen: place.world.now }));
  later(DAY);
  carl.call('RPC_Team_Proxy.async_impeachCaptain', teamId);
  // Carl asked, but ben is stronger and becomes captain.
  expect(team(anna)!.captain).toBe(benId!.sign);
  expect(ben.last(CMD_PLAYER_TEAM_UPDATE)).toMatchObject({ updateCode: 405, captain: benId });
  // he had the same in mind
  expect(ben.refusal('RPC_Team_Proxy.async_impeachCaptain', teamId)).toBe(0);

  ben.call('RPC_Team_Proxy.async_kickTeamate', teamId, annaId!);
  ben.call('RPC_Team_Proxy.async_quitTeam', teamId);
  expect([team(anna), team(ben), team(carl)?.captain]).toEqual([undefined, undefined, carlId!.sign]);
  // The first team may be disbanded although ben has already quit one today; the second on the
  // same day is refused. Code 0 means that the call went through.
  for (const code of [0, 1705]) {
    gather(ben);
    expect(ben.refusal('RPC_Team_Proxy.async_disbandTeam', team(ben)!.id)).toBe(code);
  }
});

test('before the first floor a page offers no income, however long it stays open', () => {
  anna.ask(CMD_PLAYER_STAR_CONQUER_DATA);
  later(3 * DAY);
  // Her start of income is still 0, and progressOf sends a date in the year 9999 instead. So even
  // the answer from three days ago lies ahead of the clock.
  expect(anna.last(CMD_PLAYER_STAR_CONQUER_DATA)!.hangupDt).toBeGreaterThan(place.world.now);
});

test('one line-up after the other fights for one entry, and goes on when its page has gone', () => {
  gather(anna, ben);
  const at = (who: Caller) => place.world.act(() => who.session.of(crossteam));
  const entries = (): number => place.world.act(() => copyData(anna.session, COPY).enterNum);
  // Layer 8 makes floor 9 the next one. Both times are set to now, so that passing it finds no
  // long stretch of income to add up.
  for (const who of [anna, ben]) Object.assign(at(who), { layer: 8, since: place.world.now, counted: place.world.now });
  const fight = () => {
    anna.call('RPC_StarConquer_Proxy.async_challengeCopy');
    return anna.finish(COPY, CMD_COMPLETE_STAR_CONQUER);
  };
  expect(fight()).toMatchObject({ layer: 9, failed: true, settle: false });
  // The second request goes on with the open climb: ben's line-up meets what anna's has left, and
  // no further entry is used.
  expect(fight()).toMatchObject({ layer: 9, failed: false, settle: true });
  expect([at(anna).layer, at(ben).layer, entries()]).toEqual([9, 9, 1]);

  // the page goes in the middle of the first fight
  anna.call('RPC_StarConquer_Proxy.async_challengeCopy');
  // The line must be gone before the fight is left, because the handler in floors fights the
  // remaining line-ups unseen only for a session that is offline. It is put back to fetch the
  // outcome.
  const { send } = anna.session;
  anna.session.send = undefined;
  place.world.act(() => copies.left!(anna.session));
  anna.session.send = send;
  expect(anna.finish(COPY, CMD_COMPLETE_STAR_CONQUER)).toMatchObject({ layer: 10, failed: false, settle: true });

  // the server goes between two fights; and the last floor leads on to another difficulty, with the same income and number
  for (const who of [anna, ben]) Object.assign(at(who), { layer: 14 });
  expect(fight()).toMatchObject({ settle: false });
  // Arriving runs resume, which fights the open climb to its end and keeps the outcome for the
  // next line.
  place.world.act(() => crossteam.came!(anna.session));
  expect(anna.finish(COPY, CMD_COMPLETE_STAR_CONQUER)).toMatchObject({ layer: 15, failed: false, settle: true });
  expect([at(anna), at(ben)].map(({ diff, layer }) => [diff, layer])).toEqual([
    [2, 15],
    [2, 15],
  ]);
  const [ranking] = anna.call('RPC_StarConquer_Proxy.async_getToplist');
  expect(ranking.find(({ mimiPlayer }) => mimiPlayer.name === 'anna')?.maxLayer).toBe(15);
  // Three climbs, for floors 9, 10 and 15, make three entries, however many battles each one took.
  expect(entries()).toBe(3);
});

test('who wins a floor after a teammate has won it for both gets what it brings again', () => {
  // the fights end alike on all days
  place.conditions.seed = 1;
  gather(anna, ben);
  for (const who of [anna, ben])
    place.world.act(() => Object.assign(who.session.of(crossteam), { layer: 8, since: place.world.now }));
  const fight = (who: Caller) => {
    who.call('RPC_StarConquer_Proxy.async_challengeCopy');
    return who.finish(COPY, CMD_COMPLETE_STAR_CONQUER);
  };
  // Ben's climb for floor 9 stays open after its first lost battle. Anna then starts her own,
  // loses once and wins with ben's line-up, which gives floor 9 to both.
  expect([fight(ben), fight(anna), fight(anna)].map(({ settle }) => settle)).toEqual([false, false, true]);
  const [{ id, count }] = readRewards(CrossTeamConfig.getFloor(1, 9)!.sweepRewards) as [Reward];
  // Counted after anna's win, so the first reward that it brought ben isn't part of the
  // difference.
  const before = owned(ben.session, id);
  // Layer 0 tells the page that this win is no first pass.
  expect(fight(ben)).toMatchObject({ layer: 0, failed: false, settle: true });
  expect(owned(ben.session, id) - before).toBe(count);
  expect(place.world.act(() => ben.session.of(crossteam).layer)).toBe(9);
});

test('the income of each hour follows the team of that hour', () => {
  const hour = CrossTeamConfig.getHourlyRewards(CrossTeamConfig.getFloor(1, 3)!).find(
    ({ id }) => id === MoneyId.coin,
  )!.count;
  const now = place.world.now;
  place.world.act(() => Object.assign(anna.session.of(crossteam), { layer: 3, since: now, counted: now }));
  later(HOUR);
  gather(anna, ben, carl);
  later(HOUR);
  const before = owned(anna.session, MoneyId.coin);
  const [gains] = anna.call('RPC_StarConquer_Proxy.async_getHangUpReward');
  // The first hour counts once, alone. In the second, two teammates add a tenth each, which makes
  // 1.2. Only whole coins are handed out, hence the tolerance.
  expect(gains[MoneyId.coin]! / hour).toBeCloseTo(1 + 1.2, 2);
  expect(owned(anna.session, MoneyId.coin) - before).toBe(gains[MoneyId.coin]);
  // Claiming has restarted the income, and less than a minute has passed since.
  expect(anna.refusal('RPC_StarConquer_Proxy.async_getHangUpReward')).toBe(1207);
});

test('each hands in one task a day; the gift is for all, and comes by letter when it was forgotten', () => {
  gather(anna, ben, carl);
  const tasks = CrossTeamConfig.getMissions().map(({ id }) => id);
  // Anna completes all tasks, so the refusal of her second one can only come from the limit of one
  // a day.
  place.world.act(() => complete(anna.session, tasks, MissionStatus.Completed));
  anna.call('RPC_Team_Proxy.async_commitMission', tasks[0]!);
  expect(anna.refusal('RPC_Team_Proxy.async_commitMission', tasks[1]!)).toBe(1008);
  for (const [who, task] of [
    [ben, tasks[1]!],
    [carl, tasks[2]!],
  ] as const) {
    // Checked before ben and before carl hand in, so with one and with two tasks given: the gift
    // needs all three.
    expect(anna.refusal('RPC_Team_Proxy.async_getMissionGift')).toBe(1007);
    place.world.act(() => complete(who.session, [task], MissionStatus.Completed));
    who.call('RPC_Team_Proxy.async_commitMission', task);
  }
  place.world.act(() => Object.assign(anna.session.of(crossteam), { layer: 3, since: place.world.now }));
  const coinsOfAnHour = (): number => {
    later(HOUR);
    return anna.call('RPC_StarConquer_Proxy.async_getHangUpReward')[0][MoneyId.coin]!;
  };
  // Only since was set above, not counted, so the first claim may reach back further than an hour.
  // Its result is dropped; it sets both times to now for the next one.
  coinsOfAnHour();
  const usual = coinsOfAnHour();
  anna.call('RPC_Team_Proxy.async_getMissionGift');
  // The gift adds a tenth until its day ends. The test began at noon, so this hour lies wholly
  // within that day.
  expect(coinsOfAnHour() / usual).toBeCloseTo(1.1, 2);
  expect(anna.refusal('RPC_Team_Proxy.async_getMissionGift')).toBe(1006);
  const dora = place.grown('dora', 45);
  const { id } = team(anna)!;
  carl.call('RPC_Team_Proxy.async_quitTeam', id);
  dora.call('RPC_Team_Proxy.async_applyJoin', id);
  anna.call('RPC_Team_Proxy.async_agreeJoin', APPLICATION, id, identityOf(dora.session));
  later(DAY);
  place.world.live(1);
  const letters = (who: Caller): number =>
    place.world.act(() => who.session.of(mail).letters.filter(({ title }) => title === '队伍留给你的奖励').length);
  // Anna has taken the gift herself. Carl gets his letter although he left, and dora hers although
  // she joined after the tasks were handed in.
  expect([anna, ben, carl, dora].map(letters)).toEqual([0, 1, 1, 1]);
  expect(team(anna)!.missions).toEqual({});
});
