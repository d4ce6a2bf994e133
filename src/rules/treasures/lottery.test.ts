/*
 * Checks the lottery's choice of rows and chests against the real tables, which must be loaded
 * before the first test runs.
 */
import { beforeAll, expect, test } from 'vitest';
import { loadTables } from '../../../sandbox/game/loadTables';
import { getCostBtnData, getLotteryTarget, nextTarget, rowOf, Seeking, targetGroup, vipFor } from './lottery';

beforeAll(loadTables);

test('levels choose the row; whoever is above all of them has the last', () => {
  // Level 20 still gets row 21 and level 21 gets row 22, so both ends of a range count.
  expect([1, 20, 21, 5000].map((level) => rowOf(Seeking.High, level)?.id)).toEqual([21, 21, 22, 23]);
  const row = rowOf(Seeking.High, 30);
  expect(getCostBtnData(row).map(({ times, count }) => [times, count])).toEqual([
    [10, 50],
    [1, 5],
  ]);
  expect([vipFor(row), getLotteryTarget(targetGroup(row)).map(({ luck }) => luck)]).toEqual([
    2,
    [200, 500, 1000, 1500, 2000],
  ]);
});
test('chests are opened in order', () => {
  expect([[], [0], [0, 1, 2]].map(nextTarget)).toEqual([0, 1, 3]);
});
