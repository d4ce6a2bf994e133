/*
 * Checks the values that `Paramas` derives from `page.params`: settings for single channels, the
 * loading picture, the data folder and the age of a server.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page } from './globals';
import { Paramas } from './Paramas';

beforeEach(() => {
  page.params = { qn_game_channel_id: '77', platform_pid: '5' };
});

// The places are channel 77, then platform 5. A list only names them, so it yields no entry; in a
// map only `true` switches on, so 'a' gives false and yet is the entry, ahead of 'b'.
test.each([
  [undefined, false, undefined],
  [['77'], true, undefined],
  [['5', '6'], true, undefined],
  [['7'], false, undefined],
  [{ 77: true, 5: 'b' }, true, true],
  [{ 77: 'a', 5: 'b' }, false, 'a'],
  [{ 5: 'b' }, false, 'b'],
])('of %o this channel has %s and %s', (set, isNamed, entry) => {
  Paramas.setParam('setting', set);
  expect([Paramas.isPlatformCfg('setting'), Paramas.getPlatformCfg('setting')]).toEqual([isNamed, entry]);
});

test('some channels load behind a picture of their own, unless the build is under review', () => {
  Object.assign(Paramas.all, { loadingbg: 'usual.jpg', loadingbgTmp: 'feast.jpg', changeLoadingBg: ['1'] });
  expect(Paramas.loadingbg).toBe('usual.jpg');
  Paramas.setParam('changeLoadingBg', ['1', '77']);
  expect(Paramas.loadingbg).toBe('feast.jpg');
  Paramas.setParam('kolt_verify', 1);
  expect(Paramas.loadingbg).toBe('usual.jpg');
});

test.each([
  ['1', true],
  [1, true],
  [true, true],
  ['true', false],
  [undefined, false],
])('the second data folder is chosen by %o: %s', (value, isSecond) => {
  // The setter stores a boolean, so the text 'true', which isn't among the accepted values, ends
  // up as false.
  Paramas.isData2 = value;
  expect(Paramas.dataFoler).toBe(isSecond ? 'assets/data2/zip/' : 'assets/data/zip/');
});

test('the days of a server begin at midnight', () => {
  expect(Paramas.serverOpenDay).toBe(0);
  Paramas.setParam('serverTime', new Date(2026, 4, 7, 18).getTime() / 1000);
  vi.useFakeTimers();
  // Opened at 18:00, the server counts from that day's midnight. One millisecond is added before
  // rounding up, so midnight itself gives 1, 23:59 still 1, and the next midnight 2.
  const days = [new Date(2026, 4, 7), new Date(2026, 4, 7, 23, 59), new Date(2026, 4, 8)].map((now) => {
    vi.setSystemTime(now);
    return Paramas.serverOpenDay;
  });
  vi.useRealTimers();
  expect(days).toEqual([1, 1, 2]);
});
