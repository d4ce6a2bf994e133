import { heroTable } from '#core/tables/t_hero';
import { type HeroStarRow, heroStarTable } from '#core/tables/t_hero_star';

/** Heroes that a raise consumes; 0 stands for any. */
export interface HeroSelectInfo {
  heroId: number;
  phyle: number;
  star: number;
  num: number;
}

/** Red dots ask for all of them with each change of the heroes. */
const known = new WeakMap<HeroStarRow, readonly HeroSelectInfo[]>();

export function starNeeds(heroId: number, star: number): readonly HeroSelectInfo[] {
  const row = heroStarTable.get(heroId * 100 + star);
  if (!row) return [];
  let needs = known.get(row);
  if (!needs) {
    const phyle = heroTable.get(heroId)?.phyle ?? 0;
    needs = [
      ...row.heroMaterialsList.map((needed) => ({ phyle, ...needed })),
      ...row.phyleMaterialsList.map((needed) => ({ heroId: 0, phyle, ...needed })),
      ...row.anyMaterialsList.map((needed) => ({ heroId: 0, phyle: 0, ...needed })),
    ];
    known.set(row, needs);
  }
  return needs;
}
