import { ConstConfig } from '#core/config/ConstConfig';
import { readGroups, readNumbers } from '#core/config/lists';

/** From this tier on the next one takes two victories in three fights. */
export const LONG_SERIES = 4;
/** The copy of its battles, and of those for the title. */
export const GRADE_MATCH = 2301;
export const KING_MATCH = 2;
/** The product that doubles the rewards for victories. */
export const KING_PROOF = 305;
/** From this grade on players can fight for the title. */
export const KING_GRADE = 18;
/** Attempts that are sold each day. */
export const SOLD_ATTEMPTS = 10;
/** What people declare who have chosen nothing. */
export const USUAL_DECLARATION = { before: 5, win: 2, failure: 9 } as const;
const USUAL_PRICE = 50;

/** What an attempt of the day costs after so many have been bought, and from which VIP level on it is sold. */
export function attemptPrice(bought: number): { vip: number; price: number } {
  const [, vip = 0, price] = readGroups(ConstConfig.getMap('GradeMatch'))[bought] ?? [];
  return { vip, price: price || USUAL_PRICE };
}
/** Emoticons that players may declare with. */
export const declarations = (): number[] => readNumbers(ConstConfig.getList('GradeMatch'));
