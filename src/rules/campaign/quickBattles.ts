import { quickHandupTable } from '#core/tables/t_quick_handup';

export enum QuickKind {
  Free = 1,
  Bought,
}
const rows = () => quickHandupTable.all().filter(({ who }) => who === 0);

/** Quick battles of a day. */
export const quickBattles = (kind: QuickKind): number =>
  rows().reduce((sum, row) => sum + (row.kind === kind ? row.count : 0), 0);

/** Diamonds for the next one after so many of the day; nothing when there is none. */
export function quickBattlePrice(used: number): number | undefined {
  let left = used;
  for (const { count, price } of rows()) {
    if (left < count) return price;
    left -= count;
  }
  return undefined;
}
