import type { Command, Message } from '#net/records';
import type { Conditions } from '../conditions';
import type { Player, Players } from '../players';
import type { Family } from './family';

/** One player who is in the game, as the rules see them. */
export class Session {
  constructor(
    readonly player: Player,
    readonly players: Players,
    readonly conditions: Conditions,
    private readonly send: (command: number, record: Message) => void,
  ) {}

  /** The server's time in milliseconds. */
  get now(): number {
    return Date.now() + this.conditions.clockAhead;
  }
  /** What a family keeps about the player. */
  of<State>(family: Family<State>): State {
    const { families } = this.player;
    families[family.name] ??= family.start(this);
    return families[family.name] as State;
  }
  push<R>(command: Command<R>, record: R | null): void {
    if (record) this.send(command, record as unknown as Message);
  }

  /** Tells whoever counts what the player does, such as missions. */
  report(type: number, num: number, by = 1): void {
    for (const listener of Session.listeners) listener(this, type, num, by);
  }
  static readonly listeners: ((session: Session, type: number, num: number, by: number) => void)[] = [];

  /** Repeatable draws: the same seed gives the same game. */
  random(): number {
    this.conditions.seed = (this.conditions.seed * 16807) % 2147483647;
    return this.conditions.seed / 2147483647;
  }
  /** A whole number from 0 up to, but not including, the limit. */
  roll(limit: number): number {
    return Math.floor(this.random() * limit);
  }
}
