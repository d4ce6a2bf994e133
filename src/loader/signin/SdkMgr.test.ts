/*
 * Checks with a fake clock that a failed publisher login ends in exactly one call of `recover`.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { page } from '#core/run/globals';
import { recover } from '#loader/page/recover';
import { SdkMgr } from './SdkMgr';

vi.mock('#loader/page/recover');
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('after a failed login the page starts anew as promised, also when the publisher never answers', () => {
  vi.useFakeTimers();
  page.params = {};
  vi.stubGlobal('VelInterRuntime', {
    quarn_init: (done: (answer: object) => void) => done({ ret: 1 }),
    h5_login: (done: (answer: object) => void) => done({ ret: 0 }),
    check_h5_logout: () => true,
    // Never calls back, so the restart must not depend on it.
    h5_logout: () => {},
  });
  SdkMgr.instance.init();
  // Covers the ten seconds before the logout, the wait for the publisher and the last second
  // before `recover`.
  vi.advanceTimersByTime(30_000);
  expect(recover).toHaveBeenCalledOnce();
});
