import { Framework } from '#core/device/Framework';
import { heroTable } from '#core/tables/t_hero';
import { heroExchangeRuleTable } from '#core/tables/t_hero_exchange_rule';

/** Only heroes of this star, as they come, are traded. */
export const TRADED_STAR = 5;
/** What is told about an order. */
export enum OrderNews {
  Added = 1,
  Cancelled,
  Done,
}
/** Digits of the password that an order may have. */
export const DIGITS = 4;
const RACES = 5;
enum Kind {
  Any = 1,
  Race,
  Hero,
}

/**
 * What may be wanted for a hero, slot by slot: 0 stands for any five-star hero, 1 to 5 for any of that race, and more
 * for that very hero. Empty if the table doesn't say it.
 */
export function slotsFor(heroId: number): number[] {
  const row = heroExchangeRuleTable.get(heroId) ?? heroExchangeRuleTable.get(0);
  if (!row) return [];
  if (!Kind[row.kind]) {
    Framework.logError('交易中心配置表限制类型错误，id=', row.id);
    return [];
  }
  const limits = row.kind === Kind.Race ? row.phylesList : row.kind === Kind.Hero ? row.heroesList : [];
  return Array.from({ length: row.ratioList[0]?.slots ?? 1 }, (_, i) => limits[i] || 0);
}
export const isFixed = (slot: number): boolean => slot > RACES;

/** Whether a hero is one of those that a slot asks for. */
export function fits(slot: number, heroId: number): boolean {
  const row = heroTable.get(heroId);
  if (!row || row.star !== TRADED_STAR) return false;
  return !slot || (isFixed(slot) ? row.id === slot : row.phyle === slot);
}
/** Whether a seller may ask this within the limits of a slot. */
export function mayWant(limit: number, wanted: number): boolean {
  if (isFixed(wanted)) return fits(limit, wanted);
  return wanted >= 0 && Number.isInteger(wanted) && (!limit || limit === wanted);
}
/** The wanted list as orders carry it. */
export function readWanted(text: string): number[] {
  try {
    return ((JSON.parse(text) as { l?: unknown[] }).l ?? []).map(Number);
  } catch {
    return [];
  }
}
