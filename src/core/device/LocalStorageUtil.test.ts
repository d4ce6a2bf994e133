import { expect, test } from 'vitest';
import { ClockManager } from '../time/ClockManager';
import { LocalStorageUtil } from './LocalStorageUtil';

test('a question that was silenced asks again on the next day, not before', () => {
  const asksAt = (day: number, hour: number, minute: number): boolean => {
    ClockManager.inst.setServerDate(new Date(2026, 11, day, hour, minute).getTime(), performance.now());
    return LocalStorageUtil.isAlertExpire('sure?');
  };
  expect(asksAt(24, 22, 10)).toBe(true);
  LocalStorageUtil.silence('sure?');
  expect([asksAt(24, 22, 11), asksAt(24, 23, 58), asksAt(25, 0, 1), asksAt(25, 0, 2)]).toEqual([
    false,
    false,
    true,
    true,
  ]);
});
