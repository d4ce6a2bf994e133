/*
 * Checks that a silenced dialog stays quiet until the device's date changes, and that values
 * survive a storage that refuses them. The first test moves a fake clock, the second puts a
 * storage in place that can be made full.
 */
import { expect, test, vi } from 'vitest';
import { LocalStorageUtil } from './LocalStorageUtil';

test("a question that was silenced asks again on the device's next day, not before", () => {
  vi.useFakeTimers();
  const asksAt = (day: number, hour: number, minute: number): boolean => {
    vi.setSystemTime(new Date(2026, 11, day, hour, minute));
    return LocalStorageUtil.isAlertExpire('sure?');
  };
  expect(asksAt(24, 22, 10)).toBe(true);
  LocalStorageUtil.silence('sure?');
  // The date decides, not the hours passed: 23:58 is still quiet, 0:01 asks.
  expect([asksAt(24, 22, 11), asksAt(24, 23, 58), asksAt(25, 0, 1), asksAt(25, 0, 2)]).toEqual([
    false,
    false,
    true,
    true,
  ]);
  vi.useRealTimers();
});

test('a device that was full for a moment keeps what was stored last', () => {
  const stored = new Map<string, string>();
  let isFull = false;
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: string) => {
      if (isFull) throw new Error('QuotaExceededError');
      stored.set(key, value);
    },
    clear: () => stored.clear(),
  });
  const read: (string | null)[] = [];
  for (const value of ['old', 'full', 'new', 'full']) {
    // A full storage throws, so the value is read from memory; new must then win over that
    // leftover.
    isFull = value === 'full';
    LocalStorageUtil.setItem('sound', value);
    read.push(LocalStorageUtil.getItem('sound'));
  }
  LocalStorageUtil.clear();
  expect([...read, LocalStorageUtil.getItem('sound')]).toEqual(['old', 'full', 'new', 'full', null]);
  vi.unstubAllGlobals();
});
