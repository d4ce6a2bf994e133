/*
 * Checks two ways to a fresh page on fake timers: recover, which reloads a failing page a limited
 * number of times, and startAnew, which has files fetched again before it reloads. Browser globals
 * are stubs, so a reload is just a counted call and the test runs on.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { startAnew } from '#core/run/startAnew';
import ownPage from '../../../index.html?raw';
import { recover } from './recover';

afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

test('a page that fails at every start asks the player in the end', async () => {
  vi.useFakeTimers();
  // Outlives the mocked reloads, as sessionStorage outlives real ones in a tab.
  const kept = new Map<string, string>();
  const reload = vi.fn();
  const asked = vi.fn(() => ({}));
  vi.stubGlobal('location', { reload });
  vi.stubGlobal('document', { getElementById: asked });
  vi.stubGlobal('sessionStorage', {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, value: string) => kept.set(key, value),
  });
  // Ten calls in five rounds end in only three reloads; after 200 more seconds another is granted.
  for (let i = 0; i < 5; i++) {
    recover();
    recover();
    await vi.advanceTimersByTimeAsync(0);
  }
  expect([reload.mock.calls.length, asked.mock.calls.length]).toEqual([3, 4]);
  vi.advanceTimersByTime(200_000);
  recover();
  await vi.advanceTimersByTimeAsync(0);
  expect(reload).toHaveBeenCalledTimes(4);
});

test('before a restart the browser asks whether it has whole scripts; a silent server keeps nobody', async () => {
  vi.useFakeTimers();
  const reload = vi.fn();
  const files = ['/chunks/game-1.js', '/js/Game.js?v=1'];
  vi.stubGlobal('window', globalThis);
  vi.stubGlobal('document', { querySelectorAll: () => files.map((href) => ({ href })), getElementById: () => ({}) });
  const others = ['/libs/nxlib.js?v=1', '/Preloading/qn/platform/a/login/Login.bin?v=1'];
  vi.stubGlobal('performance', { getEntriesByType: () => [...others, '/assets/a.png'].map((name) => ({ name })) });
  vi.stubGlobal('location', { reload });
  // Never settles, so the reload can't wait for an answer: it is still due after 2 seconds, but
  // done within 4.
  const fetched = vi.fn((_file: string, _how: object) => new Promise(() => {}));
  vi.stubGlobal('fetch', fetched);
  const storage: { renewed?: number } = {};
  vi.stubGlobal('localStorage', storage);
  // Runs the page's inline script up to `(function start`; the globals are stubbed before, so that
  // it meets them.
  const [, ofPage = ''] = /<script>(.*?)\(function start/s.exec(ownPage) ?? [];
  new Function(ofPage)();
  void startAnew();
  expect(storage.renewed).toBe(Date.now());
  expect(fetched.mock.calls).toEqual([...files, ...others].map((file) => [file, { cache: 'no-cache' }]));
  await vi.advanceTimersByTimeAsync(2000);
  expect(reload).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(2000);
  expect(reload).toHaveBeenCalledOnce();
});
