import { ConstConfig } from '#core/config/ConstConfig';
import { readGroups, readNumbers } from '#core/config/lists';

/** From this tier on the way into the next one takes two victories of three fights. */
export const LONG_SERIES = 4;
/** Its battles, and the kind that is for the crown. */
export const GRADE_MATCH = 2301;
export const KING_MATCH = 2;
/** The proof of kings, as payments name it. */
export const KING_PROOF = 305;
/** From this grade on one may fight for the crown. */
export const KING_GRADE = 18;
/** Attempts that are sold each day. */
export const SOLD_ATTEMPTS = 10;
const USUAL_PRICE = 50;

/** What an attempt of the day costs after so many have been bought, and from which VIP level on it is sold. */
export function attemptPrice(bought: number): { vip: number; price: number } {
  const [, vip = 0, price] = readGroups(ConstConfig.getMap('GradeMatch'))[bought] ?? [];
  return { vip, price: price || USUAL_PRICE };
}
/** Emoticons that players may declare with. */
export const declarations = (): number[] => readNumbers(ConstConfig.getList('GradeMatch'));
