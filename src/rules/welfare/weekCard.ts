import { openTable } from '#core/tables/t_open';

/** The card's days. */
export const WEEK = 7;

/** The day of the server on which the card can first be had. */
export function weekCardFirst(): number {
  return openTable.get('WeekCard')?.conditionList[1]?.value || 1;
}
/** The day of the card's week, 1 to 7, on a day of the server. */
export const weekCardDay = (serverDay: number): number => ((((serverDay - weekCardFirst()) % WEEK) + WEEK) % WEEK) + 1;
