import type { CopyRow } from '#core/tables/t_copy';
import { CopyConfig } from './CopyConfig';

/** Kinds that open on some days only, 1 for Monday to 7 for Sunday. */
const WEEKDAYS = new Map([
  [204, [1, 3, 5]],
  [205, [2, 4, 6]],
]);

/** Whether a daily copy is open: by level, and for some kinds by weekday. */
export const isDailyOpen = ({ code, openLevel }: CopyRow, level: number, weekday: number): boolean =>
  level >= openLevel && (WEEKDAYS.get(code)?.includes(weekday) ?? true);

export const sweepsADay = (copy: CopyRow, vip: number): number => CopyConfig.getBuyTier(copy, vip)?.most ?? 0;

/** What the server tells about a kind: how fast each floor was passed, and the day's sweeps. */
export interface DailyRecords {
  extend: Record<number, number>;
  extendEx: [unused: number, sweeps: number];
}
