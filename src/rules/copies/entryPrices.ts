import type { CopyRow } from '#core/tables/t_copy';

/** What each further entry of a day costs, in diamonds. */
const pricesOf = ({ extraList }: CopyRow): number[] => extraList.map(({ price }) => price);

export const entriesForSale = (copy: CopyRow): number => pricesOf(copy).length;
/** The price of the next entry, by how many of the day's are still for sale; undefined when none is. */
export function nextEntryPrice(copy: CopyRow, left: number, most = entriesForSale(copy)): number | undefined {
  return left > 0 ? pricesOf(copy)[most - left] : undefined;
}
