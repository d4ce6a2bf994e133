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
