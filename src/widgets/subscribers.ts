import { BagKey } from '#rules/items/BagKey';
import type { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';

// biome-ignore lint/suspicious/noExplicitAny: handlers of every shape are stored side by side
type Handler = (...params: any[]) => unknown;
// biome-ignore lint/suspicious/noExplicitAny: judges take parameters of every shape
export type ItemJudge = (item: ItemData, ...params: any[]) => boolean;

interface PackEntry {
  bagType: number;
  judgeCaller: unknown;
  judge: ItemJudge;
  judgeParams: readonly unknown[];
  caller: unknown;
  handler: Handler;
  params: readonly unknown[];
}
interface MoneyEntry {
  ids: readonly number[];
  caller: unknown;
  handler: Handler;
  param: unknown;
}

const equal = (a: readonly unknown[], b: readonly unknown[]): boolean =>
  a.length === b.length && a.every((value, i) => value === b[i]);

const isSame = (a: PackEntry, b: Omit<PackEntry, 'judgeParams' | 'params'>): boolean =>
  a.bagType === b.bagType &&
  a.judgeCaller === b.judgeCaller &&
  a.judge === b.judge &&
  a.caller === b.caller &&
  a.handler === b.handler;

/** Calls back when certain items of a bag change. */
export class PackSubscriber {
  private static entries: PackEntry[] = [];

  /** The handler gets one parameter, or those of a list. The same subscription with them replaces the first one. */
  static subscribe(
    bagType: number,
    judgeCaller: unknown,
    judge: ItemJudge,
    judgeParams: readonly unknown[] | null | undefined,
    caller: unknown,
    handler: Handler,
    param?: unknown,
  ): void {
    const { entries } = PackSubscriber;
    const params = [param ?? []].flat();
    const entry = { bagType, judgeCaller, judge, judgeParams: judgeParams ?? [], caller, handler, params };
    const known = entries.findIndex((each) => isSame(each, entry) && equal(each.params, params));
    entries[known < 0 ? entries.length : known] = entry;
  }
  static unsubscribe(bagType: number, judgeCaller: unknown, judge: ItemJudge, caller: unknown, handler: Handler): void {
    const gone = { bagType, judgeCaller, judge, caller, handler };
    PackSubscriber.entries = PackSubscriber.entries.filter((each) => !isSame(each, gone));
  }
  /** Calls each handler once for all changes together. */
  static dealwith(items: readonly ItemData[]): void {
    const marked = new Set<PackEntry>();
    for (const item of items) {
      for (const entry of PackSubscriber.entries) {
        const fits =
          entry.bagType === item.bagType ||
          // stands for those of all heroes
          (entry.bagType === BagKey.heroEquip && ItemUtil.isEquiped(item));
        if (fits && !marked.has(entry) && entry.judge.call(entry.judgeCaller, item, ...entry.judgeParams))
          marked.add(entry);
      }
    }
    for (const { caller, handler, params } of marked) handler.apply(caller, [...params]);
  }
}

/** Calls back when certain balances change. */
export class MoneySubscriber {
  private static entries: MoneyEntry[] = [];

  static subscribe(ids: readonly number[], caller: unknown, handler: Handler, param?: unknown): void {
    const { entries } = MoneySubscriber;
    const known = entries.findIndex(
      (each) => equal(each.ids, ids) && each.caller === caller && each.handler === handler,
    );
    entries[known < 0 ? entries.length : known] = { ids, caller, handler, param };
  }
  static unsubscribe(ids: readonly number[], caller: unknown, handler: Handler): void {
    MoneySubscriber.entries = MoneySubscriber.entries.filter(
      (each) => !equal(each.ids, ids) || each.caller !== caller || each.handler !== handler,
    );
  }
  /** Takes the new balances by their currencies. */
  static dealwith(monies: Readonly<Record<number, number>>): void {
    const { entries } = MoneySubscriber;
    const concerned = new Set(
      Object.keys(monies).flatMap((id) => entries.filter(({ ids }) => ids.includes(Number(id)))),
    );
    for (const { caller, handler, param } of concerned) handler.call(caller, param);
  }
}
