import { heroTable } from '#core/tables/t_hero';
import { heroStarTable } from '#core/tables/t_hero_star';

/** Heroes that a raise consumes; 0 stands for any. */
export interface HeroMaterial {
  heroId: number;
  phyle: number;
  star: number;
  count: number;
}

const pairs = (text: string): number[][] =>
  text
    .split('&')
    .filter(Boolean)
    .map((group) => group.split('#').map(Number));

export function starNeeds(heroId: number, star: number): HeroMaterial[] {
  const row = heroStarTable.get(heroId * 100 + star);
  const phyle = heroTable.get(heroId)?.phyle ?? 0;
  if (!row) return [];
  return [
    ...pairs(row.heroMaterials)
      .filter((group) => group.length > 1)
      .map(([id, needed, count]) => ({ heroId: id!, phyle, star: needed!, count: count! })),
    ...pairs(row.phyleMaterials).map(([needed, count]) => ({ heroId: 0, phyle, star: needed!, count: count! })),
    ...pairs(row.anyMaterials).map(([needed, count]) => ({ heroId: 0, phyle: 0, star: needed!, count: count! })),
  ];
}
