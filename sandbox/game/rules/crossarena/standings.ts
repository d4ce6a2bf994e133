/*
 * Ranks a server's players who have fought together with 500 generated strangers, and takes
 * places, rivals and toplist rows from that ranking. A player's score lies in his own state; a
 * stranger's is a starting score, derived from his combat order, plus a correction shared by the
 * server. Reading and changing a score both choose between the two by whether the id belongs to a
 * known player. The ranking isn't stored but rebuilt and sorted at each call, so a changed score
 * counts at the next one. Rivals are drawn from it and kept as signs, which are resolved again
 * when they are shown.
 */
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { SMiniPlayer } from '#protocol/cards';
import { SPlayerCrossArenaRank, SRivalInfo } from '#protocol/crossarena';
import { CopyType } from '#rules/copies/CopyType';
import { TEAMS } from '#rules/formation/usualTeams';
import { FIRST_SCORE } from '#rules/ranks/crossArena';
import { rowOfCard } from '#rules/ranks/rowOfCard';
import { Toplist } from '#rules/ranks/Toplist';
import { combatOf } from '../../people/heroes';
import { isNeighbour } from '../../people/neighbours';
import { find, type Person, personOf } from '../../people/people';
import { foreigner } from '../../people/strangers';
import { rankRows } from '../../ranks/toplists';
import type { Session } from '../../Session';
import type { World } from '../../World';
import { CHANCES, CHOICE, OTHERS, SCORE_SPAN, state } from './state';

interface Place {
  person: Person;
  score: number;
}
/**
 * Stranger numbers by falling combat, sorted by the first call and kept as long as the module is
 * loaded. Later changes of combat don't move anybody's starting score.
 */
let strongest: number[] | undefined;
function scoreOfStranger(world: World, server: number, number: number): number {
  strongest ??= Array.from({ length: OTHERS }, (_, i) => i + 1).sort(
    (a, b) => foreigner(world, b).card.combat - foreigner(world, a).card.combat,
  );
  // The strongest has share 1 and starts 300 points above FIRST_SCORE (0.6 * 500); the last has
  // 1/500 and starts 199 below it.
  const share = 1 - strongest.indexOf(number) / OTHERS;
  return Math.round(FIRST_SCORE + (share - 0.4) * SCORE_SPAN) + (world.shared(state, server).changes[number] ?? 0);
}
export function ranking(world: World, server: number): Place[] {
  const others = Array.from({ length: OTHERS }, (_, i) => ({
    person: foreigner(world, i + 1),
    score: scoreOfStranger(world, server, i + 1),
  }));
  const players = world.everyone(server).flatMap((each) => {
    if (isNeighbour(each)) return [];
    const { hasFought, score } = each.of(state);
    return hasFought ? [{ person: personOf(each), score }] : [];
  });
  // The sort is stable and players are put in first, so a player stands before a stranger with
  // equal points.
  return [...players, ...others].sort((a, b) => b.score - a.score);
}
/**
 * Somebody who isn't in the ranking gives index -1 and therefore place 0.
 */
export const rankAt = (session: Session, { who }: Person): number =>
  ranking(session.world, session.player.server).findIndex(({ person }) => person.who.id === who.id) + 1;
/** The player's place. The best one is remembered here: he also rises while others fight. */
export function ownRank(session: Session): number {
  const own = session.of(state);
  if (!own.hasFought) return 0;
  const rank = rankAt(session, personOf(session));
  // 0 means that there is no best place yet and must not win the minimum: a first rank of 40 is
  // stored as 40, and a later 55 leaves it so.
  own.best = Math.min(own.best || rank, rank);
  return rank;
}
export const scoreOf = (session: Session, { who }: Person): number =>
  session.world.players.get(who.id)
    ? session.world.session(who.id).of(state).score
    : scoreOfStranger(session.world, session.player.server, who.id);
export function addScore(session: Session, { who }: Person, change: number): void {
  if (session.world.players.get(who.id)) session.world.session(who.id).of(state).score += change;
  else {
    // Only the difference from the starting score is kept, so both parts must be added to get a
    // stranger's points.
    const { changes } = session.shared(state);
    changes[who.id] = (changes[who.id] ?? 0) + change;
  }
}

/**
 * A power is summed once for each Person object and then reused, even if that person's teams
 * change afterwards.
 */
const powers = new WeakMap<Person, number[]>();
function powerOf(person: Person): number[] {
  let known = powers.get(person);
  if (!known) {
    const teams = Array.from({ length: TEAMS }, (_, team) => person.team(CopyType.CrossArena, team));
    known = teams.map((team) => team.reduce((sum, hero) => sum + combatOf(hero), 0));
    powers.set(person, known);
  }
  return known;
}
/** The three rounds are compared by proportion of power. Two must be won, so the middle one counts. */
function strengthBeside(own: readonly number[], rival: Person): number {
  // An own team without power counts as 1, which avoids dividing by zero.
  const shares = powerOf(rival).map((power, team) => power / Math.max(1, own[team]!));
  // Shares of 0.5, 0.9 and 2 give 0.9. Index 1 is the middle only while there are exactly three
  // teams.
  return shares.toSorted((a, b) => a - b)[1]!;
}
export function drawRivals(session: Session): void {
  const self = personOf(session);
  const own = powerOf(self);
  const { score } = session.of(state);
  const able = ranking(session.world, session.player.server)
    .filter(({ person }) => person.who.id !== session.player.id)
    .map((place) => ({ ...place, strength: strengthBeside(own, place.person) }));
  const chosen: string[] = [];
  for (const chance of CHANCES) {
    // The order of the two sorts matters: strength first narrows the field to twelve, then points
    // order those twelve. The roll is bounded by six, so it picks from the half with the closer
    // points.
    const near = able
      .filter(({ person }) => !chosen.includes(person.who.sign))
      .toSorted((a, b) => Math.abs(a.strength - chance) - Math.abs(b.strength - chance))
      .slice(0, CHOICE)
      .toSorted((a, b) => Math.abs(a.score - score) - Math.abs(b.score - score));
    const rival = near[session.roll(Math.min(near.length, CHOICE / 2))];
    // Chosen signs are left out of the next search, so nobody is drawn twice.
    if (rival) chosen.push(rival.person.who.sign);
  }
  session.of(state).rivals = chosen;
}
export function rivalsOf(session: Session): SRivalInfo[] {
  const own = session.of(state);
  // Drawn rivals stay until the list is emptied; their cards and points are read anew each time.
  if (!own.rivals.length) drawRivals(session);
  return own.rivals.map((sign) => {
    const person = find(session.world, Identity.parse(sign));
    const { entityId, name, level, combat, dressShows } = person.card;
    const look = { icon: dressShows[1] ?? 0, headBox: dressShows[2] ?? 0 };
    return record(SRivalInfo, { entityId, name, level, combat, ...look, integral: scoreOf(session, person) });
  });
}
/**
 * A stranger's answer depends on his id alone and so never varies: 6 is divisible by three and
 * gives [2], 7 gives an empty list.
 */
export const hiddenOf = (world: World, { who }: Person): number[] =>
  world.players.get(who.id) ? world.session(who.id).of(state).hidden : who.id % 3 ? [] : [2];

/**
 * The index counts from 0. The invented likes fall by 7 a place: index 12 still has 6, and from
 * index 13 on they are held at 0.
 */
export function rankRecord(session: Session, { person, score }: Place, index: number): SPlayerCrossArenaRank {
  const { entityId, name, sex, level, vipLevel, combat, online, dressShows, guildName } = person.card;
  return record(SPlayerCrossArenaRank, {
    rank: index + 1,
    // generated people have likes, too
    upvote: Math.max(0, 90 - 7 * index) + (session.shared(state).likes[entityId.id] ?? 0),
    miniPlayer: record(SMiniPlayer, { entityId, name, sex, level, vipLevel, combat, online, dressShows }),
    integral: score,
    guildName,
  });
}
rankRows(Toplist.CrossArena, (world, server) =>
  ranking(world, server).map(({ person: { card }, score }) => ({
    ...rowOfCard(card),
    value: score,
    value2: card.combat,
  })),
);
