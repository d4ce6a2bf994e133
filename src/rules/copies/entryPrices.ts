import type { CopyRow } from '#core/tables/t_copy';
import { StringUtil } from '#core/values/StringUtil';

/** What each further entry of a day costs, in diamonds. */
const pricesOf = ({ extra }: CopyRow): number[] => StringUtil.split(extra).map(([, price]) => Number(price));

export const entriesForSale = (copy: CopyRow): number => pricesOf(copy).length;
/** The price of the next one while so many of the day's are for sale; nothing when none is. */
export function nextEntryPrice(copy: CopyRow, left: number, most = entriesForSale(copy)): number | undefined {
  return left > 0 ? pricesOf(copy)[most - left] : undefined;
}
