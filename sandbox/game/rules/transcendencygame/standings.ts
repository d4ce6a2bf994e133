/*
 * Builds the ranking of a server and the records that the page shows about a player's seasons.
 * Players who have points are mixed with 500 strangers whose points follow from their strength and
 * the day, and a rank is a place in that mixed list. The ranking is worked out anew at each call,
 * and nothing of it is stored here. The same detail record serves a running season, a past one and
 * the sum of several, so the caller passes the rank along.
 */
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import {
  CMD_UPDATE_GRADEMATCH_INFO,
  SGradeMatchDetailInfo,
  SGradeMatchPlayerInfo,
  SGradeMatchShow,
} from '#protocol/gradematch';
import { CopyType } from '#rules/copies/CopyType';
import { SOLD_ATTEMPTS } from '#rules/ranks/gradeMatch';
import { combatOf } from '../../people/heroes';
import { isNeighbour } from '../../people/neighbours';
import { find, type Person, personOf } from '../../people/people';
import { foreigner } from '../../people/strangers';
import type { Session } from '../../Session';
import type { World } from '../../World';
import {
  attemptsLeft,
  dayNumber,
  firstRewards,
  isOpen,
  matchTypeOf,
  newSeason,
  numberOf,
  OTHERS,
  type Season,
  type Shown,
  season,
  today,
} from './state';

/** Power for a point at the end of a season: whoever wins all free matches then is one of the six best. */
const POWER = 330;
/**
 * Points grow evenly with the days: a stranger of 33,000 combat has 100 × 7/21 = 33 points on day
 * 7 and 100 on day 21.
 */
const pointsOfStranger = (world: World, number: number): number =>
  Math.round((foreigner(world, number).card.combat / POWER) * (dayNumber(world.now) / 21));
export const showOf = (person: Person): Shown => ({
  sign: person.who.sign,
  combat: [0, 1].map((team) => person.team(CopyType.GradeMatch, team).reduce((sum, hero) => sum + combatOf(hero), 0)),
});
/**
 * Name and dress are looked up by the sign now, while the combat stays as it was when `showOf`
 * took it.
 */
export function showRecord(world: World, { sign, combat }: Shown): SGradeMatchShow {
  const { entityId, name, dressShows } = find(world, Identity.parse(sign)).card;
  return record(SGradeMatchShow, { entity: entityId, name, combat, dressShow: dressShows });
}
interface Place {
  person: Person;
  points: number;
}
export function ranking(world: World, server: number): Place[] {
  // Neighbours count as having no points, and whoever has none is left out of the list.
  const players = world.everyone(server).flatMap((each) => {
    const { points } = isNeighbour(each) ? { points: 0 } : season(each);
    return points ? [{ person: personOf(each), points }] : [];
  });
  const others = Array.from({ length: OTHERS }, (_, i) => ({
    person: foreigner(world, i + 1),
    points: pointsOfStranger(world, i + 1),
  }));
  // The sort is stable and players stand in front, so a player comes before a stranger with equal
  // points.
  return [...players, ...others].sort((a, b) => b.points - a.points);
}
/**
 * Places count from 1, and 0 means unranked. Testing the points first spares building the whole
 * list for a player who can't be in it.
 */
export const rankOf = (session: Session): number =>
  season(session).points
    ? ranking(session.world, session.player.server).findIndex(({ person }) => person.who.id === session.player.id) + 1
    : 0;

export function detailOf(session: Session, state: Season, rank = 0): SGradeMatchDetailInfo {
  // The hero with the highest count wins: { 101: 2, 205: 5 } gives 205. On a tie the lower id
  // stays in front, and without any entry the record gets 0.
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
export function sum(states: readonly Season[]): Season {
  // Grade, points, experience and buffer are taken from the last season given, so callers must put
  // the present one at the end. An empty list gives a new season.
  return states.reduce((all, each) => {
    // The counts go into a copy, because adding to `all.heroes` itself would change an object that
    // belongs to an earlier step.
    const heroes = { ...all.heroes };
    for (const [id, count] of Object.entries(each.heroes)) heroes[Number(id)] = (heroes[Number(id)] ?? 0) + count;
    // Only the first team's combat is compared, and a tie goes to the later season.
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
export function infoOf(session: Session): SGradeMatchPlayerInfo {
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
export const tellInfo = (session: Session): void => session.push(CMD_UPDATE_GRADEMATCH_INFO, infoOf(session));
