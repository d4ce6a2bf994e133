import { Identity } from '#net/Identity';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { type Family, Refusal } from '../../family';
import { isNeighbour } from '../../people/neighbours';
import { find, type Person } from '../../people/people';
import { identityOf } from '../../people/player';
import type { Session } from '../../Session';
import { dayOf } from '../../time/calendar';
import type { World } from '../../World';

/** Members of several servers; who they are is told by the signs of their identities. */
export interface Team {
  id: number;
  captain: string;
  /** By place in the order of battle. */
  members: Record<number, string>;
  founded: number;
  /** What was handed in on that day, and by whom. */
  day: number;
  missions: Record<number, string>;
  /** The last time that somebody took the gift: the rest of the day brings more. */
  cheered: number;
  invited: Record<string, { time: number; isOpen: boolean }>;
  applicants: string[];
  /** Who wants another captain. */
  accusers: string[];
  /** Since when the captain leads; nothing for whoever has founded the team. */
  appointed?: number;
  /** Since when a simulated captain has stayed away. */
  gone: number;
}
export interface Holders {
  first: string[];
  fast?: { who: string[]; seconds: number };
}
interface Shared {
  next: number;
  teams: Record<number, Team>;
  /** Players who were the first or the fastest on each floor. */
  holders: Record<string, Holders>;
  /** The last hour that was lived through. All servers share the teams. */
  lived: number;
}
/** Fights for one floor: one member after the other, until its guards are beaten. */
export interface Climb {
  diff: number;
  floor: number;
  members: string[];
  /** Whose turn it is. */
  turn: number;
  /** Life left of each guard. */
  wounds: number[];
}
interface Own {
  team: number;
  diff: number;
  layer: number;
  /** Start of the idle time, and up to when it is counted below. */
  since: number;
  counted: number;
  gathered: Record<number, number>;
  requests: { team: number; isRefused: boolean; time: number }[];
  climb?: Climb;
  /** How a climb ended that broke off with the server. */
  ended?: { diff: number; layer: number; failed: boolean };
}

export const state: Family<Own, Shared> = {
  name: 'crossteam',
  start: () => ({ team: 0, diff: 1, layer: 0, since: 0, counted: 0, gathered: {}, requests: [] }),
  share: () => ({ next: 1, teams: {}, holders: {}, lived: 0 }),
};
/** All servers share the teams. */
export const hallOf = (world: World): Shared => world.shared(state, 0);

export const signOf = (session: Session): string => identityOf(session).sign;
export const personAt = (world: World, sign: string): Person => find(world, Identity.parse(sign));
/** The player behind a sign; nobody for neighbours and strangers. */
export function playerAt(world: World, sign: string): Session | undefined {
  const { id } = Identity.parse(sign);
  const session = world.players.get(id) && world.session(id);
  return session && !isNeighbour(session) ? session : undefined;
}
/** The members in the order in which they fight. */
export const membersOf = ({ members }: Team): string[] => Object.values(members);
export const playersOf = (world: World, team: Team): Session[] =>
  membersOf(team).flatMap((sign) => playerAt(world, sign) ?? []);

/** Resets the day's task items. A server that is still living through an earlier day changes nothing. */
function dated(world: World, team: Team): Team {
  const day = dayOf(world.now);
  if (day > team.day) Object.assign(team, { day, missions: {} });
  return team;
}
export function teamOf(session: Session): Team | undefined {
  const team = hallOf(session.world).teams[session.of(state).team];
  return team && dated(session.world, team);
}
export function teamAt(world: World, id: number): Team {
  const team = hallOf(world).teams[id];
  if (!team) throw new Refusal('TeamNotExist');
  return dated(world, team);
}
export function needTeam(session: Session): Team {
  return teamAt(session.world, session.of(state).team);
}

export const openLevel = (): number => CopyConfig.getCfgByCopyType(CopyType.TeamExpedition)!.openLevel;
