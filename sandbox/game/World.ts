import type { ErrorCodeName } from '#core/tables/t_error_code';
import type { Conditions } from '../conditions';
import type { Player, Players } from '../players';
import type { Kept, Store, Used } from '../Store';
import type { Bonus, Family } from './family';
import type { Force } from './fights/fight';
import type { Hero } from './people/heroes';
import { settle } from './people/neighbours';
import { Session } from './Session';
import { DAY, dayOf, HOUR, lastOf } from './time/calendar';
import { countTime, startTime } from './time/playTime';

/** How many days ago servers opened when the world begins: an old one, a young one, and a new one. */
const AGES: Record<number, number> = { 1: 70, 2: 10, 3: 0 };

/** Moments that are lived through before the files are written: files are slower than rules. */
const AT_ONCE = 25;
/**
 * No contest lasts longer. Of a long absence only so much is lived through at its beginning, for all that was running
 * then, and at its end: each day takes a fifth of a second.
 */
const LONGEST = 21 * DAY;

const isPlayer = (record: object): record is Player => 'account' in record;

interface Server {
  opened: number;
  /** The last full hour that has passed. */
  lived: number;
  /** The number of the last player who joined. The file may have been deleted since. */
  newest?: number;
  families: Record<string, unknown>;
}

/** Everybody and everything that the game servers know. */
export class World {
  /** Records that the present deed may have changed, and the families whose state it saw. */
  private readonly touched = new Map<Kept, Set<string>>();
  private readonly sessions = new Map<number, Session>();
  private readonly servers = new Map<number, Server>();
  private pushes: (() => void)[] = [];
  /** What is done once at the end of the present deed. */
  private readonly ends = new Map<string, () => void>();
  private depth = 0;
  private living?: number;
  private asideSeed = 1;
  /** The times that servers are being lived through. */
  private readonly passing = new Map<number, Generator<void>>();

  constructor(
    readonly players: Players,
    readonly conditions: Conditions,
    /** Every part of the rules. */
    readonly families: readonly Family<unknown>[],
  ) {
    // time never runs back: a clock that was moved ahead goes on from where it stopped
    const servers = this.store.names.flatMap((name) =>
      name.startsWith('server') ? this.store.read<Server>(name)! : [],
    );
    players.fill(Math.max(0, ...servers.map(({ newest = 0 }) => newest)));
    const last = Math.max(0, ...servers.map(({ lived }) => lived), ...players.everyone.map(({ seen }) => seen));
    conditions.clockAhead = Math.max(conditions.clockAhead, last - Date.now());
  }

  private get store(): Store {
    return this.players.store;
  }
  get now(): number {
    return this.living ?? this.present;
  }
  /** The real time, also while earlier days are lived through. */
  get present(): number {
    return Date.now() + this.conditions.clockAhead;
  }
  /** Repeatable draws: the same seed gives the same game. */
  random(): number {
    this.conditions.seed = (this.conditions.seed * 16807) % 2147483647;
    return this.conditions.seed / 2147483647;
  }
  /** Does what nobody has asked for, by lots of its own: however long a page is open, its player draws the same. */
  aside<T>(deed: () => T): T {
    const { seed } = this.conditions;
    this.conditions.seed = this.asideSeed;
    try {
      return this.act(deed);
    } finally {
      this.asideSeed = this.conditions.seed;
      this.conditions.seed = seed;
    }
  }
  /** A whole number from 0 up to, but not including, the limit. */
  roll(limit: number): number {
    return Math.floor(this.random() * limit);
  }
  session(id: number): Session {
    let session = this.sessions.get(id);
    if (!session) this.sessions.set(id, (session = new Session(this.players.get(id)!, this)));
    return session;
  }
  /** A new player, who is kept with the present deed. */
  join(...facts: Parameters<Players['add']>): Session {
    const session = this.session(this.players.add(...facts).id);
    const { id, server } = session.touch();
    this.server(server).newest = id;
    return session;
  }
  /** All players of a server, the neighbours among them. */
  everyone(server: number): Session[] {
    return this.players.everyone.filter((each) => each.server === server).map(({ id }) => this.session(id));
  }

  server(id: number): Server {
    let server = this.servers.get(id);
    if (!server) {
      const hour = Math.floor(this.now / HOUR) * HOUR;
      const opened = dayOf(this.now) - (AGES[id] ?? 0) * DAY;
      server = this.store.read<Server>(`server-${id}`) ?? { opened, lived: hour, families: {} };
      this.servers.set(id, server);
    }
    this.touch(server);
    return server;
  }
  shared<Shared>(family: Family<unknown, Shared>, server: number): Shared {
    const record = this.server(server);
    this.touch(record, family.name);
    record.families[family.name] ??= family.share?.(this, server);
    return record.families[family.name] as Shared;
  }
  forget(family: Family<unknown, unknown>, server: number): void {
    const record = this.server(server);
    this.touch(record, family.name);
    Reflect.deleteProperty(record.families, family.name);
  }
  /** What the present deed may change is kept with it. */
  touch(record: Kept, family?: string): void {
    let seen = this.touched.get(record);
    if (!seen) this.touched.set(record, (seen = new Set()));
    if (family) seen.add(family);
  }

  /** A deed happens whole or not at all; only then do players hear of it. */
  act<T>(deed: () => T): T {
    if (this.depth++) {
      try {
        return deed();
      } finally {
        this.depth--;
      }
    }
    try {
      const result = deed();
      for (const { id } of [...this.touched.keys()].filter(isPlayer)) {
        const session = this.session(id);
        if (session.isOnline) for (const family of this.families) family.after?.(session);
      }
      for (const end of this.ends.values()) end();
      this.store.keep(
        new Map([...this.touched].map(([record, families]) => [this.nameOf(record), { record, families }])),
      );
      for (const push of this.pushes) push();
      return result;
    } catch (error) {
      for (const [record, families] of this.touched) this.restore({ record, families });
      throw error;
    } finally {
      this.depth--;
      this.touched.clear();
      this.ends.clear();
      this.pushes = [];
    }
  }
  /** Undoes what the deed changed in a record, and forgets players and servers that it created. */
  private restore(used: Used): void {
    const { record } = used;
    if (this.store.restore(this.nameOf(record), used)) return;
    if (isPlayer(record)) {
      this.players.forget(record.id);
      this.sessions.delete(record.id);
    } else for (const [id, server] of this.servers) if (server === record) this.servers.delete(id);
  }
  /** Runs once for a player when the present deed ends, however often it was asked for. */
  finally({ player }: Session, what: string, end: () => void): void {
    if (this.depth) this.ends.set(`${what} ${player.id}`, end);
    else end();
  }
  /** Runs after the present deed has been kept. */
  soon(next: () => void): void {
    this.later(() => setTimeout(next, 0));
  }
  later(push: () => void): void {
    if (this.depth) this.pushes.push(push);
    else push();
  }
  private nameOf(record: Kept): string {
    for (const [id, server] of this.servers) if (server === record) return `server-${id}`;
    return String((record as Player).id);
  }

  /** What all families add to every hero of a player; one may be left out, to see what it is worth. */
  commonGains(session: Session, without = ''): Bonus[] {
    return this.families.flatMap((family) => (family.name === without ? [] : (family.common?.(session) ?? [])));
  }
  /** What all families together make of a hero. */
  gainsOf(
    session: Session,
    hero: Hero,
    party: readonly Hero[],
    without = '',
    common = this.commonGains(session, without),
  ): { bonuses: Bonus[]; extras: number[]; skin: number } {
    const bonuses = [...common];
    const extras: number[] = [];
    let skin = 0;
    for (const family of this.families) {
      if (family.name === without) continue;
      if (family.bonus) bonuses.push(...family.bonus(session, hero, party));
      if (family.skills) extras.push(...family.skills(session, hero, party));
      if (family.skin) skin ||= family.skin(session, hero);
    }
    return { bonuses, extras, skin };
  }

  /** The error that says why a hero can't be given away now; nothing when it is free. */
  heldBy(session: Session, hero: Hero): ErrorCodeName | undefined {
    for (const family of this.families) {
      const why = family.holds?.(session, hero);
      if (why) return why;
    }
    return undefined;
  }

  /** Brings a server up to the present, and a new day to everybody who is in the game. */
  live(id: number): void {
    if (!this.servers.has(id) && !this.store.read(`server-${id}`)) this.act(() => this.server(id));
    this.act(() => settle(this, id));
    if (!this.conditions.still) this.pass(id);
    for (const session of this.everyone(id)) if (session.isOnline) this.wake(session);
  }
  /** Begins a new day for a player: at midnight, or when he comes. */
  wake(session: Session): void {
    const today = dayOf(this.now);
    if (session.player.day === today) return;
    this.act(() => {
      session.touch().day = today;
      for (const family of this.families) family.day?.(session);
    });
  }

  /** A player's page has opened, or gone. */
  come(session: Session): void {
    this.act(() => {
      startTime(session);
      for (const family of this.families) family.came?.(session);
    });
  }
  leave(session: Session): void {
    session.send = undefined;
    this.act(() => {
      countTime(session);
      for (const family of this.families) family.left?.(session);
    });
  }

  /** Lives through every moment since the last time, in order. The clock may have been moved far ahead. */
  pass(id: number): void {
    for (const _ of this.passing.get(id) ?? []);
    for (const _ of this.passBy(id));
  }
  /** Does so a few moments at a time. Whoever comes meanwhile has the rest pass at once. */
  passBy(id: number): Generator<void> {
    const passing = this.moments(id);
    this.passing.set(id, passing);
    return passing;
  }
  private *moments(id: number): Generator<void> {
    const end = this.now;
    const planned = this.families.filter((family) => family.next && family.due);
    const late = new Map<string, number>();
    const { lived } = this.act(() => this.server(id));
    const isLong = end - lived > 2 * LONGEST;
    // many moments are kept at once, since files are slower than rules
    while (isLong && this.act(() => this.liveOn(id, lived + LONGEST, planned, late))) yield;
    if (isLong) this.act(() => this.skip(id, end - LONGEST, planned));
    while (this.act(() => this.liveOn(id, end, planned, late))) yield;
  }
  /** Jumps to a later time. What was planned for an earlier one still happens. */
  private skip(id: number, time: number, planned: World['families']): void {
    this.living = time;
    try {
      for (const family of planned) {
        let last = 0;
        for (let fixed = family.next!(this, id); fixed <= time; fixed = family.next!(this, id)) {
          if (fixed <= last) throw new Error(`${family.name} stands still`);
          last = fixed;
          family.due!(this, id, fixed);
        }
      }
      this.server(id).lived = time;
    } finally {
      this.living = undefined;
    }
  }
  /** The next moments of a server; false when none is left. */
  private liveOn(id: number, end: number, planned: World['families'], late: Map<string, number>): boolean {
    try {
      for (let moment = 0; moment < AT_ONCE; moment++) {
        const from = this.server(id).lived;
        this.living = from;
        const coming = planned.map((family) => ({ family, time: family.next!(this, id) }));
        const time = Math.min(...coming.map((each) => each.time));
        if (time > end) return false;
        if (time <= from) {
          // fixed while the clock had been put back: it happens now
          const { family } = coming.find((each) => each.time === time)!;
          if (time <= (late.get(family.name) ?? 0)) throw new Error(`${family.name} stands still`);
          late.set(family.name, time);
          family.due!(this, id, time);
          continue;
        }
        // some look back from the last moment of a contest
        const half = lastOf(time + 1, HOUR / 2);
        if (half > from + 1) {
          this.living = half - 1;
          for (const family of this.families) family.closing?.(this, id);
        }
        this.living = time;
        for (const { family } of coming.filter((each) => each.time === time)) family.due!(this, id, time);
        this.server(id).lived = time;
      }
      return true;
    } finally {
      this.living = undefined;
    }
  }

  /** Adds to a line-up what its owner sends along: a ship, robots. */
  arm(session: Session, copyType: number, force: Force, team: number): void {
    for (const family of this.families) family.arm?.(session, copyType, force, team);
  }
}
