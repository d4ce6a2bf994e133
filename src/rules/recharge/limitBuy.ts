import { type LimitBuyRow, limitBuyTable } from '#core/tables/t_limit_buy';

const LAST_DAY = 86_400_000;
/** The packs of the last day stand behind the others. */
const PACKS = 3;

/** Until when the present packs are sold; on the last day others replace them. */
export const changesAt = (end: number, now: number): number => (end - now > LAST_DAY ? end - LAST_DAY : end);
export function packsAt(end: number, now: number): LimitBuyRow[] {
  const rows = limitBuyTable.all();
  return end - now > LAST_DAY ? rows.slice(0, PACKS) : rows.slice(PACKS);
}
