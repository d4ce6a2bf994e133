import type { SGuildItemRecord } from '#protocol/guild';
import { ItemData } from '#rules/items/ItemData';

/** The items of a log entry, with the numbers of equal ones added up. */
export function sumsOf({ records }: SGuildItemRecord): ItemData[] {
  const sums = new Map<number, number>();
  for (const { itemId, num } of records) sums.set(itemId, (sums.get(itemId) ?? 0) + num);
  return [...sums].sort(([a], [b]) => a - b).map(([id, num]) => new ItemData(id, num));
}
