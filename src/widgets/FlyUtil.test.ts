/*
 * Restarts a slide-in while earlier ones still wait or move, and checks that both rows finish at
 * the place remembered first, not at one caught midway.
 */
import { expect, test } from 'vitest';
import { GObject } from '#engine/interface/GObject';
import { Tween } from '#engine/stage/Tween';
import { FlyUtil } from './FlyUtil';

test('rows that are shown again on their way still end where they belong', () => {
  const rows = [40, 60].map((x) => Object.assign(new GObject(), { x, y: 7 }));
  for (const wait of [0, 250, 130]) {
    Tween.advance(wait);
    FlyUtil.fromLeft(rows, -300);
  }
  Tween.advance(1000);
  expect(rows.map(({ x, y, alpha }) => [x, y, alpha])).toEqual([
    [40, 7, 1],
    [60, 7, 1],
  ]);
});
