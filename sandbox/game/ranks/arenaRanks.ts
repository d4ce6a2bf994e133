import { Identity } from '#net/Identity';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import type { Family } from '../family';
import { neighboursOf, zealOf } from '../people/neighbours';
import { identityOf } from '../people/player';
import { isStranger, shareOf } from '../people/strangers';
import type { Session } from '../Session';
import { DAY, weekOf } from '../time/calendar';
import type { World } from '../World';

interface Shared {
  /** Points of players, from their first fight on. */
  players: Record<number, number>;
  /** What fights have changed in the points of all others, by their sign. */
  moved: Record<string, number>;
}
export interface Contestant {
  who: Identity;
  score: number;
}
/**
 * So many generated people take part beside the forty neighbours, so that a place among the first 500 means something.
 */
export const STRANGERS = 600;
export const START = 1000;
export const openLevel = (): number => CopyConfig.getCfgByCopyType(CopyType.Arena)!.openLevel;
/** How far points lie apart when a season ends, and how much of that everybody takes into the next one. */
const SPREAD = 1000;
const KEPT = 0.5;
/** The share of people who have less than a newcomer. */
const BELOW = 0.2;
const [LEAST, USUAL, MOST] = [5, 20, 40];

/** The points of a server's arena. Other families may ask for places, too. */
const arenaRanks: Family<object, Shared> = {
  name: 'arenaRanks',
  start: () => ({}),
  share: () => ({ players: {}, moved: {} }),
};

/** Neighbours and strangers have the points that a player like them would have by now. */
function usualScore(who: Identity, now: number): number {
  const share = isStranger(who) ? shareOf(who.id) : zealOf(who.id) - 0.5;
  const progress = KEPT + ((1 - KEPT) * (now - weekOf(now))) / (7 * DAY);
  return Math.round(START + (share - BELOW) * SPREAD * progress);
}
export function scoreOf(world: World, who: Identity, now = world.now): number {
  const { players, moved } = world.shared(arenaRanks, who.server);
  return players[who.id] ?? usualScore(who, now) + (moved[who.sign] ?? 0);
}
function move(world: World, who: Identity, by: number): void {
  const { players, moved } = world.shared(arenaRanks, who.server);
  if (who.id in players) players[who.id]! += by;
  else moved[who.sign] = (moved[who.sign] ?? 0) + by;
}
/** The winner takes points from the loser: more of them when he had fewer. */
export function moveScores(world: World, winner: Identity, loser: Identity): { gained: number; lost: number } {
  const ahead = scoreOf(world, loser) - scoreOf(world, winner);
  const gained = Math.round(Math.min(MOST, Math.max(LEAST, USUAL + ahead / 20)));
  const lost = Math.round(gained / 2);
  move(world, winner, gained);
  move(world, loser, -lost);
  return { gained, lost };
}

/** Players are in the list from their first fight on. */
export function joinArena({ world, player }: Session, score = START): void {
  world.shared(arenaRanks, player.server).players[player.id] ??= score;
}
export const playersInArena = (world: World, server: number): Session[] =>
  Object.keys(world.shared(arenaRanks, server).players).map((id) => world.session(Number(id)));

/** All of a server, the best first. */
export function arenaList(world: World, server: number, now = world.now): Contestant[] {
  const least = openLevel();
  const known = neighboursOf(world, server).filter(({ player }) => player.level >= least);
  const all = [...playersInArena(world, server), ...known].map(identityOf);
  for (let number = 1; number <= STRANGERS; number++) all.push(new Identity(1, 1, server, number));
  return all.map((who) => ({ who, score: scoreOf(world, who, now) })).sort((a, b) => b.score - a.score);
}
/** Somebody's place, or 0 before the first fight. */
export function arenaPlace(world: World, { server, id }: Identity, now = world.now): number {
  return arenaList(world, server, now).findIndex(({ who }) => who.id === id) + 1;
}
export const arenaRank = (session: Session, now = session.world.now): number =>
  arenaPlace(session.world, identityOf(session), now);
/** A new season begins with the places of the old one, but closer together. */
export function halveScores(world: World, server: number): void {
  const { players, moved } = world.shared(arenaRanks, server);
  for (const [id, score] of Object.entries(players))
    players[Number(id)] = Math.round(START + Math.max(0, score - START) * KEPT);
  for (const [sign, by] of Object.entries(moved)) moved[sign] = Math.trunc(by * KEPT);
}
