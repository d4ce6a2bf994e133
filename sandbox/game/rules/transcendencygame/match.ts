/*
 * Plays the fights of the ranked match and turns their results into grade, experience, points and
 * coins. findRival stores a rival in the player's state, useAttempt pays for the fight, and the
 * settle handler counts it: a regular fight at once, a kings' match only when its rounds have
 * decided it. concludeMatch leaves the outcome in own.untold and tellOutcome takes it out again,
 * so the two run in this order, possibly with a break between them when the player is away.
 */
import type { GradematchGradeRow } from '#core/tables/t_gradematch_grade';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { CMD_COMPLETE_GRADEMATCH, SCompleteGradeMatch } from '#protocol/copyresult';
import { CopyType } from '#rules/copies/CopyType';
import { MoneyId } from '#rules/player/MoneyId';
import { GRADE_MATCH, KING_MATCH, LONG_SERIES } from '#rules/ranks/gradeMatch';
import { Refusal } from '../../family';
import { type Fought, recalls, settle, showAgain } from '../../fights/copies';
import {
  countRound,
  hasWon,
  isDecided,
  keepSeries,
  newSeries,
  nextRound,
  roundOf,
  type Series,
} from '../../fights/series';
import { keepMatch } from '../../fights/videos';
import { earn } from '../../goods/letters';
import { find, type Person, personOf } from '../../people/people';
import { foreigner } from '../../people/strangers';
import type { Session } from '../../Session';
import { rankOf, showOf, tellInfo } from './standings';
import {
  attemptsLeft,
  CHOICE,
  isOpen,
  LOST,
  matchTypeOf,
  OTHERS,
  PRIZE,
  REGULAR,
  rowOf,
  type Season,
  season,
  state,
  today,
  WON,
  winsOf,
} from './state';

const rangeOf = ({ expRangeList }: GradematchGradeRow): { first: number; last: number } => expRangeList[0]!;
/** A full bar brings the next grade. A new tier needs a series of fights first. */
function climb(state: Season): void {
  // The parameter named state is a Season and hides the imported state, which is the key for
  // session.of in the functions further down.
  for (;;) {
    const row = rowOf(state.grade)!;
    const next = rowOf(state.grade + 1);
    const { last: high } = rangeOf(row);
    if (state.experience < high) break;
    if (!next) break;
    // Stops at the border of a tier even if experience would reach beyond it: the surplus is cut
    // off and a series begins at 0:0.
    if (next.tier > row.tier) {
      state.experience = high;
      state.series = [0, 0];
      break;
    }
    state.grade++;
  }
  state.bestGrade = Math.max(state.bestGrade, state.grade);
}
/** Counts a fight of a series: one victory is enough, or two where three are fought. */
function countSeries(state: Season, won: boolean): void {
  const series = state.series!;
  series[won ? 0 : 1]++;
  // The tier is that of the grade being left, not of the one fought for.
  const needed = rowOf(state.grade)!.tier >= LONG_SERIES ? 2 : 1;
  if (series[0] >= needed) {
    state.grade++;
    state.bestGrade = Math.max(state.bestGrade, state.grade);
  } else if (series[1] < needed) return;
  else lose(state);
  // The series must be cleared before climb, which may open a new one. With a buffer of 15 or
  // more, a lost series costs no experience, the bar is still full and climb starts again at 0:0.
  // With a buffer of 5 the bar drops by 10 and has to be filled first.
  state.series = undefined;
  // whom the shield has spared tries again
  climb(state);
}
/** The shield that victories have built up goes first. */
function lose(state: Season): void {
  // A buffer of 20 takes the whole loss of 15 and keeps 5. The floor below is the start of the
  // grade's range, so the grade itself is not lost.
  const spared = Math.min(state.buffer, LOST.experience);
  state.buffer -= spared;
  state.experience = Math.max(rangeOf(rowOf(state.grade)!).first, state.experience - LOST.experience + spared);
}
function count(session: Session, type: number, won: boolean, rival: Person): { experience: number; points: number } {
  const state = season(session);
  const kind = type === KING_MATCH ? 1 : 0;
  state.fights[kind]++;
  state.streak = won ? state.streak + 1 : 0;
  state.bestStreak = Math.max(state.bestStreak, state.streak);
  if (won) state.wins[kind]++;
  const shown = showOf(rival);
  if (shown.combat[0]! > (state.strongest?.combat[0] ?? 0)) state.strongest = shown;

  const before = { experience: state.experience, points: state.points };
  // The type works as a factor for victory and defeat alike, and points stop at 0.
  state.points = Math.max(0, state.points + (won ? WON.points : -LOST.points) * type);
  state.bestPoints = Math.max(state.bestPoints, state.points);
  // Decides where the result goes: to an open series, or to experience. A victory within a series
  // fills neither bar nor buffer.
  if (state.series) countSeries(state, won);
  else if (won) {
    state.experience += WON.experience;
    state.buffer = Math.min(rowOf(state.grade)!.bufferMax, state.buffer + WON.buffer);
    climb(state);
  } else lose(state);
  return { experience: state.experience - before.experience, points: state.points - before.points };
}
function noteFight(session: Session, { dealt, statistics }: Fought): void {
  const state = season(session);
  state.hurt = Math.max(state.hurt, dealt);
  // Sorts a copy, so the statistics of the fight keep their order. Without statistics no hero is
  // credited.
  const [best] = (statistics[1]?.statistics ?? []).toSorted((a, b) => b.hurtStatistics - a.hurtStatistics);
  if (best) state.heroes[best.heroId] = (state.heroes[best.heroId] ?? 0) + 1;
}
function prize(session: Session, won: boolean): Record<number, number> {
  const rewards = { [MoneyId.coin]: won ? PRIZE.won : PRIZE.lost };
  earn(session, 'BagFull', [{ id: MoneyId.coin, count: rewards[MoneyId.coin]! }], true);
  return rewards;
}

export const rivalOfMatch = (session: Session, sign: string): Person => find(session.world, Identity.parse(sign));
/**
 * The power of the next rival. Line-ups of the same power win between a tenth and all of their matches against each
 * other, so whoever loses meets weaker ones, and whoever wins stronger ones.
 */
function wantedPower(session: Session): number {
  const { fights } = season(session);
  // The added 1 and 2 make a newcomer count as winning half: 0.5 + 0.7 * 0.5 = 0.85 of the own
  // combat. Nine victories in ten give 10 / 12 and a factor of about 1.08. The factor always stays
  // between 0.5 and 1.2.
  const won = (winsOf(season(session)) + 1) / (fights[0] + fights[1] + 2);
  return personOf(session).card.combat * (0.5 + 0.7 * won);
}
export function findRival(session: Session): Person {
  const own = session.of(state);
  // The wanted power is worked out only for a new draw; later results do not change a rival
  // already found.
  if (!own.rival) {
    const combat = wantedPower(session);
    const all = Array.from({ length: OTHERS }, (_, i) => foreigner(session.world, i + 1));
    const near = all
      .toSorted((a, b) => Math.abs(a.card.combat - combat) - Math.abs(b.card.combat - combat))
      .slice(0, CHOICE);
    own.rival = near[session.roll(near.length)]!.who.sign;
  }
  return rivalOfMatch(session, own.rival);
}
export function useAttempt(session: Session): void {
  if (!isOpen(session.now)) throw new Refusal('CopyClosed');
  if (attemptsLeft(session) <= 0) throw new Refusal('TimesUsedUp');
  today(session).used++;
}

settle(CopyType.GradeMatch, CMD_COMPLETE_GRADEMATCH, (session, fought) => {
  noteFight(session, fought);
  const own = session.of(state);
  const { match } = own;
  if (match) {
    countRound(match, fought.won, fought.videoId);
    // whoever has left hears the outcome of the match instead
    if (!isDecided(match) || !session.isOnline)
      return record(SCompleteGradeMatch, { matchType: KING_MATCH, round: roundOf(match), settle: false });
    concludeMatch(session, match);
    return tellOutcome(session);
  }
  const rival = rivalOfMatch(session, fought.goal as string);
  // Frees the place for the next draw; otherwise findRival would return the same rival again.
  own.rival = undefined;
  const { experience, points } = count(session, REGULAR, fought.won, rival);
  keepMatch(session, CopyType.GradeMatch, [fought.videoId], { won: fought.won, value: { 1: rankOf(session) } });
  tellInfo(session);
  return record(SCompleteGradeMatch, {
    matchType: REGULAR,
    settle: true,
    experience,
    integral: points,
    rivalCombat: rival.card.combat,
    rewards: prize(session, fought.won),
  });
});
/**
 * Counts and pays, but tells no outcome, so it also serves for players who are away. The rank is
 * taken after count and includes the new points.
 */
export function concludeMatch(session: Session, match: Series): void {
  const own = session.of(state);
  const won = hasWon(match);
  const { experience, points } = count(session, KING_MATCH, won, rivalOfMatch(session, match.rival));
  prize(session, won);
  keepSeries(session, match, rankOf(session), 0);
  own.match = own.rival = undefined;
  own.untold = { won, rival: match.rival, experience, points };
  tellInfo(session);
}
function tellOutcome(session: Session): SCompleteGradeMatch {
  const own = session.of(state);
  const { won, rival, experience, points } = own.untold!;
  // Cleared as it is told, so that each outcome is reported once. Calling this without one waiting
  // would fail.
  own.untold = undefined;
  return record(SCompleteGradeMatch, {
    copyCode: GRADE_MATCH,
    failed: !won,
    matchType: KING_MATCH,
    settle: true,
    experience,
    integral: points,
    rivalCombat: rivalOfMatch(session, rival).card.combat,
    rewards: { [MoneyId.coin]: won ? PRIZE.won : PRIZE.lost },
  });
}
// Gives a waiting outcome if there is one, and undefined otherwise, which keeps tellOutcome from
// being called without its data.
recalls.set(CopyType.GradeMatch, (session) => (session.of(state).untold ? tellOutcome(session) : undefined));
/** The kings' match is fought by two teams each. After a draw the first ones fight again. */
export function nextOfKings(session: Session): void {
  const own = session.of(state);
  if (own.untold) {
    session.push(CMD_COMPLETE_GRADEMATCH, tellOutcome(session));
    return;
  }
  // a second request shows the round that is running
  if (own.match && showAgain(session, GRADE_MATCH)) return;
  // Only the first round passes here. Later rounds find the match in place and cost no further
  // attempt.
  if (!own.match) {
    if (!own.rival || matchTypeOf(session) !== KING_MATCH) throw new Refusal('BadParameter');
    useAttempt(session);
    own.match = newSeries(rivalOfMatch(session, own.rival), GRADE_MATCH, [0, 1, 0]);
    tellInfo(session);
  }
  const rival = rivalOfMatch(session, own.match.rival);
  // If no further round begins, the match is concluded here, outside the settle handler, and its
  // outcome has to be pushed.
  if (nextRound(session, rival, own.match)) return;
  concludeMatch(session, own.match);
  session.push(CMD_COMPLETE_GRADEMATCH, tellOutcome(session));
}
