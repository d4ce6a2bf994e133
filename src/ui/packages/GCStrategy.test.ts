/*
 * Stubs a user agent and one global for the place, then checks which device type is chosen and
 * that a use exactly at its limit in megabytes is still allowed.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { findEnvironment } from '#core/run/environment';
import { DeviceType, GCStrategy } from './GCStrategy';

afterEach(() => {
  vi.unstubAllGlobals();
  findEnvironment();
});

test.each([
  ['page', 'Windows NT 10.0', DeviceType.PC, 600],
  ['page', 'Linux; Android 10 Safari/537', DeviceType.Android_Web, 500],
  ['page', 'iPhone Version/17 Safari/604', DeviceType.Safari, 400],
  ['page', 'iPhone', DeviceType.Unknown, 300],
  ['miniGame', 'iPhone', DeviceType.WxMiniGame, 300],
  ['miniGame', 'Linux; Android 10', DeviceType.Android_Web, 500],
  ['nativeShell', 'iPhone', DeviceType.Native, 500],
])('%s on %s', (place, userAgent, type, most) => {
  vi.stubGlobal('navigator', { userAgent });
  vi.stubGlobal(place, {});
  // This has to run between stubbing and construction, since the strategy picks its device type
  // once, when it is created.
  findEnvironment();
  const strategy = new GCStrategy();
  expect([strategy.deviceType, strategy.isOverMemThreshold(most), strategy.isOverMemThreshold(most + 0.01)]).toEqual([
    type,
    false,
    true,
  ]);
});
