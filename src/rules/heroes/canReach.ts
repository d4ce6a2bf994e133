import { heroStarTable } from '#core/tables/t_hero_star';

/** Only heroes who can reach this star are exchanged. They may become anybody who exists at their present star. */
export const EXCHANGED = 10;

export const canReach = (heroId: number, star: number): boolean => heroStarTable.where({ heroId, star }).length > 0;
