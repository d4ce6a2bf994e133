import { Identity } from '#net/Identity';
import { isNeighbour } from '../../people/neighbours';
import { dayOfLevel, paceAt } from '../../people/pace';
import { identityOf } from '../../people/player';
import { foreigner } from '../../people/strangers';
import type { World } from '../../World';
import { hallOf, membersOf, openLevel, personAt } from './state';

/** So many people of other servers look for a team. */
const FOREIGNERS = 60;
/** Those who hide who they are aren't offered as members. */
const KNOWN = 1;
/** One in so many people is refused by everybody. */
const PICKY = 5;
/** The first floor is as hard as checkpoint 116, each further one by 4 checkpoints more. */
const [FIRST, STEP] = [116, 4];
const HIGHEST = 35;

/** Neighbours and people of other servers who have come far enough. */
export function othersOf(world: World): string[] {
  const neighbours = world.players.everyone
    .map(({ id }) => world.session(id))
    .filter((each) => isNeighbour(each) && !each.player.gone && each.player.level >= openLevel());
  const foreigners = Array.from({ length: FOREIGNERS }, (_, i) => foreigner(world, i + 1).card);
  const known = foreigners.filter(({ entityId, level }) => entityId.type === KNOWN && level >= openLevel());
  // some of each server come first
  const [own, foreign] = [neighbours.map((each) => identityOf(each).sign), known.map(({ entityId }) => entityId.sign)];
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
/** Whether a generated person or neighbour would join another one. */
export const wants = (who: string, other: string): boolean =>
  (Identity.parse(who).id + Identity.parse(other).id) % PICKY !== 0;

/** How high a simulated player has climbed. */
export function heightOf(world: World, who: string): number {
  const { checkpoint } = paceAt(dayOfLevel(personAt(world, who).level));
  return Math.min(HIGHEST, Math.max(0, Math.floor((checkpoint - FIRST) / STEP)));
}
