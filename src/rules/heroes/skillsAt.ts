import { heroTable } from '#core/tables/t_hero';
import { heroStarTable } from '#core/tables/t_hero_star';

/**
 * A hero's skills, slot by slot, as a star has them; what is still closed has its first level. Foes may have a star
 * that their hero never has: then the nearest counts.
 */
export function skillsAt(heroId: number, star: number): { id: number; isOpen: boolean }[] {
  const [row] = heroStarTable.where({ heroId }).toSorted((a, b) => Math.abs(a.star - star) - Math.abs(b.star - star));
  const levels = new Map(row?.skillsList.map(({ slot, level }) => [slot, level]));
  const series = heroTable.get(heroId)?.skillsList.filter(Boolean) ?? [];
  return series.map((first, i) => ({ id: first + (levels.get(i + 1) ?? 1) - 1, isOpen: levels.has(i + 1) }));
}
