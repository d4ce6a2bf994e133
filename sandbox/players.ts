/** Every player in a file of its own that survives a restart and a crash at any moment. */
import { Store } from './Store';

export interface Player {
  id: number;
  /** The publisher's account and the server on which the role lives. */
  account: string;
  server: number;
  name: string;
  sex: number;
  career: number;
  level: number;
  /** Milliseconds since 1970. */
  created: number;
  levelled: number;
  seen: number;
  /** Since when a neighbour has stopped playing. */
  gone?: number;
  /** Seconds played on the day of `seen`. */
  onlineToday: number;
  /** Seconds played ever. */
  onlineTotal?: number;
  /** The page has reported a real name that isn't an adult's. */
  isMinor?: boolean;
  combat: number;
  /** The last day that began for the player. */
  day?: number;
  /** What each family of the game keeps about the player, by the family's name. */
  families: Record<string, unknown>;
}

const FIRST_ID = 100001;

export class Players {
  private readonly all = new Map<number, Player>();

  readonly store: Store;

  /** Kept in a folder, or for as long as the process lives. */
  constructor(folder?: string) {
    this.store = new Store(folder);
    for (const name of this.store.names) if (/^\d+$/.test(name)) this.all.set(Number(name), this.store.read(name)!);
    this.fill(Math.max(0, ...this.all.keys(), ...this.store.damaged.map(Number).filter(Boolean)));
  }
  /**
   * Guilds, friends and rankings refer to players whose files are damaged or deleted: up to this number, empty ones take
   * their place.
   */
  fill(last: number): void {
    for (let id = FIRST_ID; id <= last; id++) if (!this.all.has(id)) this.save(this.stranger(id));
  }
  get everyone(): Player[] {
    return [...this.all.values()];
  }

  get(id: number): Player | undefined {
    return this.all.get(id);
  }

  /** The roles of an account, on one server or on all. */
  of(account: string, server?: number): Player[] {
    return [...this.all.values()].filter(
      (player) => player.account === account && (!server || player.server === server),
    );
  }

  named(name: string): Player | undefined {
    return [...this.all.values()].find((player) => player.name === name);
  }

  create(...facts: Parameters<Players['add']>): Player {
    const player = this.add(...facts);
    this.save(player);
    return player;
  }
  private stranger(id: number): Player {
    return this.add(`lost_${id}`, 1, `旅人${id}`, 1, 1, Date.now(), id);
  }
  /** Adds a player. It is kept with the deed that created it. */
  add(
    account: string,
    server: number,
    name: string,
    sex: number,
    career: number,
    now: number,
    id = Math.max(FIRST_ID - 1, ...this.all.keys()) + 1,
  ): Player {
    const player: Player = {
      id,
      account,
      server,
      name,
      sex,
      career,
      level: 1,
      created: now,
      levelled: now,
      seen: now,
      onlineToday: 0,
      combat: 0,
      families: {},
    };
    this.all.set(player.id, player);
    return player;
  }
  forget(id: number): void {
    this.all.delete(id);
  }

  save(player: Player): void {
    this.store.keep(new Map([[String(player.id), { record: player }]]));
  }
}
