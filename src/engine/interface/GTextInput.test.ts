import { expect, test } from 'vitest';
import { GTextInput } from './GTextInput';

test.each([
  ['长长长长长', 3, '', '长长长'],
  // an emoji has two units, by which servers count
  ['😀😀😀', 5, '', '😀😀'],
  ['1a2b3', 2, '0-9', '12'],
])('of what is typed, "%s", a field for %i takes what fits', (typed, maxLength, restrict, taken) => {
  const input = new GTextInput();
  Object.assign(input, { maxLength, restrict });
  expect(input.accept(typed)).toBe(taken);
});
