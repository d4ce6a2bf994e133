import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { UIPackage } from '#engine/interface/UIPackage';
import { timer } from '#engine/stage/Timer';
import { openWidgets } from '../../../test/openWidgets';
import './screens';
import './treasuresseeking';
import type { TreasureRewardList } from './views/TreasureRewardList';

let grid: TreasureRewardList;
beforeAll(async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/TreasuresSeeking.bin', 'utf8'));
  grid = UIPackage.createObject('TreasuresSeeking', 'TreasureRewardList') as TreasureRewardList;
});

/** How many prizes can be seen after so many milliseconds, and whether the screen is still blocked. */
function seenAfter(...times: number[]): [number, boolean][] {
  let passed = 0;
  return times.map((time) => {
    for (; passed < time; passed += 10) timer.advance(10);
    const slots = Array.from({ length: 8 }, (_, i) => grid.getChild(`reward${i}`)!);
    return [slots.filter(({ visible }) => visible).length, Cache.treasureSeek.isPlayAnim];
  });
}

test('prizes go one after another and come back once the cube has turned', () => {
  grid.refresh(() => {});
  expect(seenAfter(130, 140, 2650, 2660, 2790, 2800)).toEqual([
    [1, true],
    [0, true],
    [0, true],
    [1, true],
    [7, true],
    [8, false],
  ]);
  grid.rebuild();
  expect(seenAfter(0, 130, 150, 160)).toEqual([
    [1, true],
    [7, true],
    [8, true],
    [8, false],
  ]);
});

test('a prize that has no place in the box is told at once, and blocks nothing', () => {
  const told = vi.fn();
  grid.spin(8, told);
  expect([told.mock.calls.length, Cache.treasureSeek.isPlayAnim]).toEqual([1, false]);
});
