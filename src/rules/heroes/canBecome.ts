import { heroStarTable } from '#core/tables/t_hero_star';

/** Only heroes who can reach this star are exchanged. */
const EXCHANGED = 10;

/** Whether a hero of a star can be changed into another kind. */
export const canBecome = (heroId: number, star: number): boolean =>
  [star, EXCHANGED].every((each) => heroStarTable.where({ heroId, star: each }).length > 0);
