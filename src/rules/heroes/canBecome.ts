import { heroStarTable } from '#core/tables/t_hero_star';

/** Only heroes that can become as good as this change places. */
const EXCHANGED = 10;

/** Whether a hero of a star can go on as another kind. */
export const canBecome = (heroId: number, star: number): boolean =>
  [star, EXCHANGED].every((each) => heroStarTable.where({ heroId, star: each }).length > 0);
