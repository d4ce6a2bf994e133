import type { SPlayerShowInfo } from '#protocol/player';
import type { TPlayerRole } from '#protocol/playerrows';

/** The heroes that a player shows to others, best first. */
export const heroesOf = ({ roleMap }: SPlayerShowInfo): TPlayerRole[] =>
  Object.values(roleMap)
    .map(({ info }) => info)
    .sort((a, b) => b.star - a.star || b.level - a.level);
