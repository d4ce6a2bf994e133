import { expect, test, vi } from 'vitest';
import { DisposeObj } from './DisposeObj';
import { ObjectPool } from './ObjectPool';

class Effect extends DisposeObj {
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
  Object.assign(flame, { destroyed: true });
  expect(ObjectPool.getObject(Flame)).not.toBe(flame);
  expect(told.mock.calls).toEqual([['对象池对象异常！', Flame]]);
});
