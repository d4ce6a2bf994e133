import { heroTable } from '#core/tables/t_hero';
import { heroStarTable } from '#core/tables/t_hero_star';

/** Whoever begins with fewer stars keeps them: the table has more for those heroes only as foes. */
export const RISES_FROM = 4;
/** Only heroes who can reach this star are exchanged. They may become anybody who exists at their present star. */
export const EXCHANGED = 10;

export function canReach(heroId: number, star: number): boolean {
  const first = heroTable.get(heroId)?.star ?? 0;
  return (first >= RISES_FROM || star <= first) && heroStarTable.where({ heroId, star }).length > 0;
}
