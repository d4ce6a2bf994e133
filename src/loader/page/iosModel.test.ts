/*
 * Walks iosModel through its order of matches: BY_CHIP, then BY_WIDTH, the A10 entry, the shared
 * widths, and last the bare chip.
 */
import { expect, test } from 'vitest';
import { iosModel } from './iosModel';

test.each([
  ['Apple A9 GPU', 1242, 'iPhone 6s Plus'],
  ['Apple A10 GPU', 1242, 'iPhone 7s Plus'],
  ['Apple A10 GPU', 1125, 'Apple A10 GPU:iPhone X|XS'],
  ['Apple A11 GPU', 750, 'Apple A11 GPU:iPhone 8'],
  ['Apple A12 GPU', 828, 'iPhone XR'],
  ['Apple A12 GPU', 999, 'Apple A12 GPU'],
])('%s on a screen %i wide is an %s', (chip, width, model) => expect(iosModel(chip, width)).toBe(model));
