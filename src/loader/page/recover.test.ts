import { afterEach, expect, test, vi } from 'vitest';
import { recover } from './recover';

afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

test('a page that fails at every start asks the player in the end', () => {
  vi.useFakeTimers();
  const kept = new Map<string, string>();
  const reload = vi.fn();
  const asked = vi.fn(() => ({}));
  vi.stubGlobal('location', { reload });
  vi.stubGlobal('document', { getElementById: asked });
  vi.stubGlobal('sessionStorage', {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, value: string) => kept.set(key, value),
  });
  for (let i = 0; i < 5; i++) recover();
  expect([reload.mock.calls.length, asked.mock.calls.length]).toEqual([3, 2]);
  vi.advanceTimersByTime(200_000);
  recover();
  expect(reload).toHaveBeenCalledTimes(4);
});
