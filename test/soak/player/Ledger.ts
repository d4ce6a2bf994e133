import { ItemConfig } from '#rules/items/ItemConfig';
import type { Reward } from '#rules/items/rewardText';
import { bag, owned } from '../../../sandbox/game/goods/bag';
import type { Session } from '../../../sandbox/game/Session';

type Amounts = Map<number, number>;
const add = (amounts: Amounts, id: number, count: number): void => void amounts.set(id, (amounts.get(id) ?? 0) + count);
export const nameOf = (id: number): string => ItemConfig.getCfg(id)?.name ?? String(id);

/** What each service of the game gave and took, by item. */
export class Books {
  readonly gave = new Map<string, Amounts>();
  readonly took = new Map<string, Amounts>();

  add(service: string, id: number, change: number): void {
    const side = change > 0 ? this.gave : this.took;
    let page = side.get(service);
    if (!page) side.set(service, (page = new Map()));
    add(page, id, Math.abs(change));
  }
  clear(): void {
    this.gave.clear();
    this.took.clear();
  }
}

/** Records what a player gains and spends, and what they lacked. */
export class Ledger {
  readonly day = new Books();
  readonly week = new Books();
  /** For how many visits in a row an item has been lacking. */
  readonly missing: Amounts = new Map();
  private readonly wanted = new Set<number>();
  private left: Amounts;

  constructor(private readonly session: Session) {
    this.left = this.holdings();
  }

  private holdings(): Amounts {
    const { stacks, money } = this.session.of(bag);
    const all: Amounts = new Map(Object.entries(money).map(([id, count]) => [Number(id), count]));
    for (const { id, num } of stacks) add(all, id, num);
    return all;
  }
  /** Records all changes since the last call. */
  note(service: string): void {
    const now = this.holdings();
    for (const id of new Set([...now.keys(), ...this.left.keys()])) {
      const change = (now.get(id) ?? 0) - (this.left.get(id) ?? 0);
      if (change) for (const books of [this.day, this.week]) books.add(service, id, change);
    }
    this.left = now;
  }

  /** Whether a price can be paid; missing items are noted. */
  affords(cost: readonly Reward[]): boolean {
    const lacks = cost.filter(({ id, count }) => owned(this.session, id) < count);
    for (const { id } of lacks) this.wanted.add(id);
    return !lacks.length;
  }
  endVisit(): void {
    for (const id of this.missing.keys()) if (!this.wanted.has(id)) this.missing.delete(id);
    for (const id of this.wanted) add(this.missing, id, 1);
    this.wanted.clear();
  }
}
