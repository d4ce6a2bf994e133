/*
 * Checks how a stage fits its design space into pages of different shapes, and how it tells its
 * listeners of that.
 */
import { expect, test, vi } from 'vitest';
import { Stage } from './Stage';

test('a part that fails when the page changes its size keeps no other from following', () => {
  vi.useFakeTimers();
  const stage = new Stage();
  const next = vi.fn();
  stage.on('resize', null, () => {
    throw new Error('told later');
  });
  stage.on('resize', null, next);
  stage.fit(844, 390);
  expect(next).toHaveBeenCalledOnce();
  expect(() => vi.runAllTimers()).toThrow('told later');
  vi.useRealTimers();
});

test('pages that are lower than the design, such as that of a small phone below its browser bars, keep its height', () => {
  const stage = new Stage();
  // 375 / 553 is wider than 720 / 1280, so the height stays and the scale is 553 / 1280: the stage
  // takes 311 page pixels, which leaves 32 on each side.
  stage.fit(375, 553);
  expect(stage).toMatchObject({ height: 1280, top: 0, left: 32 });
  stage.fit(390, 844);
  expect(stage).toMatchObject({ height: 1558, top: 0, left: 0 });
});
