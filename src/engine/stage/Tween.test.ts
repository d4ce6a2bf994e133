/*
 * Checks how tweens wait, move, stop and fail. The living ones are shared by the whole class, so
 * `advance` also moves those that an earlier test has left behind.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { Ease, type EaseName } from './Ease';
import { Tween } from './Tween';

let ball = { x: 0, y: 0 };
// A new object for each test: a tween left over from another one still holds the old ball.
beforeEach(() => {
  ball = { x: 0, y: 0 };
});

test('moves from where the object is when the delay ends, and tells its end once', () => {
  let ends = 0;
  Tween.to(ball, { x: 100 }, 100, 'linear', () => ends++, 50);
  // The start is read only when the delay ends, so half of the way leads from 50 to 75.
  ball.x = 50;
  Tween.advance(50);
  Tween.advance(50);
  expect(ball).toEqual({ x: 75, y: 0 });
  Tween.advance(200);
  Tween.advance(200);
  expect([ball.x, ends]).toEqual([100, 1]);
});

test('runs at its own speed; stopped ones leave the object and tell nothing', () => {
  let ends = 0;
  const tween = Tween.to(ball, { x: 100, y: 10 }, 100, 'linear', () => ends++);
  tween.timeScale = 2;
  Tween.advance(25);
  Tween.clearAll(ball);
  Tween.advance(1000);
  expect([ball.x, ball.y, ends]).toEqual([50, 5, 0]);
});

test('one that fails ends, is told of once, and stops no other', () => {
  vi.useFakeTimers();
  const fail = vi.fn(() => {
    throw new Error('gone');
  });
  // Added before the ball's tween, so that one would stand still if the error got out of
  // `advance`.
  Tween.to({ x: 0 }, { x: 1 }, 100).onUpdate = fail;
  Tween.to(ball, { x: 100 }, 100);
  Tween.advance(50);
  Tween.advance(50);
  expect([fail.mock.calls.length, ball.x]).toEqual([1, 100]);
  expect(() => vi.runAllTimers()).toThrow('gone');
  vi.useRealTimers();
});

test.each((Object.keys(Ease) as EaseName[]).filter((name) => name !== 'pulse'))(
  '%s begins at the start and ends at the end',
  (name) => {
    expect(Ease[name](0)).toBeCloseTo(0);
    expect(Ease[name](1)).toBeCloseTo(1);
  },
);
