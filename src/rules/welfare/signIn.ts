import { dailySignTable } from '#core/tables/t_daily_sign';

/** States of a day of the list. */
export enum SignDay {
  Closed = -1,
  Claimable,
  /** Taken; a payment on the same day opens it once more. */
  Once,
  Done,
  Coming,
}
/** Which month of the table it is, so many months after the one in which the server opened. They come round again. */
export const signMonth = (months: number): number => (months % (dailySignTable.all().at(-1)?.month ?? 1)) + 1;
