/*
 * Feeds getSuit2 four pieces written as suit:level, one per slot, and compares the summary.
 */
import { expect, test } from 'vitest';
import type { ItemData } from '../items/ItemData';
import { HeroGodEquipUtil } from './HeroGodEquipUtil';

// In the first row the levels sort to 8, 6, 5, 3, so two pieces give 6 and four give 3.
test.each([
  ['four of one suit', '1:3 1:5 1:6 1:8', [1, 6, 0, 0, 1, 3]],
  ['two of two suits', '2:5 1:4 2:5 1:7', [1, 4, 2, 5, 0, 0]],
  ['three of one suit', '2:2 2:9 1:1 2:6', [2, 6, 0, 0, 0, 0]],
  ['each of its own', '1:9 2:9 3:9 4:9', [0, 0, 0, 0, 0, 0]],
])('%s', (_, worn, summary) => {
  const pieces = worn.split(' ').map((piece, slot) => {
    const [suit, itemLevel] = piece.split(':').map(Number);
    return [slot + 1, { suit, itemLevel } as ItemData] as const;
  });
  expect(HeroGodEquipUtil.getSuit2(new Map(pieces))).toEqual(summary);
});
