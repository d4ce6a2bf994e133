import { monthCardTable } from '#core/tables/t_month_card';
import { ItemConfig } from '../items/ItemConfig';

export enum MonthCardStatus {
  Inactive,
  CanGet,
  Got,
}
/** The card whose days bring a second reward. */
export const SUPREME_CARD = 2;

/** What a VIP level gets besides on each day of the supreme card. */
export function vipRewardsOf(vipLevel: number): string {
  const entry = monthCardTable
    .get(SUPREME_CARD)
    ?.vipDayRewards.split('&')
    .find((each) => Number(each.split('#')[0]) === vipLevel);
  return ItemConfig.getCfg(Number(entry?.split('#')[1]))?.contents ?? '';
}
