import { copyTable } from '#core/tables/t_copy';
import type { Command } from '#net/records';
import type { Calls } from '#protocol/servercalls';
import type { PayType } from '#rules/recharge/PayType';
import { type Conditions, usualConditions } from './conditions';
import { families } from './game/families';
import { abandon } from './game/fights/copies';
import { bag } from './game/goods/bag';
import { openOrder, settlePayment } from './game/goods/purchases';
import { loadTables } from './game/loadTables';
import { heroes } from './game/people/heroes';
import { mail } from './game/rules/mail';
import type { Session } from './game/Session';
import { growTo } from './game/stages';
import { World } from './game/World';
import { type Player, Players } from './players';

/** Stands for the number of heroes among the changes of a deed. */
export const HEROES = -1;

type Handler = (session: Session, ...args: unknown[]) => unknown;
/** What answers each call. */
export const handlers = Object.assign({}, ...families.map(({ calls }) => calls)) as Record<string, Handler | undefined>;

/** Takes back what was done to see where it leads. */
const UNDO = new Error();

/** Somebody who plays without a browser: calls the rules as the page does, and keeps what they push. */
export class Caller {
  /** The last record of each push. */
  private readonly heard = new Map<number, unknown>();

  constructor(readonly session: Session) {
    this.listen();
  }
  private listen(): void {
    this.session.send = (command, record) => this.heard.set(command, record);
  }
  /** Opens the page, after some time without it. */
  come(): void {
    const { world } = this.session;
    world.live(this.session.player.server);
    world.wake(this.session);
    this.listen();
    world.come(this.session);
  }
  leave(): void {
    this.session.world.leave(this.session);
  }
  /** The page asks for the data of a push. */
  ask(command: Command<unknown>): void {
    this.session.world.act(() => this.session.push(command, currentOf(command, this.session)));
  }
  /** Makes a call as a deed of its own; a refusal is thrown. */
  call<N extends keyof Calls>(name: N, ...args: Calls[N]['args']): Calls[N]['results'] {
    const handler = handlers[name];
    if (!handler) throw new Error(`nobody answers ${name}`);
    return (this.session.world.act(() => handler(this.session, ...args)) ?? []) as Calls[N]['results'];
  }
  /** Watches a battle to its end. */
  finish<R>(copyId: number, command: Command<R>): R {
    this.call('RPC_Copy_Proxy.async_finishCopy', copyId);
    return this.last(command)!;
  }
  /** The error code with which a call is refused; 0 when it isn't. */
  refusal<N extends keyof Calls>(name: N, ...args: Calls[N]['args']): number {
    try {
      this.call(name, ...args);
      return 0;
    } catch (error) {
      const { code } = error as { code?: number };
      if (code === undefined) throw error;
      return code;
    }
  }
  /** Makes any call; false when it is refused, or belongs to the login. */
  tries(name: string, ...args: unknown[]): boolean {
    return !!handlers[name] && !this.refusal(name as keyof Calls, ...(args as never));
  }
  /** Finds out where deeds would lead. Then they, the battles begun with them and the time spent are undone. */
  whatIf<T>(deed: () => T): T {
    const { world, conditions } = this.session;
    const { clockAhead, seed } = conditions;
    let found!: T;
    try {
      world.act(() => {
        found = deed();
        throw UNDO;
      });
    } catch (error) {
      if (error !== UNDO) throw error;
    } finally {
      for (const { id } of copyTable.all()) abandon(this.session, id);
      Object.assign(conditions, { clockAhead, seed });
    }
    return found;
  }
  /** All that the player has, heroes as one kind of thing. */
  private get wealth(): Map<number, number> {
    const { money, stacks } = this.session.of(bag);
    const wealth = new Map(Object.entries(money).map(([id, count]) => [Number(id), count]));
    for (const { id, num } of stacks) wealth.set(id, (wealth.get(id) ?? 0) + num);
    return wealth.set(HEROES, this.session.of(heroes).heroes.length);
  }
  /** What a deed takes and brings. */
  changeBy(deed: () => void): Record<number, number> {
    const before = this.wealth;
    deed();
    const after = this.wealth;
    const ids = [...new Set([...before.keys(), ...after.keys()])];
    return Object.fromEntries(
      ids.map((id) => [id, (after.get(id) ?? 0) - (before.get(id) ?? 0)]).filter(([, change]) => change),
    );
  }
  /** Orders something, and pays for it; the error code when it isn't sold. */
  buy(payType: PayType, price: number, activeId: number, productId: number): number {
    const refused = this.refusal('RPC_Recharge_Proxy.async_prepareRecharge', payType, price, activeId, productId);
    const order = openOrder(this.session);
    if (!refused && order) this.session.world.act(() => settlePayment(this.session, order.id));
    return refused;
  }
  /** Some time later on an open page. */
  wait(time: number): void {
    const { world, player } = this.session;
    world.conditions.clockAhead += time;
    world.live(player.server);
    world.wake(this.session);
  }
  /** The titles of all letters in the box. */
  get letters(): string[] {
    return this.session.of(mail).letters.map(({ title }) => title);
  }
  /** The last record of a push. */
  last<R>(command: Command<R>): R | undefined {
    return this.heard.get(command) as R | undefined;
  }
}

export function currentOf<R>(command: Command<R>, session: Session): R {
  const [, record] = families.flatMap(({ data }) => data ?? []).find(([each]) => each === command)!;
  return record(session) as R;
}

export interface TestWorld {
  world: World;
  conditions: Conditions;
  /** What a page gets that asks for the data of a push. */
  current<R>(command: Command<R>, session: Session): R;
  /** A new player, usually of server 1. */
  join(name: string, server?: number): Caller;
  /** Somebody who has come as far as this level. */
  grown(name: string, level: number): Caller;
  /** Sees to it that all that was changed is kept. */
  close(): void;
}

/** A world that begins now, or at a later time. */
export async function testWorld(begin = Date.now()): Promise<TestWorld> {
  await loadTables();
  const conditions: Conditions = { ...usualConditions(), settled: true, clockAhead: begin - Date.now() };
  const players = new Players();
  const world = new World(players, conditions, families);
  world.act(() => world.server(1));
  const join = (name: string, server = 1): Caller =>
    new Caller(world.session(players.create(name, server, name, 1, 1, world.now).id));
  return {
    world,
    conditions,
    join,
    grown: (name, level) => {
      const caller = join(name);
      world.act(() => growTo(caller.session, level));
      return caller;
    },
    current: (command, session) => world.act(() => currentOf(command, session)),
    close: () => {
      for (const player of players.everyone) {
        const { families } = players.store.read<Player>(String(player.id)) ?? { families: {} };
        for (const [name, state] of Object.entries(families))
          if (JSON.stringify(state) !== JSON.stringify(player.families[name]))
            throw new Error(`${name} of ${player.name} was changed outside of a deed`);
      }
    },
  };
}
