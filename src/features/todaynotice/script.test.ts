/*
 * Checks that typing out a filled-in line counts only visible signs: the sample has nine, three
 * before the two-sign name and four after it, and markup adds none.
 */
import { expect, test } from 'vitest';
import { fillLine, typed } from './script';

test('a typed line is balanced after each sign, and its marks are never seen half', () => {
  const line = fillLine('答案是<player>！第<number>名', '云海', 3);
  const steps = Array.from({ length: 9 }, (_, i) => typed(line, i + 1).text);
  expect(steps[3]).toBe("答案是<font color='#fff000'>云</font>");
  expect(steps[5]).toBe("答案是<font color='#fff000'>云海</font>！");
  expect(typed(line, 9)).toEqual({ text: line, isWhole: true });
  expect(typed(fillLine('<player>', '云海', 0), 2).isWhole).toBe(true);
});
