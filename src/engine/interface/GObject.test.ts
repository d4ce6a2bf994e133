import { expect, test } from 'vitest';
import { Tween } from '../stage/Tween';
import { GObject } from './GObject';

test('what is gone moves no further', () => {
  const gone = new GObject();
  const other = new GObject();
  for (const target of [gone, other]) Tween.to<GObject>(target, { scaleX: 0 }, 200);
  Tween.advance(100);
  gone.dispose();
  Tween.advance(100);
  expect(other.scaleX).toBe(0);
});
