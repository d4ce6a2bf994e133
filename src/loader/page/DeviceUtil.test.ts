/*
 * Tries DeviceUtil in a browser page, a mini game container and a native shell, the latter two
 * imitated by a stubbed global. play sets up the global and the user agent before findEnvironment
 * runs; the cases then check the model, the notch and the report on a new player's phone.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { findEnvironment } from '#core/run/environment';
import { page } from '#core/run/globals';
import { PhpPoint } from '#core/run/PhpPoint';
import { DeviceUtil } from './DeviceUtil';

beforeEach(() => {
  // Reading the model also writes iphoneType here, so each case starts with an empty object.
  page.params = {};
  vi.spyOn(console, 'error').mockReturnValue();
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  findEnvironment();
});
function play(place: string, offers: object, userAgent = 'Linux; Android 10; SM-G9750 Build/QP1A'): void {
  vi.stubGlobal(place, offers);
  vi.stubGlobal('navigator', { userAgent });
  findEnvironment();
}
const refuse = (): never => {
  throw new Error('refused');
};

// Where the shell's answer is missing, empty, broken or thrown, the model comes from the user
// agent; a mini game without an answer gives just android.
test.each([
  ['page', {}, 'SM-G9750'],
  ['miniGame', { systemInfo: () => ({ model: 'M1' }) }, 'M1'],
  ['miniGame', { systemInfo: refuse }, 'android'],
  ['miniGame', {}, 'android'],
  ['nativeShell', { deviceInfo: () => '{"phonemodel":"N1"}' }, 'N1'],
  ['nativeShell', { deviceInfo: () => '{"phonemodel":""}' }, 'SM-G9750'],
  ['nativeShell', { deviceInfo: () => 'no JSON' }, 'SM-G9750'],
  ['nativeShell', { deviceInfo: refuse }, 'SM-G9750'],
  ['nativeShell', {}, 'SM-G9750'],
])('%s with %o is a %s', (place, offers, model) => {
  play(place, offers);
  expect([DeviceUtil.model, page.params.iphoneType]).toEqual([model, model]);
});

// The model alone doesn't decide: VOG-AL00 has 40 at a height of 2340 but 0 at 2240, and SM-G9750
// has 60 in a page but 0 in a mini game.
test.each([
  ['page', {}, {}, 'WLZ-AN00', 2340, 80],
  ['page', {}, {}, 'SM-G9750', 3040, 60],
  ['miniGame', {}, {}, 'SM-G9750', 3040, 0],
  ['miniGame', { onBaidu: true }, {}, 'unknown', 1280, 40],
  ['page', {}, {}, 'VOG-AL00', 2340, 40],
  ['page', {}, {}, 'VOG-AL00', 2240, 0],
  ['page', {}, {}, 'some X21', 2280, 0],
  ['page', {}, { isVivoGame: true }, 'some X21', 2280, 40],
  ['page', {}, { testLiuHai: true }, 'unknown', 1280, 40],
])('in a %s %o with %o a %s, %i high, has this notch: %i', (place, offers, parameters, model, height, notch) => {
  play(place, offers);
  page.params = parameters;
  expect(DeviceUtil.find(model, [height, 1080])).toBe(notch);
});

test('a container tells what it knows of a new player, if the operator wants that', () => {
  const report = vi.spyOn(PhpPoint, 'logError').mockReturnValue();
  const offers: { systemInfo?: () => object } = { systemInfo: () => ({ model: 'M1', brand: 'B', battery: 5 }) };
  play('miniGame', offers);
  expect(DeviceUtil.logWXDevices()).toBeUndefined();
  page.params = { outputDevice: true, isFirstLogin: 1 };
  expect(JSON.parse(DeviceUtil.logWXDevices()!)).toEqual({ device: 'M1', model: 'M1', brand: 'B' });
  expect(report).not.toHaveBeenCalled();
  // The stubbed global is this same object, so the container loses its systemInfo without another
  // play.
  offers.systemInfo = undefined;
  expect(DeviceUtil.logWXDevices()).toBeUndefined();
  expect(report).toHaveBeenCalledExactlyOnceWith('找不到用户手机信息');
});
