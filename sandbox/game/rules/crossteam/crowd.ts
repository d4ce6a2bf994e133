import { Identity } from '#net/Identity';
import { isNeighbour } from '../../people/neighbours';
import { dayOfLevel, paceAt } from '../../people/pace';
import { identityOf } from '../../people/player';
import { foreigner } from '../../people/strangers';
import type { World } from '../../World';
import { hallOf, membersOf, openLevel, personAt, playersOf, type Team } from './state';

/** So many people of other servers climb. Company is sought among more, since only few are as far as a player. */
const [CLIMBERS, SEEKERS] = [60, 300];
/** Simulated people join nobody who is more levels behind them: they would win each floor for him. */
const AHEAD = 5;
/** Those who hide who they are aren't offered as members. */
const KNOWN = 1;
/** One in so many people is refused by everybody. */
const PICKY = 5;
/** The first floor is as hard as checkpoint 116, each further one by 4 checkpoints more. */
const [FIRST, STEP] = [116, 4];
const HIGHEST = 35;

/** Neighbours and people of other servers who have come far enough. */
export function othersOf(world: World, foreigners = CLIMBERS): string[] {
  const neighbours = world.players.everyone
    .map(({ id }) => world.session(id))
    .filter((each) => isNeighbour(each) && !each.player.gone && each.player.level >= openLevel());
  const known = Array.from({ length: foreigners }, (_, i) => foreigner(world, i + 1)).filter(
    ({ who, level }) => who.type === KNOWN && level >= openLevel(),
  );
  // some of each server come first
  const [own, foreign] = [neighbours.map((each) => identityOf(each).sign), known.map(({ who }) => who.sign)];
  return Array.from({ length: Math.max(own.length, foreign.length) }, (_, i) => [own[i], foreign[i]])
    .flat()
    .filter((sign) => sign !== undefined);
}
export const playersOfAll = (world: World): string[] =>
  world.players.everyone
    .map(({ id }) => world.session(id))
    .filter((each) => !isNeighbour(each) && each.player.level >= openLevel())
    .map((each) => identityOf(each).sign);

export const isFree = (world: World, who: string): boolean =>
  Object.values(hallOf(world).teams).every((team) => !membersOf(team).includes(who));
const isNear = (world: World, who: string, level: number): boolean => personAt(world, who).level <= level + AHEAD;
/** Neighbours and people of other servers who would climb with a player of that level, and have no team. */
export const seekersOf = (world: World, level: number): string[] =>
  othersOf(world, SEEKERS).filter((who) => isNear(world, who, level) && isFree(world, who));
/** Players take everybody along. */
export const isOpenTo = (world: World, team: Team, level: number): boolean =>
  playersOf(world, team).length > 0 || membersOf(team).every((who) => isNear(world, who, level));
/** Whether a generated person or neighbour would join another one. */
export const wants = (who: string, other: string): boolean =>
  (Identity.parse(who).id + Identity.parse(other).id) % PICKY !== 0;

/** How high a simulated player has climbed. */
export function heightOf(world: World, who: string): number {
  const { checkpoint } = paceAt(dayOfLevel(personAt(world, who).level));
  return Math.min(HIGHEST, Math.max(0, Math.floor((checkpoint - FIRST) / STEP)));
}
