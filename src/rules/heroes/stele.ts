import { ConstConfig } from '#core/config/ConstConfig';

/** What the alchemy brews. */
export const LIQUID = 325001;
/** Heroes in the squad. */
export const SQUAD = 5;
/** Stars that the squad needs together before guests can be created. */
export const SQUAD_STARS = 30;
/** The last level that heroes reach by themselves. */
export const OWN_LEVELS = 300;
/** Each hero of so many stars in the squad allows two levels more. */
const STARS = 12;

/** For so long nobody can take a slot that was emptied. */
export const restHours = (): number => ConstConfig.getValue2('SteleSquad');

/** What is done with a hero and a slot. */
export enum Oper {
  PutIn = 101,
  TakeOut = 102,
}
/** How many levels can still be bought for the stele. */
export function paidLevels(level: number, squadStars: readonly number[]): number {
  const most = OWN_LEVELS + 2 * squadStars.filter((star) => star >= STARS).length;
  return level < OWN_LEVELS ? 0 : Math.max(0, most - level);
}
