import type { Command } from '#net/records';
import type { Calls } from '#protocol/servercalls';
import type { Session } from './Session';
import type { World } from './World';

/** What a call answers with; nothing where it has no results. */
type Answer<N extends keyof Calls> = Calls[N]['results'] extends [] ? void : Calls[N]['results'];

export type Handlers = {
  [N in keyof Calls]?: (session: Session, ...args: Calls[N]['args']) => Answer<N>;
};

/** The current record of a push, for players who ask for their data. */
export type Current = readonly [command: Command<unknown>, record: (session: Session) => unknown];

/** A part of the game's rules: what it keeps about a player, what it answers, what it tells. */
export interface Family<State, Shared = unknown> {
  name: string;
  /** What a new player starts with. */
  start(session: Session): State;
  /** What it keeps about a whole server, at first. */
  share?(world: World, server: number): Shared;
  /** What happens by itself at a full hour of a server. */
  hour?(world: World, server: number, time: number): void;
  data?: readonly Current[];
  calls?: Handlers;
}

export const tell = <R>(command: Command<R>, record: (session: Session) => R | null): Current => [command, record];

/** Ends a call with an error code of the game. */
export class Refusal extends Error {
  constructor(
    readonly code: number,
    text = '',
  ) {
    super(text);
  }
}
