/*
 * Checks that the pools hand the same instance out again, and in which state: pooled objects are
 * reset, items come back untouched, points and vectors take new values. The pools are static, so
 * what one test leaves idle is there for the next.
 */
import { expect, test, vi } from 'vitest';
import { DisposeObj } from './DisposeObj';
import { ObjectPool } from './ObjectPool';

class Effect extends DisposeObj {
  /**
   * Counts how often the object was handed out, since `getObject` resets it on the way.
   */
  resets = 0;
  override reset(): void {
    super.reset();
    this.resets++;
  }
}
class Flame extends Effect {}

test('objects come back reset, once, and only to their own class', () => {
  const flame = ObjectPool.getObject(Flame);
  flame.on(1, null, () => expect.fail('listeners end with the use'));
  flame.dispose();
  // The second call must not pool it twice, or the last line of this test would get `flame` while
  // it is in use.
  flame.dispose();
  expect(ObjectPool.getObject(Effect)).not.toBe(flame);
  expect(ObjectPool.getObject(Flame)).toBe(flame);
  expect([flame.resets, flame.isDispose, flame.event(1)]).toEqual([2, false, false]);
  expect(ObjectPool.getObject(Flame)).not.toBe(flame);
});

test('what broke while it lay idle is told and replaced', () => {
  const told = vi.spyOn(console, 'error').mockReturnValue();
  const flame = ObjectPool.getObject(Flame);
  flame.dispose();
  // Broken only after its return, because `inPool` refuses an object that is already destroyed.
  Object.assign(flame, { destroyed: true });
  expect(ObjectPool.getObject(Flame)).not.toBe(flame);
  expect(told.mock.calls).toEqual([['对象池对象异常！', Flame]]);
});

test('items return as they are, and only those that the pool has made', () => {
  class Mark {
    value = 0;
  }
  const mark = ObjectPool.getItem(Mark);
  mark.value = 5;
  ObjectPool.recoverItem(new Mark());
  ObjectPool.recoverItem(mark);
  // The first is `mark` with its 5 untouched; the list is then empty, because the foreign `Mark`
  // had no `poolKey`, so the second is new and holds 0.
  expect([ObjectPool.getItem(Mark), ObjectPool.getItem(Mark).value]).toEqual([mark, 0]);
});

test('points and vectors are used again with new values', () => {
  const point = ObjectPool.getPoint();
  expect([point.x, point.y]).toEqual([0, 0]);
  ObjectPool.setPoint(point);
  expect(ObjectPool.getPoint(1, 2)).toBe(point);
  expect([point.x, point.y]).toEqual([1, 2]);
  const vector = ObjectPool.vector3(1, 2, 3);
  ObjectPool.inVector3(vector);
  expect(ObjectPool.vector3(4, 5, 6)).toBe(vector);
  expect(vector.toArray()).toEqual([4, 5, 6]);
});
