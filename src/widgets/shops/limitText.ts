import { Lang } from '#core/config/Lang';
import type { ShopSellRow } from '#core/tables/t_shop_sell';
import { Color } from '#core/values/Color';
import { ShopMarketUtil } from '#rules/shops/ShopMarketUtil';
import { HtmlUtil } from '#ui/parts/HtmlUtil';

const PERIODS: Record<number, string> = { 1: '每日限购', 2: '每周限购', 7: '每月限购' };

/** How much of a limit is used up. */
export function limitText(row: ShopSellRow): string {
  const left = ShopMarketUtil.getLeft(row);
  if (left === undefined) return Lang.get('不限购');
  const used = HtmlUtil.addColor(`${row.limit - left}/${row.limit}`, Color.Green);
  return `${Lang.get(PERIODS[row.limitPeriod] ?? '限购')} ${used}${Lang.get('个')}`;
}
