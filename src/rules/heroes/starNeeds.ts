import { heroTable } from '#core/tables/t_hero';
import { heroStarTable } from '#core/tables/t_hero_star';

/** Heroes that a raise consumes; 0 stands for any. */
export interface HeroMaterial {
  heroId: number;
  phyle: number;
  star: number;
  count: number;
}

export function starNeeds(heroId: number, star: number): HeroMaterial[] {
  const row = heroStarTable.get(heroId * 100 + star);
  const phyle = heroTable.get(heroId)?.phyle ?? 0;
  if (!row) return [];
  return [
    ...row.heroMaterialsList.map((needed) => ({ phyle, ...needed })),
    ...row.phyleMaterialsList.map((needed) => ({ heroId: 0, phyle, ...needed })),
    ...row.anyMaterialsList.map((needed) => ({ heroId: 0, phyle: 0, ...needed })),
  ];
}
