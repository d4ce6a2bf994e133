/*
 * Follows the settings from the stored text through switches to the delayed save. The save request
 * is replaced by one that collects the texts in `sent` and keeps its callbacks, so a test decides
 * whether and when the server answers. Time is moved by hand, and the server's day stands at 9.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Framework } from '#core/device/Framework';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ClockManager } from '#core/time/ClockManager';
import { timer } from '#engine/stage/Timer';
import { Network } from '#net/Network';
import { NetProxy } from '#protocol/NetProxy';
import { Setting, SettingCache } from './SettingCache';

const TODAY = 9;
let cache: SettingCache;
let sent: string[];
let answer: () => void;
let refuse: () => void;

beforeEach(() => {
  sent = [];
  vi.spyOn(ClockManager.inst, 'serverOpenDateNum', 'get').mockReturnValue(TODAY);
  vi.spyOn(NetProxy.game, 'async_saveConfig').mockImplementation((_caller, taken, refused, text) => {
    sent.push(text);
    // A later save overwrites both callbacks, so `answer` and `refuse` belong to the text sent
    // last.
    answer = () => taken?.call(cache, null);
    refuse = () => refused?.call(cache, 1, '', null);
  });
  cache = new SettingCache();
});
afterEach(() => {
  timer.clearAll(cache);
  vi.restoreAllMocks();
});
const aSecondLater = (): void => timer.advance(1000);

test('a new player has the usual switches, saved once', () => {
  const first = vi.fn();
  Dispatcher.on(LocalEventName.IsFirstLogin, null, first);
  cache.cfg = { extend: '' };
  aSecondLater();
  // Six switches, bits 0 to 5, give 63; they and the noted day fall within one delay, so a single
  // text goes out.
  expect(sent).toEqual(['{"a":{"0":63},"b":{"1":9},"c":{},"d":{},"f":{},"g":{}}']);
  expect([cache.isFirstLogin, first.mock.calls.length]).toEqual([true, 1]);
  Dispatcher.off(LocalEventName.IsFirstLogin);
});

test('the last switch counts, though an earlier save is still under way or was lost with the line', () => {
  const stored = { extend: '{"a":{"0":63},"b":{"1":9}}' };
  const switches = (): unknown[] => sent.map((text) => (JSON.parse(text) as { a: unknown[] }).a[0]);
  cache.cfg = stored;
  for (const isOn of [false, true, false]) {
    cache.setIsDone(Setting.Music, isOn);
    aSecondLater();
  }
  expect(switches()).toEqual([62, 63, 62]);
  // No save was answered, so the cache still takes 63 for what the server has; its own 62 differs,
  // is kept and is sent again.
  cache.cfg = stored;
  expect(cache.getIsDone(Setting.Music)).toBe(false);
  aSecondLater();
  expect(switches()).toEqual([62, 63, 62, 62]);
  answer();
  // The 62 is confirmed by now and nothing has changed since, so the server's text wins and Music
  // is on again.
  cache.cfg = stored;
  aSecondLater();
  expect([sent.length, cache.getIsDone(Setting.Music)]).toEqual([4, true]);
});

test('a switch that the server has refused is saved when the settings close', () => {
  const tell = vi.spyOn(Network, 'showErrorMsg').mockReturnValue();
  cache.cfg = { extend: '{"a":{"0":63},"b":{"1":9}}' };
  cache.setIsDone(Setting.Music, false);
  aSecondLater();
  refuse();
  cache.delaySave();
  answer();
  // This text equals the one sent last, so nothing goes out; the refusal had emptied that memory,
  // which let the same text go twice.
  cache.delaySave();
  expect([sent.length, sent[1] === sent[0], tell.mock.calls.length]).toEqual([2, true, 1]);
});

test('each word holds 31 switches; values of earlier days lapse', () => {
  cache.cfg = { extend: '{"a":{"0":1},"b":{"1":9},"c":{"x_1":7,"x_2":8,"x":1}}' };
  cache.setIsDone(30, true);
  cache.setIsDone(31, true);
  cache.setIsDone(31, true);
  aSecondLater();
  // On day 9 values below 8 lapse to -1: `x_1` does, `x_2` is from yesterday and stays, and `x`
  // has no underscore.
  expect(JSON.parse(sent[0]!)).toMatchObject({ a: { 0: 2 ** 30 + 1, 1: 1 }, c: { x_1: -1, x_2: 8, x: 1 } });
  expect([0, 1, 30, 31, 32].map((flag) => cache.getIsDone(flag))).toEqual([true, false, true, true, false]);
});

test.each(['{"a":', 'null', '5', '"x"', '[]', '{"a":5,"b":null,"c":[]}'])(
  'whose stored settings are %s has the usual ones, and can change them',
  (extend) => {
    const told = vi.spyOn(Framework, 'logError').mockReturnValue();
    cache.cfg = { extend };
    // The last text is a record and isn't reported; its parts of the wrong kind are passed over,
    // so the empty ones remain and get the defaults.
    expect(told.mock.calls.flat()).toEqual(extend.includes('[]}') ? [] : [`setting cfg error${extend}`]);
    cache.setIsDone(Setting.Music, false);
    aSecondLater();
    expect(sent).toEqual(['{"a":{"0":62},"b":{"1":9},"c":{},"d":{},"f":{},"g":{}}']);
  },
);
