/*
 * Plays whole seasons through the calls that the page makes, in one world whose clock the helpers
 * push forward. The tests share that world and its time, but each gets a new player on a new day.
 * Because time only moves forward, a test that needs the first half of a season asks for it with
 * `early`. `play` is the usual step: it finds a rival, enters, finishes and tells whether the
 * fight was won.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { CMD_COMPLETE_GRADEMATCH } from '#protocol/copyresult';
import { CMD_UPDATE_GRADEMATCH_INFO } from '#protocol/gradematch';
import { SRivalPlayerInfo } from '#protocol/pvp';
import { CopyType } from '#rules/copies/CopyType';
import { MoneyId } from '#rules/player/MoneyId';
import { KING_MATCH } from '#rules/ranks/gradeMatch';
import { type Caller, type TestWorld, testWorld } from '../../../testWorld';
import { partyOf } from '../../people/heroes';
import { identityOf } from '../../people/player';
import { DAY, HOUR, lastOf, weekOf } from '../../time/calendar';
import { ranking } from './standings';
import { LEGENDS, season, WON } from './state';
import { transcendencygame } from './transcendencygame';

const COPY = 2301;
const SEASON = 21 * DAY;
let place: TestWorld;
let anna: Caller;
const info = () => place.current(CMD_UPDATE_GRADEMATCH_INFO, anna.session);
/**
 * The world and the player must both catch up after the clock has moved; with 0 they do so without
 * a jump.
 */
const wait = (time: number): void => {
  place.conditions.clockAhead += time;
  place.world.live(1);
  place.world.wake(anna.session);
};
/** To one o'clock in the morning of a day of the season. */
const toDay = (day: number): void => {
  // Counts forward only, into the next season if need be: from day 18 to day 1 it is (1 - 18 + 21)
  // % 21 = 4 days. For the present day it is 0.
  const days = (day - info().fewDay + 21) % 21;
  wait(days * DAY);
};
/** Living through days takes long: stays in the running season, if its first half isn't over. */
const early = (): void => {
  if (info().fewDay > 9) toDay(1);
};
/**
 * Returns true for a victory. It may move the clock a day on when no attempts are left, so callers
 * can't count on staying in the same day.
 */
function play(): boolean {
  if (!info().challenge) wait(DAY);
  anna.call('RPC_GradeMatch_Proxy.async_challenge', COPY);
  // The rival sent along is blank on purpose, since the server fights the one it found in the call
  // before.
  anna.call('RPC_GradeMatch_Proxy.async_enterCopy', COPY, new SRivalPlayerInfo());
  anna.call('RPC_Copy_Proxy.async_finishCopy', COPY);
  const { failed, rewards } = anna.last(CMD_COMPLETE_GRADEMATCH)!;
  expect(rewards).toEqual({ [MoneyId.coin]: failed ? 8000 : 20_000 });
  return !failed;
}
const letters = (title: string) =>
  anna.call('RPC_Mail_Proxy.async_getMailList')[0].filter((letter) => letter.title === title).length;

beforeAll(async () => {
  place = await testWorld(lastOf(Date.now() + SEASON, SEASON, weekOf(0)) + HOUR);
});
afterAll(() => place.close());
beforeEach(() => {
  // Hours are counted at UTC+8. At 15:00 the clock goes 24 - 15 + 1 = 10 hours ahead, to 01:00 of
  // the next day, so the daily attempts start afresh.
  const hour = (place.world.now + 8 * HOUR) % DAY;
  place.conditions.clockAhead += DAY - hour + HOUR;
  anna = place.grown(`anna${place.world.players.everyone.length}`, 60);
  wait(0);
});

test('whoever loses meets weaker rivals, and whoever wins stronger ones', () => {
  const powerAfter = (won: number, lost: number): number => {
    place.world.act(() => {
      // Without this the rival found earlier would be returned again, whatever the record of
      // fights says.
      anna.session.of(transcendencygame).rival = undefined;
      const { fights, wins } = season(anna.session);
      [fights[0], wins[0]] = [won + lost, won];
    });
    return anna.call('RPC_GradeMatch_Proxy.async_challenge', COPY)[0].publicPlayer.combat;
  };
  const before = powerAfter(0, 0);
  expect(powerAfter(0, 8)).toBeLessThan(before * 0.8);
  expect(powerAfter(8, 0)).toBeGreaterThan(before * 1.25);
});

test('victories fill the grades; into a new tier leads a fight of its own, which brings no experience', () => {
  early();
  while (!play());
  const first = info().playerInfo;
  expect([first.grade, first.experience, first.regularMatch_win]).toEqual([3, 120, 1]);
  // The loop ends when the fight for the next tier is open, with the experience standing at 180.
  while (!anna.call('RPC_GradeMatch_Proxy.async_getPlayerGradeUpMatchInfo')[0].isGradeUpMatch) play();
  const { grade, experience } = info().playerInfo;
  expect([grade, experience]).toEqual([3, 180]);
  const { buffer_experience: shield } = info().playerInfo;
  const [one] = partyOf(anna.session, CopyType.MainLine);
  const send = (team: Record<number, number>) =>
    anna.call('RPC_Role_Proxy.async_setArrange', CopyType.GradeMatch, 1, { 0: team });
  // A team of a single hero is sent so that the next fight is lost.
  send({ [one!.roleId]: one!.place });
  expect([shield > 0, play()]).toEqual([true, false]);
  // A defeat takes 15 experience, 180 - 15 = 165, and the buffer gives back what it holds before
  // it is empty.
  expect(info().playerInfo).toMatchObject({ grade: 3, experience: 165 + shield, buffer_experience: 0 });
  send({});
  while (info().playerInfo.grade === 3) play();
  // Still 180 as before the series, which shows that its fights added nothing.
  expect(info().playerInfo).toMatchObject({ grade: 4, experience: 180 });
});

test('who was found stays the rival, and each fight takes one of the attempts', () => {
  early();
  const found = () => anna.call('RPC_GradeMatch_Proxy.async_challenge', COPY)[0].publicPlayer.entityId.sign;
  const rival = found();
  // Looking for a rival twice costs nothing: all 3 attempts are still there.
  expect([found(), info().challenge]).toEqual([rival, 3]);
  for (let i = 0; i < 3; i++) play();
  expect([info().challenge, anna.refusal('RPC_GradeMatch_Proxy.async_challenge', COPY)]).toEqual([0, 1008]);
  anna.call('RPC_GradeMatch_Proxy.async_buyChallenge', 1);
  expect([info().challenge, info().challengeBuy]).toEqual([1, 9]);
});

test('kings fight in rounds; halves of a season are paid, and what was not claimed comes by letter', () => {
  early();
  // some grades bring gifts that this test leaves alone
  while (info().playerInfo.grade < 6 && info().fewDay < 17) play();
  // The grade is set by hand, as climbing to the kings by fights would take too long.
  place.world.act(() => {
    const kept = anna.session.player.families.periods as Record<string, { state: { grade: number } }>;
    kept.transcendencygame!.state.grade = 18;
  });
  toDay(18);
  expect([info().matchType, letters('段位奖励')]).toEqual([2, 1]);
  anna.call('RPC_GradeMatch_Proxy.async_challenge', COPY);
  let rounds = 0;
  do {
    // a second press changes nothing
    for (let press = 0; press < 2; press++) anna.call('RPC_GradeMatch_Proxy.async_readyNextRound');
    anna.call('RPC_Copy_Proxy.async_finishCopy', COPY);
    rounds++;
  } while (!anna.last(CMD_COMPLETE_GRADEMATCH)!.settle);
  // A match of several rounds takes one attempt, from 3 to 2, and counts as one fight.
  expect([rounds >= 2, info().challenge, info().playerInfo.kingMatch_number]).toEqual([true, 2, 1]);
  // the last round of this one was left: its end is told once
  anna.call('RPC_GradeMatch_Proxy.async_challenge', COPY);
  anna.call('RPC_GradeMatch_Proxy.async_readyNextRound');
  // At one round each the match isn't decided yet, so leaving has to fight out the rest.
  place.world.act(() => Object.assign(anna.session.of(transcendencygame).match!, { won: 1, lost: 1 }));
  anna.leave();
  anna.come();
  expect(anna.finish(COPY, CMD_COMPLETE_GRADEMATCH).settle).toBe(true);
  const { season } = info();
  // a match that is still being watched when the season ends counts for it
  toDay(21);
  // From 01:00 to 22:30 on the last day, half an hour before the season is reckoned.
  wait(21.5 * HOUR);
  // whoever wins all free matches of a season would be one of the six best
  const [regular, kings] = [17 * 3 * WON.points, 4 * 3 * WON.points * KING_MATCH];
  expect(ranking(place.world, 1)[LEGENDS - 1]!.points).toBeLessThan(regular + kings);
  anna.call('RPC_GradeMatch_Proxy.async_challenge', COPY);
  anna.call('RPC_GradeMatch_Proxy.async_readyNextRound');
  // The clock passes the end of the season while the match is open, so the reckoning must conclude
  // it before the player presses again.
  toDay(1);
  anna.call('RPC_GradeMatch_Proxy.async_readyNextRound');
  expect(anna.last(CMD_COMPLETE_GRADEMATCH)!.settle).toBe(true);
  expect([info().season, info().playerInfo.grade, letters('段位奖励'), letters('没领完的奖励')]).toEqual([
    season + 1,
    1,
    2,
    1,
  ]);
  const [legends] = anna.call('RPC_GradeMatch_Proxy.async_getLegendRankInfo', season);
  expect(Object.keys(legends)).toHaveLength(6);
  const [past] = anna.call('RPC_GradeMatch_Proxy.async_getPlayerGradeMatchInfo', identityOf(anna.session), season);
  // Three kings' matches: the one played through, the one left and the one that the season's end
  // concluded.
  expect([past.kingMatch_number, past.rank > 0]).toEqual([3, true]);
  // a whole season of fights: busy machines take their time
}, 240_000);
