import { ErrorCodeConfig } from '#core/config/ErrorCodeConfig';
import { readGroups } from '#core/config/lists';
import type { ErrorCodeName } from '#core/tables/t_error_code';
import type { Command } from '#net/records';
import type { Calls } from '#protocol/servercalls';
import type { Deed } from '#rules/missions/Deed';
import type { Force } from './fights/fight';
import type { Hero } from './people/heroes';
import type { Session } from './Session';
import type { World } from './World';

/** What a call answers with; nothing where it has no results. */
type Answer<N extends keyof Calls> = Calls[N]['results'] extends [] ? void : Calls[N]['results'];

export type Handlers = {
  [N in keyof Calls]?: (session: Session, ...args: Calls[N]['args']) => Answer<N>;
};

/** The current record of a push, for players who ask for their data. */
export type Current = readonly [command: Command<unknown>, record: (session: Session) => unknown];

/** An attribute as the tables write it: group, code, value. From group 2 on the value is a share. */
export type Bonus = readonly [group: number, code: number, value: number];
export const readBonuses = (text?: string): Bonus[] => readGroups(text) as unknown as Bonus[];

/** A part of the game's rules: what it keeps about a player, what it answers, what it tells. */
export interface Family<Own, Shared = unknown> {
  name: string;
  /** What a new player starts with. */
  start(session: Session): Own;
  /** What it keeps about a whole server, at first. */
  share?(world: World, server: number): Shared;
  data?: readonly Current[];
  calls?: Handlers;
  /** A new day of the player: at midnight while a page is open, else at the first sign-in. */
  day?(session: Session): void;
  /** The player has come into the game. */
  came?(session: Session): void;
  /** The player's page has gone. */
  left?(session: Session): void;
  /** After each deed that touched a player who is in the game, before it is kept. */
  after?(session: Session): void;
  /** The player has done something that missions may ask for; see `Session.report`. */
  reported?(session: Session, deed: Deed, num: number, by: number): void;
  /** When it next has something to do on a server by itself, and what it then does. */
  next?(world: World, server: number): number;
  due?(world: World, server: number, time: number): void;
  /** Just before each half hour, when days and contests end: what is under way still counts for them. */
  closing?(world: World, server: number): void;
  /**
   * Does a part of what would take long at once; false when nothing is left. Somebody has asked and waits, or it is done
   * beforehand, if players will ask before long. Others have their turn between two parts.
   */
  works?(world: World, server: number, isAsked: boolean): boolean;
  /** What happens now and then while somebody is in the game. */
  now?(world: World, server: number): void;
  /** What it adds to all heroes alike. */
  common?(session: Session): readonly Bonus[];
  /** What it adds to a hero; the party are those who stand with it in a fight. */
  bonus?(session: Session, hero: Hero, party: readonly Hero[]): readonly Bonus[];
  /** Skills and buffs that it lends to a hero in fights. */
  skills?(session: Session, hero: Hero, party: readonly Hero[]): readonly number[];
  /** What it dresses a hero in; nothing for the hero's own clothes. */
  skin?(session: Session, hero: Hero): number;
  /** What goes into battle beside the heroes of a team, the first of number 0: a ship, robots. */
  arm?(session: Session, copyType: number, force: Force, team: number): void;
  /** Why a hero can't be given away now. Ask `world.heldBy`. */
  holds?(session: Session, hero: Hero): ErrorCodeName | undefined;
}

export const tell = <R>(command: Command<R>, record: (session: Session) => R | null): Current => [command, record];

/** Ends a call with an error code of the game. */
export class Refusal extends Error {
  readonly code: number;
  constructor(reason: ErrorCodeName | number, text = '') {
    super(text);
    this.code = typeof reason === 'number' ? reason : (ErrorCodeConfig.getErrorId(reason) ?? 1);
  }
}
