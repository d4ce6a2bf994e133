/*
 * Runs a ranked match in seasons of three weeks: fights move a player's grade, experience and
 * points, and grades are paid halfway and near the end. A challenge draws a rival and keeps it in
 * Own; the fight that follows uses up an attempt, and the settle handler counts the result, pays
 * coins and pushes fresh info. A kings' match takes the same path over several rounds, held in
 * own.match until it is decided. What a season or a day resets lives in the two periods, what
 * outlasts them in Own, and the legends are shared by a server.
 */
import { constTable } from '#core/tables/t_const';
import { copyTable } from '#core/tables/t_copy';
import { dressShowTable } from '#core/tables/t_dress_show';
import { type GradematchGradeRow, gradematchGradeTable } from '#core/tables/t_gradematch_grade';
import { type GradematchKingproveRow, gradematchKingproveTable } from '#core/tables/t_gradematch_kingprove';
import { rechargeRewardTable } from '#core/tables/t_recharge_reward';
import { rechargeXuebaTable } from '#core/tables/t_recharge_xueba';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { CMD_COMPLETE_GRADEMATCH, SCompleteGradeMatch } from '#protocol/copyresult';
import {
  CMD_UPDATE_GRADEMATCH_INFO,
  SGradeMatchDetailInfo,
  SGradeMatchPlayerInfo,
  SGradeMatchShow,
  SPlayerGradeUpMatchInfo,
} from '#protocol/gradematch';
import { CopyType } from '#rules/copies/CopyType';
import { isGradeMatchReckoned } from '#rules/hours';
import { readRewards } from '#rules/items/rewardText';
import { MoneyId } from '#rules/player/MoneyId';
import {
  attemptPrice,
  declarations,
  GRADE_MATCH,
  KING_GRADE,
  KING_MATCH,
  KING_PROOF,
  LONG_SERIES,
  SOLD_ATTEMPTS,
} from '#rules/ranks/gradeMatch';
import { PayType } from '#rules/recharge/PayType';
import { type Family, Refusal, tell } from '../family';
import { foeOf } from '../fights/battle';
import { enter, type Fought, settle, showAgain } from '../fights/copies';
import {
  countRound,
  fightOut,
  hasWon,
  isDecided,
  keepSeries,
  newSeries,
  nextRound,
  roundOf,
  type Series,
} from '../fights/series';
import { keepMatch } from '../fights/videos';
import { give, pay } from '../goods/bag';
import { earn, send } from '../goods/letters';
import { sell } from '../goods/purchases';
import { combatOf } from '../people/heroes';
import { isNeighbour } from '../people/neighbours';
import { find, type Person, personOf, rivalOf } from '../people/people';
import { vipOf } from '../people/player';
import { foreigner, isStranger } from '../people/strangers';
import type { Session } from '../Session';
import { DAY, dayOf, HOUR, lastOf, momentOf, weekOf } from '../time/calendar';
import { period } from '../time/periods';
import type { World } from '../World';

/**
 * The number is also the factor on points in count: a regular victory brings 25 * 1 points, so
 * changing it changes the scoring.
 */
const REGULAR = 1;

/**
 * Only points are multiplied by the match type. Each victory outside a tier series adds 5 to the
 * buffer, up to the grade's maximum, so three of them cover one defeat's loss of 15 experience.
 */
const WON = { experience: 120, buffer: 5, points: 25 };
const LOST = { experience: 15, points: 10 };
/**
 * Strangers are numbered from 1 to this. They fill the ranking, and rivals are drawn from them
 * alone, so a server with a single player still has both.
 */
const OTHERS = 500;
const LEGENDS = 6;
/** The rival is drawn from so many who are the nearest in strength. */
const CHOICE = 8;
const PRIZE = { won: 20_000, lost: 8_000 };

const constants = (name: string) => constTable.get(name)!;
const LENGTH = 21 * DAY;
/**
 * No server goes into this, so all servers change season at the same moment, whenever they were
 * opened.
 */
const seasonOf = (now: number): number => lastOf(now, LENGTH, weekOf(0));
/**
 * Days count from 1 to 21: 50 hours into a season give floor(2.08) + 1 = 3.
 */
const dayNumber = (now: number): number => Math.floor((now - seasonOf(now)) / DAY) + 1;
/**
 * If value were 21 and value2 6, day 15 would be the first to pass, as 21 - 15 = 6. The half
 * computed below then starts 21 - 6 - 1 = 14 days in, which is the start of that same day 15. Both
 * must change together.
 */
const isKingTime = (now: number): boolean =>
  constants('GradeMatch3').value - dayNumber(now) <= constants('GradeMatch3').value2;
/** Which half of a season it is: the regular match, then the kings' match. */
const halfOf = (now: number): number =>
  seasonOf(now) + (constants('GradeMatch3').value - constants('GradeMatch3').value2 - 1) * DAY;
/**
 * An hour before the season is over, so that payGrades and crown still read this season's state
 * and not a fresh one.
 */
const endOf = (now: number): number => seasonOf(now) + LENGTH - HOUR;
const isOpen = (now: number): boolean => !isGradeMatchReckoned(momentOf(now));
/** Seasons of a server count from its opening. */
const numberOf = (world: World, server: number, now = world.now): number =>
  Math.round((seasonOf(now) - seasonOf(world.server(server).opened)) / LENGTH) + 1;

/**
 * A snapshot: the combat of both teams stays as it was when taken, while name and looks are found
 * anew by the sign whenever it is shown.
 */
interface Shown {
  sign: string;
  combat: number[];
}
interface Season {
  grade: number;
  experience: number;
  buffer: number;
  points: number;
  bestGrade: number;
  bestPoints: number;
  /** Fights and victories of the regular match and of the kings. */
  fights: [number, number];
  wins: [number, number];
  /**
   * The highest damage dealt in a single fight, not a total.
   */
  hurt: number;
  /**
   * The running streak drops to 0 with a defeat; bestStreak keeps the longest one.
   */
  streak: number;
  bestStreak: number;
  /** How often each hero was the best. */
  heroes: Record<number, number>;
  strongest?: Shown;
  /** Victories and defeats of the fights for the next tier. */
  series?: [number, number];
  /**
   * Ids of the grades whose first reward has been taken. An id missing here can still be claimed,
   * or is sent by letter when the season is over.
   */
  firstClaimed: number[];
  /**
   * By row id: absent means nothing claimed, 1 the basic reward, 2 the advanced one as well.
   */
  proof: Record<number, number>;
  hasPass: boolean;
}
/**
 * Builds new arrays and objects on each call, because count and noteFight change them in place;
 * one shared constant would mix the players' results.
 */
const newSeason = (): Season => ({
  grade: 1,
  experience: 0,
  buffer: 0,
  points: 0,
  bestGrade: 1,
  bestPoints: 0,
  fights: [0, 0],
  wins: [0, 0],
  hurt: 0,
  streak: 0,
  bestStreak: 0,
  heroes: {},
  firstClaimed: [],
  proof: {},
  hasPass: false,
});
interface Own {
  declaration: { before: number; win: number; failure: number };
  /** Sign of whoever was found and not fought yet. */
  rival?: string;
  /**
   * The kings' match in progress. It stays here between rounds, and while it is set the settle
   * handler takes each finished fight for one of its rounds.
   */
  match?: Series;
  /** A match that ended while the page had no connection. */
  untold?: { won: boolean; rival: string; experience: number; points: number };
  /**
   * Finished seasons by their number on this server, as numberOf counts them.
   */
  past: Record<number, Season>;
}
interface Shared {
  /** The six best of past seasons. */
  legends: Record<number, Shown[]>;
}

/**
 * Undefined beyond the last grade, which is how climb notices the top.
 */
const rowOf = (grade: number): GradematchGradeRow | undefined => gradematchGradeTable.get(grade);
const winsOf = ({ wins }: Season): number => wins[0] + wins[1];
/**
 * With nothing claimed, a player gets the basic reward, and the advanced one too if the pass is
 * owned. With 1 claimed, a pass bought later still opens the advanced one. With 2 claimed, the
 * list is empty.
 */
const proofRewards = ({ basic, advanced }: GradematchKingproveRow, claimed: number, hasPass: boolean): string[] => [
  ...(claimed ? [] : [basic]),
  ...(hasPass && claimed < 2 ? [advanced] : []),
];
/**
 * Goes by the best grade reached and leaves out rows without a first reward, so a caller may take
 * each row it finds here as claimable.
 */
const firstRewards = ({ bestGrade, firstClaimed }: Season): GradematchGradeRow[] =>
  gradematchGradeTable
    .all()
    .filter(({ id, firstReward }) => firstReward && id <= bestGrade && !firstClaimed.includes(id));

/**
 * The state belongs to the season that start names. Once that moment changes, the player begins
 * with newSeason, and over receives the old state.
 */
const season = period<Season>({
  name: 'transcendencygame',
  start: ({ now }) => seasonOf(now),
  first: newSeason,
  over(session, old) {
    session.of(transcendencygame).past[numberOf(session.world, session.player.server) - 1] = old;
    // Collects what was earned and never claimed. The check for more than 0 victories matters for
    // rows that ask for none: whoever has not won gets nothing from them.
    const proofs = gradematchKingproveTable
      .all()
      .filter(({ wins }) => winsOf(old) > 0 && wins <= winsOf(old))
      .flatMap((row) => proofRewards(row, old.proof[row.id] ?? 0, old.hasPass));
    const left = [...firstRewards(old).map(({ firstReward }) => firstReward), ...proofs];
    if (left.length) send(session, 'KingProveLeft', left.join('&'));
  },
});
/**
 * Attempts used and bought count for one day only; unused bought ones are lost with the day.
 */
const today = period({
  name: 'transcendencygame.day',
  start: ({ now }) => dayOf(now),
  first: () => ({ used: 0, bought: 0 }),
});
const attemptsLeft = (session: Session): number =>
  copyTable.get(GRADE_MATCH)!.freeEntries + today(session).bought - today(session).used;
/**
 * Both conditions are needed: in the kings' half, players below KING_GRADE go on with regular
 * matches.
 */
const matchTypeOf = (session: Session): number =>
  isKingTime(session.now) && season(session).grade >= KING_GRADE ? KING_MATCH : REGULAR;

// ---- who is how good

const pointsOfStranger = (world: World, number: number): number =>
  Math.round((foreigner(world, number).card.combat / 300) * (dayNumber(world.now) / 21));
/**
 * Adds up the heroes of teams 0 and 1 separately, since the kings' match is fought with both. A
 * regular fight's rival is measured in the same way.
 */
const showOf = (person: Person): Shown => ({
  sign: person.card.entityId.sign,
  combat: [0, 1].map((team) => person.team(CopyType.GradeMatch, team).reduce((sum, hero) => sum + combatOf(hero), 0)),
});
function showRecord(world: World, { sign, combat }: Shown): SGradeMatchShow {
  const { entityId, name, dressShows } = find(world, Identity.parse(sign)).card;
  return record(SGradeMatchShow, { entity: entityId, name, combat, dressShow: dressShows });
}
interface Place {
  person: Person;
  points: number;
}
function ranking(world: World, server: number): Place[] {
  // Neighbours are given 0 points and so drop out, as does everyone who has not scored yet; their
  // season state is not touched.
  const players = world.everyone(server).flatMap((each) => {
    const { points } = isNeighbour(each) ? { points: 0 } : season(each);
    return points ? [{ person: personOf(each), points }] : [];
  });
  // A stranger's points grow with the season: a combat of 30,000 makes 30,000 / 300 = 100 points
  // on day 21, but only 33 on day 7. Players thus meet a ranking that rises from day to day.
  const others = Array.from({ length: OTHERS }, (_, i) => ({
    person: foreigner(world, i + 1),
    points: pointsOfStranger(world, i + 1),
  }));
  // The sort is stable and players come first in the list, so a player stands above a stranger
  // with equal points.
  return [...players, ...others].sort((a, b) => b.points - a.points);
}
/**
 * 0 means unranked and is the answer for a player without points, who does not appear in the
 * ranking. Otherwise the whole ranking is built and sorted for this one place.
 */
const rankOf = (session: Session): number =>
  season(session).points
    ? ranking(session.world, session.player.server).findIndex(
        ({ person }) => person.card.entityId.id === session.player.id,
      ) + 1
    : 0;

function detailOf(session: Session, state: Season, rank = 0): SGradeMatchDetailInfo {
  // The hero who was the best most often. The keys of heroes arrive as text, hence Number below;
  // before the first fight there is no entry and the id is 0.
  const [best] = Object.entries(state.heroes).sort(([, a], [, b]) => b - a);
  return record(SGradeMatchDetailInfo, {
    grade: state.grade,
    integral: state.points,
    experience: state.experience,
    buffer_experience: state.buffer,
    highest_grade: state.bestGrade,
    highest_integral: state.bestPoints,
    highest_hurt: state.hurt,
    MVP_hero: Number(best?.[0] ?? 0),
    continuous_win: state.bestStreak,
    strongest_opponent: state.strongest ? showRecord(session.world, state.strongest) : new SGradeMatchShow(),
    regularMatch_number: state.fights[0],
    regularMatch_win: state.wins[0],
    kingMatch_number: state.fights[1],
    kingMatch_win: state.wins[1],
    rank,
  });
}
/** All seasons together. */
function sum(states: readonly Season[]): Season {
  // Counts are added and records take the maximum, but grade, experience, points and buffer come
  // from the last state through the spread. Callers must therefore put the present season at the
  // end.
  return states.reduce((all, each) => {
    const heroes = { ...all.heroes };
    for (const [id, count] of Object.entries(each.heroes)) heroes[Number(id)] = (heroes[Number(id)] ?? 0) + count;
    const power = ({ strongest }: Season): number => strongest?.combat[0] ?? 0;
    return {
      ...each,
      bestGrade: Math.max(all.bestGrade, each.bestGrade),
      bestPoints: Math.max(all.bestPoints, each.bestPoints),
      fights: [all.fights[0] + each.fights[0], all.fights[1] + each.fights[1]],
      wins: [all.wins[0] + each.wins[0], all.wins[1] + each.wins[1]],
      hurt: Math.max(all.hurt, each.hurt),
      bestStreak: Math.max(all.bestStreak, each.bestStreak),
      heroes,
      strongest: power(all) > power(each) ? all.strongest : each.strongest,
    };
  }, newSeason());
}
function infoOf(session: Session): SGradeMatchPlayerInfo {
  const state = season(session);
  return record(SGradeMatchPlayerInfo, {
    isOpen: isOpen(session.now),
    challenge: Math.max(0, attemptsLeft(session)),
    challengeBuy: SOLD_ATTEMPTS - today(session).bought,
    kingProof: { ...state.proof },
    isBuyKingProof: state.hasPass,
    firstReward: firstRewards(state).map(({ id }) => id),
    season: numberOf(session.world, session.player.server),
    matchType: matchTypeOf(session),
    fewDay: dayNumber(session.now),
    playerInfo: detailOf(session, state, rankOf(session)),
  });
}
/**
 * Call it after the state has changed: it sends a full picture, rank and attempts included, and
 * not a difference.
 */
const tellInfo = (session: Session): void => session.push(CMD_UPDATE_GRADEMATCH_INFO, infoOf(session));

// ---- a fight and what it changes

const rangeOf = ({ expRangeList }: GradematchGradeRow): { first: number; last: number } => expRangeList[0]!;
/** A full bar brings the next grade. A new tier needs a series of fights first. */
function climb(state: Season): void {
  // Experience is never reset between grades. With bars ending at 100 and 300, 80 + 120 = 200
  // passes the first, raises the grade and stops below the second. One gain may pass several
  // grades.
  for (;;) {
    const row = rowOf(state.grade)!;
    const next = rowOf(state.grade + 1);
    const { last: high } = rangeOf(row);
    if (state.experience < high) break;
    // At the top grade experience simply goes on growing.
    if (!next) break;
    // The bar stays exactly full and the grade waits. From now on count hands each result to
    // countSeries until the series is decided.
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
  // Where two are needed, 1:1 leaves the series open and the third fight decides. Where one is
  // needed, the first fight does.
  const needed = rowOf(state.grade)!.tier >= LONG_SERIES ? 2 : 1;
  if (series[0] >= needed) {
    state.grade++;
    state.bestGrade = Math.max(state.bestGrade, state.grade);
  } else if (series[1] < needed) return;
  else state.experience -= LOST.experience;
  state.series = undefined;
}
function count(session: Session, type: number, won: boolean, rival: Person): { experience: number; points: number } {
  const state = season(session);
  const kind = type === KING_MATCH ? 1 : 0;
  state.fights[kind]++;
  state.streak = won ? state.streak + 1 : 0;
  state.bestStreak = Math.max(state.bestStreak, state.streak);
  if (won) state.wins[kind]++;
  // Only the first team's combat decides who was the strongest, even after a kings' match.
  const shown = showOf(rival);
  if (shown.combat[0]! > (state.strongest?.combat[0] ?? 0)) state.strongest = shown;

  // The result is reported as the difference to these values and so shows what really changed: a
  // defeat at 4 points reports -4, not -10.
  const before = { experience: state.experience, points: state.points };
  state.points = Math.max(0, state.points + (won ? WON.points : -LOST.points) * type);
  state.bestPoints = Math.max(state.bestPoints, state.points);
  // While a series is open, a fight brings neither experience nor buffer; only the series counts.
  // Points and victories above are counted in any case.
  if (state.series) countSeries(state, won);
  else if (won) {
    state.experience += WON.experience;
    state.buffer = Math.min(rowOf(state.grade)!.bufferMax, state.buffer + WON.buffer);
    climb(state);
  } else {
    // The buffer pays first. With 5 in it, a defeat spares 5 and costs 10 experience. The result
    // is kept at or above the start of the grade's range, so a defeat cannot cost a grade.
    const spared = Math.min(state.buffer, LOST.experience);
    state.buffer -= spared;
    state.experience = Math.max(rangeOf(rowOf(state.grade)!).first, state.experience - LOST.experience + spared);
  }
  return { experience: state.experience - before.experience, points: state.points - before.points };
}
/**
 * Runs for each fight, so every round of a kings' match can raise the damage record and adds one
 * to its best hero, while count runs once for the whole match.
 */
function noteFight(session: Session, { dealt, statistics }: Fought): void {
  const state = season(session);
  state.hurt = Math.max(state.hurt, dealt);
  const [best] = (statistics[1]?.statistics ?? []).toSorted((a, b) => b.hurtStatistics - a.hurtStatistics);
  if (best) state.heroes[best.heroId] = (state.heroes[best.heroId] ?? 0) + 1;
}
function prize(session: Session, won: boolean): Record<number, number> {
  const rewards = { [MoneyId.coin]: won ? PRIZE.won : PRIZE.lost };
  earn(session, 'BagFull', [{ id: MoneyId.coin, count: rewards[MoneyId.coin]! }], true);
  return rewards;
}

const rivalOfMatch = (session: Session, sign: string): Person => find(session.world, Identity.parse(sign));
function findRival(session: Session): Person {
  const own = session.of(transcendencygame);
  // A rival once drawn stays until the fight has been counted, so asking again cannot bring an
  // easier one.
  if (!own.rival) {
    const { combat } = personOf(session).card;
    const all = Array.from({ length: OTHERS }, (_, i) => foreigner(session.world, i + 1));
    // Sorted by distance in combat, in either direction, so the candidates may be stronger or
    // weaker than the player.
    const near = all
      .toSorted((a, b) => Math.abs(a.card.combat - combat) - Math.abs(b.card.combat - combat))
      .slice(0, CHOICE);
    own.rival = near[session.roll(near.length)]!.card.entityId.sign;
  }
  return rivalOfMatch(session, own.rival);
}
/**
 * Both checks come before the count, so a refused request costs nothing. It must run before a
 * fight is entered or a series created.
 */
function useAttempt(session: Session): void {
  if (!isOpen(session.now)) throw new Refusal('CopyClosed');
  if (attemptsLeft(session) <= 0) throw new Refusal('TimesUsedUp');
  today(session).used++;
}

settle(CopyType.GradeMatch, CMD_COMPLETE_GRADEMATCH, (session, fought) => {
  noteFight(session, fought);
  const own = session.of(transcendencygame);
  const { match } = own;
  if (match) {
    countRound(match, fought.won, fought.videoId);
    // An undecided match only reports its round; attempts, points and coins are left alone until
    // the end.
    if (!isDecided(match))
      return record(SCompleteGradeMatch, { matchType: KING_MATCH, round: roundOf(match), settle: false });
    return concludeMatch(session, match);
  }
  // The goal is the sign that async_enterCopy passed along, so the fight is credited to the rival
  // it was entered against.
  const rival = rivalOfMatch(session, fought.goal as string);
  own.rival = undefined;
  const { experience, points } = count(session, REGULAR, fought.won, rival);
  // Has to follow count, because the rank stored with the video should include the points just won
  // or lost.
  keepMatch(session, CopyType.GradeMatch, [fought.videoId], { won: fought.won, value: { 1: rankOf(session) } });
  tellInfo(session);
  return record(SCompleteGradeMatch, {
    ...{ matchType: REGULAR, settle: true, experience, integral: points },
    rivalCombat: rival.card.combat,
    rewards: prize(session, fought.won),
  });
});
function concludeMatch(session: Session, match: Series): SCompleteGradeMatch {
  const own = session.of(transcendencygame);
  const won = hasWon(match);
  const { experience, points } = count(session, KING_MATCH, won, rivalOfMatch(session, match.rival));
  prize(session, won);
  keepSeries(session, match, rankOf(session), 0);
  own.match = own.rival = undefined;
  // Set before tellOutcome, which reads nothing else. For a player without a connection it stays
  // here, and nextOfKings delivers it later.
  own.untold = { won, rival: match.rival, experience, points };
  tellInfo(session);
  return tellOutcome(session);
}
/**
 * Needs own.untold to be set. The coins were already paid in concludeMatch; the rewards here only
 * report them.
 */
function tellOutcome(session: Session): SCompleteGradeMatch {
  const own = session.of(transcendencygame);
  const { won, rival, experience, points } = own.untold!;
  if (session.isOnline) own.untold = undefined;
  return record(SCompleteGradeMatch, {
    ...{ copyCode: GRADE_MATCH, failed: !won, matchType: KING_MATCH, settle: true, experience, integral: points },
    rivalCombat: rivalOfMatch(session, rival).card.combat,
    rewards: { [MoneyId.coin]: won ? PRIZE.won : PRIZE.lost },
  });
}
/** The kings' match is fought by two teams each. After a draw the first ones fight again. */
function nextOfKings(session: Session): void {
  const own = session.of(transcendencygame);
  // An outcome still waiting answers the request by itself; a new match takes another request.
  if (own.untold) {
    session.push(CMD_COMPLETE_GRADEMATCH, tellOutcome(session));
    return;
  }
  // a second request shows the round that is running
  if (own.match && showAgain(session, GRADE_MATCH)) return;
  if (!own.match) {
    // A new match needs a rival from async_challenge and the kings' type. A match already begun
    // skips this, so it can be finished after the kings' half has ended.
    if (!own.rival || matchTypeOf(session) !== KING_MATCH) throw new Refusal('BadParameter');
    // One attempt pays for the whole match, not for each round.
    useAttempt(session);
    own.match = newSeries(rivalOfMatch(session, own.rival), GRADE_MATCH, [0, 1, 0]);
    tellInfo(session);
  }
  const rival = rivalOfMatch(session, own.match.rival);
  if (!nextRound(session, rival, own.match)) session.push(CMD_COMPLETE_GRADEMATCH, concludeMatch(session, own.match));
}

// ---- halves and seasons

function payGrades(world: World, server: number): void {
  // Runs at the half and at the end. Fights are not reset in between, so whoever fought only in
  // the first half is paid both times. Neighbours get an empty season with 0 fights and are passed
  // over.
  for (const session of world.everyone(server)) {
    const { grade, fights } = isNeighbour(session) ? newSeason() : season(session);
    if (fights[0] + fights[1]) send(session, 'GradeReward', rowOf(grade)!.reward, rowOf(grade)!.name);
  }
}
function crown(world: World, server: number): void {
  const best = ranking(world, server).slice(0, LEGENDS);
  // Fixes the six as they stand now; from here on legendsOf shows this list and no longer a live
  // ranking.
  world.shared(transcendencygame, server).legends[numberOf(world, server)] = best.map(({ person }) => showOf(person));
  const titles = readRewards(constants('GradeMatch2').map);
  for (const [i, { person }] of best.entries()) {
    // Strangers keep their place among the legends but have no session to send a letter to.
    if (isStranger(person.card.entityId)) continue;
    const title = dressShowTable.get(titles[i]?.count ?? 0)?.itemId;
    send(world.session(person.card.entityId.id), 'GradeLegend', title ? `${title}#1` : '', i + 1);
  }
}
function legendsOf(session: Session, number: number): Record<number, SGradeMatchShow> {
  const { world, player } = session;
  const current = numberOf(world, player.server);
  const { legends } = session.shared(transcendencygame);
  // A finished season without a stored list gives an empty one; the current season is ranked live
  // until it is crowned.
  const shown =
    legends[number] ??
    (number >= current
      ? ranking(world, player.server)
          .slice(0, LEGENDS)
          .map(({ person }) => showOf(person))
      : []);
  return Object.fromEntries(shown.map((each, i) => [i + 1, showRecord(world, each)]));
}

const proofRow = () => rechargeXuebaTable.get(KING_PROOF)!;
// The first function refuses a second pass and finds the row of the sale; the second hands over
// the goods. The pass is part of the season's state, so it can be bought again in the next one.
sell(
  PayType.KingProof,
  (session) => {
    if (season(session).hasPass) throw new Refusal('TimesUsedUp');
    return rechargeRewardTable.get(proofRow().rechargeId);
  },
  (session) => {
    season(session).hasPass = true;
    earn(session, 'BagFull', proofRow().rewards);
    tellInfo(session);
  },
);

/** Seasons of three weeks: players climb grades in fights with equals, and the best fight for a title at the end. */
export const transcendencygame: Family<Own, Shared> = {
  name: 'transcendencygame',
  start: () => ({ declaration: { before: 1, win: 1, failure: 1 }, past: {} }),
  share: () => ({ legends: {} }),
  data: [tell(CMD_UPDATE_GRADEMATCH_INFO, infoOf)],
  day: tellInfo,
  // A kings' match cannot stay half fought: the remaining rounds are fought out at once and the
  // result counted like any other. Without a match in progress nothing happens.
  left(session) {
    const { match } = session.of(transcendencygame);
    if (!match) return;
    fightOut(session, rivalOfMatch(session, match.rival), match);
    concludeMatch(session, match);
  },
  // The moments stand in ascending order, so the first one ahead is the next. In the last hour
  // both of this season's have passed, and the half of the following season is found.
  next: ({ now }) => [halfOf(now), endOf(now), halfOf(now) + LENGTH].find((time) => time > now)!,
  due(world, server, time) {
    payGrades(world, server);
    // True only at the end of a season; at the half, grades are paid but nobody is crowned.
    if (time === endOf(time)) crown(world, server);
    for (const session of world.everyone(server)) if (session.isOnline) tellInfo(session);
  },
  calls: {
    'RPC_GradeMatch_Proxy.async_challenge': (session) => {
      // The same checks as in useAttempt, but without using one up: looking at a rival is free.
      if (!isOpen(session.now)) throw new Refusal('CopyClosed');
      if (attemptsLeft(session) <= 0) throw new Refusal('TimesUsedUp');
      const rival = findRival(session);
      return [rivalOf(rival, CopyType.GradeMatch, season(session).grade)];
    },
    'RPC_GradeMatch_Proxy.async_enterCopy': (session) => {
      // the page sends a rival along, but only the one that the server found counts
      const { rival } = session.of(transcendencygame);
      if (!rival) throw new Refusal('BadParameter');
      // Must come before useAttempt, or a repeated request for a running fight would cost a second
      // attempt.
      if (showAgain(session, GRADE_MATCH)) return;
      useAttempt(session);
      enter(session, GRADE_MATCH, {
        foe: foeOf(rivalOfMatch(session, rival), CopyType.GradeMatch),
        goal: rival,
        isFree: true,
        byLife: true,
      });
      tellInfo(session);
    },
    'RPC_GradeMatch_Proxy.async_readyNextRound': nextOfKings,
    'RPC_GradeMatch_Proxy.async_buyChallenge': (session) => {
      const day = today(session);
      // The price depends on how many were bought today, so it has to be read before the count
      // goes up.
      const { vip, price } = attemptPrice(day.bought);
      if (day.bought >= SOLD_ATTEMPTS || vipOf(session) < vip) throw new Refusal('TimesUsedUp');
      pay(session, [{ id: MoneyId.diamond, count: price }]);
      day.bought++;
      tellInfo(session);
    },
    'RPC_GradeMatch_Proxy.async_getFirstReward': (session, grade) => {
      const state = season(session);
      // One search covers every refusal: a grade not reached, one without a reward and one already
      // claimed are all missing from the list.
      const row = firstRewards(state).find(({ id }) => id === grade);
      if (!row) throw new Refusal('BadParameter');
      give(session, row.firstReward);
      state.firstClaimed.push(grade);
      tellInfo(session);
    },
    'RPC_GradeMatch_Proxy.async_getkingProofReward': (session, id) => {
      const state = season(session);
      const row = gradematchKingproveTable.get(id);
      const rewards = row && row.wins <= winsOf(state) ? proofRewards(row, state.proof[id] ?? 0, state.hasPass) : [];
      if (!rewards.length) throw new Refusal('BadParameter');
      give(session, rewards.join('&'));
      // Without the pass only 1 is noted, which leaves the advanced reward open for a later
      // purchase.
      state.proof[id] = state.hasPass ? 2 : 1;
      tellInfo(session);
    },
    'RPC_GradeMatch_Proxy.async_setDeclaration': (session, before, win, failure) => {
      if (![before, win, failure].every((id) => declarations().includes(id))) throw new Refusal('BadParameter');
      session.of(transcendencygame).declaration = { before, win, failure };
    },
    'RPC_GradeMatch_Proxy.async_getPlayerDeclaration': ({ world }, who) => {
      // The lookup in players comes first, so a session is asked for only when the id belongs to a
      // known player. Others get a fixed declaration.
      const player = world.players.get(who.id) && world.session(who.id);
      return [JSON.stringify(player ? player.of(transcendencygame).declaration : { before: 5, win: 2, failure: 9 })];
    },
    'RPC_GradeMatch_Proxy.async_getPlayerGradeUpMatchInfo': (session) => {
      const { series } = season(session);
      const [won = 0, lost = 0] = series ?? [];
      return [record(SPlayerGradeUpMatchInfo, { isGradeUpMatch: !!series, gradeUpMatchInfo: { 1: won, 2: lost } })];
    },
    'RPC_GradeMatch_Proxy.async_getPlayerGradeMatchInfo': ({ world }, who, number) => {
      if (!world.players.get(who.id)) throw new Refusal('PlayerNotExist');
      const session = world.session(who.id);
      const { past } = session.of(transcendencygame);
      const present = season(session);
      const current = numberOf(world, session.player.server);
      // Without a number all seasons are added up, the present one last, as sum requires. A past
      // season comes with rank 0, and one never played as an empty season.
      if (!number) return [detailOf(session, sum([...Object.values(past), present]), rankOf(session))];
      if (number === current) return [detailOf(session, present, rankOf(session))];
      return [detailOf(session, past[number] ?? newSeason())];
    },
    'RPC_GradeMatch_Proxy.async_getPlayerTotalInfo': (session) => {
      const { past } = session.of(transcendencygame);
      return [detailOf(session, sum([...Object.values(past), season(session)]), rankOf(session))];
    },
    'RPC_GradeMatch_Proxy.async_getPlayerRank': ({ world }, who) => [
      world.players.get(who.id) ? rankOf(world.session(who.id)) : 0,
    ],
    'RPC_GradeMatch_Proxy.async_getLegendRankInfo': (session, number) => [legendsOf(session, number)],
  },
};
