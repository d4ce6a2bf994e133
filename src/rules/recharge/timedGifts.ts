import { type TimedGiftRow, timedGiftTable } from '#core/tables/t_timed_gift';
import { ActivityType } from '#rules/activities/ActivityType';

/** How often the gifts of `t_timed_gift` renew. */
export enum GiftCycle {
  Daily = 1,
  Weekly,
  Monthly,
}
/** The activities in which they are sold. */
export const CYCLE_ACTIVITY: Record<GiftCycle, ActivityType> = {
  [GiftCycle.Daily]: ActivityType.DailyGifts,
  [GiftCycle.Weekly]: ActivityType.WeeklyGifts,
  [GiftCycle.Monthly]: ActivityType.MonthlyGifts,
};

/** Gifts of a day on one page. */
export interface DailyGifts {
  free: TimedGiftRow;
  single: readonly TimedGiftRow[];
  /** All single ones for one price. */
  whole: TimedGiftRow;
}
/** The two pages of a day: each begins with the free gift and ends with the one that brings the whole page. */
export function dailyPages(): DailyGifts[] {
  const rows = timedGiftTable.where({ cycle: GiftCycle.Daily });
  const cut = rows.findIndex(({ groupEnd }) => groupEnd) + 1;
  return [rows.slice(0, cut), rows.slice(cut)].map((page) => ({
    free: page[0]!,
    single: page.slice(1, -1),
    whole: page.at(-1)!,
  }));
}
