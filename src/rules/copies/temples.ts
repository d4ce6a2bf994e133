import { type CopyElementPalaceRow, copyElementPalaceTable } from '#core/tables/t_copy_element_palace';

export const TEMPLES = 1501;
export const RACES = [1, 2, 3, 4, 5];
export const TOP_FLOOR = 10;
/** Privileges that bring further challenges, and further ones to buy. */
export const MORE_CHALLENGES = 6;
export const MORE_PURCHASES = 7;

export const floorsOf = (phyle: number, floorGroup: number): readonly CopyElementPalaceRow[] =>
  copyElementPalaceTable.where({ phyle, floorGroup });
/** 1 for Monday to 7 for Sunday. */
export const weekdaysOf = (race: number): number[] => floorsOf(race, 1)[0]?.weekdaysList ?? [];
/** Heroes of which race a floor asks for, and how many. */
export const ruleOf = ({ raceRuleList: [rule] }: CopyElementPalaceRow): { race: number; least: number } =>
  rule ?? { race: 0, least: 0 };
