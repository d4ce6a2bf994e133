import { type HeroCampAttrRow, heroCampAttrTable } from '#core/tables/t_hero_camp_attr';
import { readRewards } from '../items/rewardText';

/** Five heroes of five races. */
export const FUSION = 6;

export interface CampBonus {
  row: HeroCampAttrRow;
  phyle: number;
  count: number;
  isActive: boolean;
}

/** Bonuses for heroes of the same race, or of all races, in one team. */
export function campBonuses(phyles: readonly number[]): CampBonus[] {
  const counts = new Map<number, number>();
  for (const phyle of phyles) counts.set(phyle, (counts.get(phyle) ?? 0) + 1);
  return heroCampAttrTable.all().map((row) => {
    const pairs = readRewards(row.condition);
    if (pairs.length === 5) return { row, phyle: FUSION, count: 5, isActive: counts.size === 5 };
    const { id, count } = pairs[0]!;
    return { row, phyle: id, count, isActive: counts.get(id) === count };
  });
}
