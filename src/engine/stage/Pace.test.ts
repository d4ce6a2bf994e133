import { expect, test } from 'vitest';
import { Pace } from './Pace';

/** Milliseconds between the steps of the game, after the display has been on for a while. */
function stepsAt(frames: number[]): number[] {
  const pace = new Pace();
  const steps = frames.filter((now) => pace.isDue(now));
  return steps.map((now, i) => now - steps[i - 1]!).slice(steps.length >> 1);
}

test.each([
  [30, 30],
  [60, 60],
  [75, 75],
  [90, 90],
  [120, 60],
  [144, 72],
  [240, 60],
])('on a display with %i frames a second the game has %i, at even distances', (display, wanted) => {
  // some browsers tell whole milliseconds
  const steps = stepsAt(Array.from({ length: 4 * display }, (_, i) => Math.round((i * 1000) / display)));
  expect(steps.reduce((sum, step) => sum + step) / steps.length).toBeCloseTo(1000 / wanted, 0);
  expect(Math.max(...steps) - Math.min(...steps)).toBeLessThan(2);
});

test('a frame that comes soon after a late one counts', () => {
  const frames = Array.from({ length: 240 }, (_, i) => (i * 1000) / 60 + (i % 10 ? 0 : 9));
  expect(stepsAt(frames)).toHaveLength(120);
});
