import type { Command, Message } from '#net/records';
import type { Deed } from '#rules/missions/Deed';
import type { Conditions } from '../conditions';
import type { Player, Players } from '../players';
import type { Family } from './family';
import type { World } from './World';

const NOTHING: Message = { __id: () => 0, __read: () => {}, __write: () => 0 };

/** One player as the rules see them: the caller, a friend, or a simulated player. */
export class Session {
  /** The way to the player's page while it is open. */
  send?: (command: number, record: Message) => void;

  constructor(
    readonly player: Player,
    readonly world: World,
  ) {}
  get players(): Players {
    return this.world.players;
  }
  get conditions(): Conditions {
    return this.world.conditions;
  }
  get isOnline(): boolean {
    return !!this.send;
  }
  /** The player's record, to be changed: it is kept with what else the deed changes. */
  touch(): Player {
    this.world.touch(this.player);
    return this.player;
  }

  /** The server's time in milliseconds. */
  get now(): number {
    return this.world.now;
  }
  /** What a family keeps about the player. */
  of<State>(family: Family<State>): State {
    const { families } = this.player;
    this.world.touch(this.player, family.name);
    families[family.name] ??= family.start(this);
    return families[family.name] as State;
  }
  /** What a family keeps about all players of the server. */
  shared<Shared>(family: Family<unknown, Shared>): Shared {
    return this.world.shared(family, this.player.server);
  }
  push<R>(command: Command<R>, record: R | null): void {
    if (record && this.send) this.world.later(() => this.send?.(command, record as unknown as Message));
  }
  /** Tells that something has happened: a push without a record. */
  signal(command: Command<null>): void {
    this.push(command as Command<Message>, NOTHING);
  }

  /** Reports something that the player has done; missions count it. */
  report(deed: Deed, num = 0, by = 1): void {
    for (const family of this.world.families) family.reported?.(this, deed, num, by);
  }

  random(): number {
    return this.world.random();
  }
  roll(limit: number): number {
    return this.world.roll(limit);
  }
}
