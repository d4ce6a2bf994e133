import { CopyType } from '#rules/copies/CopyType';
import { BEGINS, BOXES_END, ENDS } from '#rules/guild/guildWar';
import type { Family } from '../../family';
import { occasions, spread } from '../../fights/videos';
import { guildOf } from '../../people/guilds';
import { type Person, personOf } from '../../people/people';
import { foreigner } from '../../people/strangers';
import type { Session } from '../../Session';
import { DAY, HOUR, weekOf } from '../../time/calendar';
import type { World } from '../../World';

/** A stronghold, and what its defender has won elsewhere. */
export interface Node {
  /** A player, or the number of a foreigner. */
  who: number;
  combat: number;
  /** Stars that others have taken from it. */
  lost: number;
  defended: number;
  ruins: number;
  stars: number;
  score: number;
}
export interface Side {
  nodes: Node[];
  buff: number;
}
interface Log {
  isOwn: boolean;
  by: number;
  at: number;
  failed: boolean;
  star: number;
  score: number;
  time: number;
  buff: number;
  total: number;
}
export interface War {
  own: Side;
  rival: Side;
  /** The foes' guild: its number, name, server and place there. */
  foe: { id: number; name: string; server: number; rank: number };
  log: Log[];
  boxes: Record<number, { by: number; itemId: number }>;
}
export interface Shared {
  /** When the war began to which the pairings belong. */
  start: number;
  wars: Record<number, War>;
  isPaid: boolean;
}

export const state: Family<object, Shared> = {
  name: 'guildwar',
  start: () => ({}),
  share: () => ({ start: 0, wars: {}, isPaid: false }),
};

const FRIDAY = 4 * DAY;
const LASTS = (ENDS - BEGINS) * HOUR;
const REWARDS = (24 + BOXES_END - BEGINS) * HOUR;

export const startOf = (now: number): number => {
  const start = weekOf(now) + FRIDAY + BEGINS * HOUR;
  return start <= now ? start : start - 7 * DAY;
};
export const isFighting = (now: number): boolean => now < startOf(now) + LASTS;
export const isOver = (now: number): boolean => now >= startOf(now) + REWARDS;
occasions.set(CopyType.GuildWar, (now, count) => spread(startOf(now), Math.min(now, startOf(now) + LASTS), count));
export const warOf = (session: Session): War | undefined => {
  const { start, wars } = session.shared(state);
  const guild = guildOf(session);
  return guild && start === startOf(session.now) ? wars[guild.id] : undefined;
};
export const starsOf = ({ nodes }: Side): number => nodes.reduce((sum, { lost }) => sum + lost, 0);
export const node = (who: number, combat: number): Node => ({
  who,
  combat,
  lost: 0,
  defended: 0,
  ruins: 0,
  stars: 0,
  score: 0,
});
export const personIn = (world: World, { who }: Node, isOwn: boolean): Person =>
  isOwn ? personOf(world.session(who)) : foreigner(world, who);

const pointsOf = ({ nodes }: Side): number => nodes.reduce((sum, { score }) => sum + score, 0);
/** More stars win, then more points. */
export const hasWon = ({ own, rival }: War): boolean =>
  starsOf(rival) === starsOf(own) ? pointsOf(own) >= pointsOf(rival) : starsOf(rival) > starsOf(own);

interface Ranked {
  fighter: Node;
  isOwn: boolean;
}
/** The fighters of some pairings who have won anything, the best first. */
export const rankingOf = (wars: readonly War[]): Ranked[] =>
  wars
    .flatMap(({ own, rival }) => [
      ...own.nodes.map((fighter) => ({ fighter, isOwn: true })),
      ...rival.nodes.map((fighter) => ({ fighter, isOwn: false })),
    ])
    .filter(({ fighter }) => fighter.score > 0)
    .sort((a, b) => b.fighter.stars - a.fighter.stars || b.fighter.score - a.fighter.score);
/** Fighters of all pairings of a server. */
export const rankingOn = (world: World, server: number): Ranked[] =>
  rankingOf(Object.values(world.shared(state, server).wars));
