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
  const entry = monthCardTable.get(SUPREME_CARD)?.vipDayRewardsList.find(({ vip }) => vip === vipLevel);
  return ItemConfig.getCfg(entry?.id ?? 0)?.contents ?? '';
}
