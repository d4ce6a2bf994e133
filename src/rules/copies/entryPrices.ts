import type { CopyRow } from '#core/tables/t_copy';
import { StringUtil } from '#core/values/StringUtil';

/** What each further entry of a day costs, in diamonds. */
const pricesOf = ({ extra }: CopyRow): number[] => StringUtil.split(extra).map(([, price]) => Number(price));

export const entriesForSale = (copy: CopyRow): number => pricesOf(copy).length;
/** The price of the next one while so many are for sale; nothing when none is. */
export function nextEntryPrice(copy: CopyRow, left: number): number | undefined {
  const prices = pricesOf(copy);
  return left > 0 ? prices[prices.length - left] : undefined;
}
