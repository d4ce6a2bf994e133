import { type DailySignRow, dailySignTable } from '#core/tables/t_daily_sign';

/** States of a day of the list. */
export enum SignDay {
  Closed = -1,
  Claimable,
  /** Taken; a payment on the same day opens it once more. */
  Once,
  Done,
  Coming,
}
/** The days of a month, so many months after the one in which the server opened. They come round again. */
export function signDays(months: number): readonly DailySignRow[] {
  const cycle = dailySignTable.all().at(-1)?.month ?? 1;
  return dailySignTable.where({ month: (months % cycle) + 1 });
}
