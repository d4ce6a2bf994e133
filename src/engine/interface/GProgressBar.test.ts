import { expect, test } from 'vitest';
import { Tween } from '../stage/Tween';
import { GProgressBar } from './GProgressBar';

test('a value that is set while the bar still moves stays', () => {
  const bar = new GProgressBar();
  const seen: number[] = [];
  bar.update = (value) => void seen.push(value);
  bar.tweenValue(3, 800);
  Tween.advance(400);
  bar.value = 1;
  Tween.advance(800);
  expect([bar.value, seen.at(-1)]).toEqual([1, 1]);
});
