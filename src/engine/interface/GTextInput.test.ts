/*
 * Tries the input field without a page: typed text is cut to whole signs that fit, while a long
 * text loses only lines on show.
 */
import { expect, test } from 'vitest';
import { GTextInput } from './GTextInput';

// The family is one sign of 8 units: after the first 2 it would make 10, so all of it is left out.
test.each([
  ['长长长长长', 3, '', '长长长'],
  // an emoji has two units, by which servers count
  ['😀😀😀', 5, '', '😀😀'],
  ['一家👨‍👩‍👧', 7, '', '一家'],
  ['1a2b3', 2, '0-9', '12'],
])('of what is typed, "%s", a field for %i takes what fits', (typed, maxLength, restrict, taken) => {
  const input = new GTextInput();
  Object.assign(input, { maxLength, restrict });
  expect(input.accept(typed)).toBe(taken);
});

test('a long text ends where its frame does', () => {
  const input = new GTextInput();
  input.wrap = true;
  input.text = '长'.repeat(100);
  input.setSize(220, 90);
  expect(input.layout?.lines).toHaveLength(3);
  expect(input.text).toHaveLength(100);
  // Room is now floor((90 + 10) / (line height + 10)).
  input.leading = 10;
  expect(input.layout?.lines).toHaveLength(2);
});
