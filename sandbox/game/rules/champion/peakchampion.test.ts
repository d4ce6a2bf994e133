/*
 * Plays one cup of two divisions in a test world by moving its clock from the start to past the
 * end. World, player and clock are shared, so the tests depend on their order: the first ones stay
 * within round one, where the bet is placed and settled, and the last jumps two weeks ahead. One
 * test calls contest directly to check a match in which just one team a side has heroes.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { CMD_PEAK_CHAMPION_COIN_CHANGE, CMD_PEAK_CHAMPION_GUESS_RESULT } from '#protocol/tournament';
import { CopyType } from '#rules/copies/CopyType';
import { payoutOf, ratesOf } from '#rules/cups/odds';
import { type Caller, type TestWorld, testWorld } from '../../../testWorld';
import { videos } from '../../fights/videos';
import { partyOf } from '../../people/heroes';
import { identityOf } from '../../people/player';
import { DAY, HOUR, lastOf, weekOf } from '../../time/calendar';
import { contest } from './cupFights';
import { peakchampion } from './peakchampion';

let place: TestWorld;
let player: Caller;
let start: number;
/**
 * Times count from the start of the cup. The offset is worked out anew from the real clock, so
 * jumps don't add up.
 */
const at = (time: number): void => {
  place.conditions.clockAhead = start + time - Date.now();
  place.world.live(1);
};
const info = () => player.call('RPC_PeakChampion_Proxy.async_getPeakChampionInfo')[0];

beforeAll(async () => {
  // the same cup on whatever day this runs: others have other rivals
  start = lastOf(Date.UTC(2026, 11, 24), 28 * DAY, weekOf(0)) + 28 * DAY;
  place = await testWorld(start - 4 * DAY);
  // The player has to exist before the cup opens, because the field is gathered once at the start.
  at(-HOUR);
  player = place.grown('Ann', 60);
  at(0);
});
afterAll(() => place.close());

test('a bet has a fixed stake and pays the rate shown, never less than half as much again', () => {
  // Guessing ends 20 hours after the start, given in seconds. Rounds shown to clients begin at 1
  // here.
  expect(info()).toMatchObject({ round: 1, divisionCount: 2, guessTime: (start + 20 * HOUR) / 1000 });
  const [{ fInfo, sInfo }, coins] = player.call('RPC_PeakChampion_Proxy.async_getGuessInfo');
  expect(coins).toBe(666);
  expect(Object.values(sInfo.arranges).map(({ heros }) => heros.length)).toEqual([5, 5, 5]);
  player.call('RPC_PeakChampion_Proxy.async_guess', fInfo.publicPlayer.entityId);
  // The stake is fixed and already placed, so a second bet on the other side must be refused.
  expect(player.refusal('RPC_PeakChampion_Proxy.async_guess', sInfo.publicPlayer.entityId)).toBeGreaterThan(0);
  // By now the match is fought and has a video, but the bet isn't paid: the stake is gone and the
  // coins stand at 0.
  at(21 * HOUR);
  const [{ odds, stauts, videoId }, left] = player.call('RPC_PeakChampion_Proxy.async_getGuessInfo');
  expect([left, videoId > 0]).toEqual([0, true]);
  const [one, other] = [fInfo, sInfo].map(({ publicPlayer }) => odds[publicPlayer.entityId.sign]!) as [number, number];
  // The bet was on the first side, so it wins only if the status is 1, and then at the first of
  // the two rates.
  const gain = stauts === 1 ? payoutOf(666, ratesOf(one, other, { leastRate: 1.5 })[0]) : 0;
  at(22 * HOUR);
  // Nothing was left after the stake, so the result and the coin message must name the same
  // number.
  expect(player.last(CMD_PEAK_CHAMPION_GUESS_RESULT)?.coin).toBe(gain);
  expect(player.last(CMD_PEAK_CHAMPION_COIN_CHANGE)?.coin).toBe(gain);
});

test('the ranking also tells players below its hundred where they stand', () => {
  const [{ ranks }] = player.call('RPC_PeakChampion_Proxy.async_getRankInfo', info().division);
  // If the player were missing from the list, the rank would be undefined and the check would fail
  // too.
  expect(ranks.find(({ miniPlayer }) => miniPlayer.name === 'Ann')?.rank).toBeGreaterThan(100);
});

test('two wins of three decide a match; all its fights stand among the player’s own', () => {
  const [{ force, status, round, videoId }] = player.call('RPC_PeakChampion_Proxy.async_getMyRace');
  expect(round).toBe(1);
  const [videos] = player.call('RPC_Video_Proxy.async_getPersonalCopyVideoList', 25);
  // The newest video comes first, and it must be the fight that decided the match.
  expect(videos[0]!.id).toBe(videoId);
  const sides = videos.map(({ victor }) => victor);
  // The winning side has exactly two victories, whether the match took two fights or three.
  expect(sides.filter((side) => side === status)).toHaveLength(2);
  expect(sides.length).toBeLessThan(4);
  expect([1, 2]).toContain(force);
});

test('between players of one team each that fight decides', () => {
  const rivals = ['Ben', 'Cora'].map((name, i) => {
    const one = place.grown(name, 50 + 20 * i);
    const heroIds = partyOf(one.session, CopyType.MainLine).map(({ roleId, place: cell }) => [roleId, cell] as const);
    // Only one team is set up. The other two are empty on both sides, so contest passes over them
    // and a single win gives the lead.
    one.call('RPC_Role_Proxy.async_setArrange', CopyType.PeakCup, 1, { 0: Object.fromEntries(heroIds) });
    return identityOf(one.session).sign;
  });
  const [weak, strong] = rivals as [string, string];
  const terms = { copyType: CopyType.PeakCup, teams: 3, round: 1, seed: () => 1 };
  const winnerOf = (...sides: [string, string]): string =>
    sides[place.world.act(() => contest(place.world, sides, terms)).winner - 1]!;
  // Trying both orders shows that strength decides, not the side on which somebody stands.
  expect([winnerOf(weak, strong), winnerOf(strong, weak)]).toEqual([strong, strong]);
});

test('after two weeks each division has a champion, also if nobody has looked', () => {
  const { world, conditions } = place;
  // The clock is set without letting the world live, so the stages are still waiting when works is
  // first called.
  conditions.clockAhead = start + 14 * DAY + HOUR - Date.now();
  // beforehand, and in small parts: others on the server must not wait for a thousand fights
  const works = (server: number): boolean => world.act(() => peakchampion.works!(world, server, false));
  const kept = (): number => world.act(() => world.shared(videos, 0).next);
  const parts: number[] = [];
  // Each turn does one part of the work and notes how many video ids it used, until works reports
  // that nothing is left.
  for (let before = kept(); works(1); before = kept()) parts.push(kept() - before);
  expect(parts.length).toBeGreaterThan(30);
  expect(Math.max(...parts)).toBeLessThan(50);
  // nobody there will ask for it soon
  expect(works(2)).toBe(false);
  // Six selection rounds and eight for a bracket of 256 make 14; counted from 1, a finished cup
  // stands at 15.
  expect(info().round).toBe(15);
  for (const division of [1, 2]) {
    const [{ roomInfos }] = player.call('RPC_PeakChampion_Proxy.async_getPromotionRoomInfo', division);
    // Round 7 is the first of the bracket: 16 rooms with 16 players each make 256.
    expect(roomInfos.map(({ roomInfo }) => roomInfo[7]!.participant.length)).toEqual(Array(16).fill(16));
    // each match has its replay
    expect(roomInfos.map(({ videoId }) => videoId.filter(Boolean).length)).toEqual(Array(16).fill(8 + 4 + 2));
    const [{ roomInfos: finals }] = player.call('RPC_PeakChampion_Proxy.async_getChampionRoomInfo', 2, division);
    const [last] = finals;
    expect([12, 13, 14, 15].map((each) => last!.roomInfo[each]!.participant.length)).toEqual([8, 4, 2, 1]);
    const [{ ranks }] = player.call('RPC_PeakChampion_Proxy.async_getEightRankInfo', division);
    expect(ranks[0]!.miniPlayer.name).toBe(last!.roomInfo[15]!.participant[0]!.name);
    const [video] = player.call('RPC_Video_Proxy.async_displayVideo', last!.videoId.at(-1)!, 25);
    // The final is the fourteenth round, and its video carries that number for side 1.
    expect(video.value[1]).toBe(14);
  }
});
