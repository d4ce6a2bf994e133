import { Lang } from '#core/config/Lang';
import type { ShopSellRow } from '#core/tables/t_shop_sell';
import { Color } from '#core/values/Color';
import { HtmlUtil } from '#ui/parts/HtmlUtil';

const MONTH = 7;
const PERIODS: Record<number, string> = { 1: '每日限购', 2: '每周限购', [MONTH]: '每月限购' };

/** How much of a limit is used up. The window that buys has no word of its own for a month. */
export function limitText(row: ShopSellRow, left: number | undefined, isInWindow = false): string {
  if (left === undefined) return Lang.get('不限购');
  const used = HtmlUtil.addColor(`${row.limit - left}/${row.limit}`, Color.Green);
  const period = isInWindow && row.limitPeriod === MONTH ? undefined : PERIODS[row.limitPeriod];
  return Lang.get(period ?? '限购') + used + Lang.get('个');
}
