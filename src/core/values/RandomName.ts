/*
 * Joins three randomly picked words into a name, from lists that depend on the sex.
 */
import { firstNames, secondMan0, secondMan1, secondWoman0, secondWoman1 } from './randomNameWords';

/** Names for new roles: an epithet, a joiner, a given name. */
export class RandomName {
  static readonly Man = 1;
  static readonly Woman = 2;

  static random(min: number, max: number): number {
    // Rounding makes both ends half as likely: from 0 to 2, the 1 comes in half of all cases.
    return min + Math.round(Math.random() * (max - min));
  }
  static getName(sex: number): string {
    const pick = (words: readonly string[]): string => words[RandomName.random(0, words.length - 1)]!;
    const joiner = pick(firstNames);
    // Every value other than `Man` takes the women's lists.
    return sex === RandomName.Man
      ? pick(secondMan0) + joiner + pick(secondMan1)
      : pick(secondWoman0) + joiner + pick(secondWoman1);
  }
}
