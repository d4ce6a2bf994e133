/*
 * Checks ClockManager, DateUtil and TimerUtil against faked time. Two clocks are moved by hand:
 * `vi.advanceTimersByTime` drives real time and `timer.advance` the engine's clock, so a test that
 * depends on both steps both. Each test starts at the same noon with a fresh ClockManager as the
 * shared instance, while static fields such as `distime` outlive a test and have to be put back.
 * The server's local time is the device's plus `distime`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { timer } from '#engine/stage/Timer';
import { Dispatcher } from '../events/Dispatcher';
import { LocalEventName } from '../events/LocalEventName';
import { ClockManager } from './ClockManager';
import { DateUtil } from './DateUtil';
import { TimerUtil } from './TimerUtil';

const at = (text: string): number => DateUtil.getDateByFullTimeStr(text).getTime();
let clock: ClockManager;
beforeEach(() => {
  vi.useFakeTimers();
  vi.setSystemTime(at('2026-06-17 12:00:00')); // a Wednesday
  // Static, so a value set by one test would shift the server's zone in the next.
  ClockManager.distime = 0;
  clock = new ClockManager();
  Object.assign(ClockManager, { instance: clock });
});
afterEach(() => {
  vi.unstubAllEnvs();
  vi.useRealTimers();
  // The engine's timer is shared too: calls left over for this clock could run during a later
  // test.
  timer.clearAll(clock);
});

test('the clock follows the fastest answers and never goes back', () => {
  clock.tryUpdateServerDate(1_000_000);
  vi.advanceTimersByTime(5000);
  // The clock has reached 1_005_000 by itself, so this answer lies 1000 ms behind and is ignored;
  // the next one is 40 ms ahead and is taken.
  clock.tryUpdateServerDate(1_004_000);
  expect(clock.nowMillisecond).toBe(1_005_000);
  clock.tryUpdateServerDate(1_005_040);
  expect(clock.nowMillisecond).toBe(1_005_040);
});

test('who began to play before the server told its time has played since then', () => {
  clock.onlineSec = 60;
  clock.loginTime = clock.nowMillisecond;
  vi.advanceTimersByTime(5000);
  clock.tryUpdateServerDate(at('2026-06-17 12:00:05'));
  vi.advanceTimersByTime(1000);
  // 60 s from before, 5 s until the server answered and 1 s after it make 66 s, given in
  // milliseconds.
  expect(clock.onlineTime).toBe(66_000);
});

test('a device whose clock is set anew changes nothing', () => {
  clock.tryUpdateServerDate(1_000_000);
  for (const hours of [-1, 6]) {
    // Moves the date but not the elapsed time: one hour back, then six forward. A clock that read
    // the date would end five hours off instead of two seconds on.
    vi.setSystemTime(Date.now() + hours * 3_600_000);
    vi.advanceTimersByTime(1000);
  }
  expect(clock.nowMillisecond).toBe(1_002_000);
});

test.each(['Asia/Shanghai', 'Europe/Berlin', 'America/New_York'])('in %s the server has the same days', (zone) => {
  vi.stubEnv('TZ', zone);
  // told in summer, asked on both sides of the change to winter time
  vi.setSystemTime(Date.UTC(2026, 5, 17));
  // The server is at UTC+8. In summer this gives 0 hours for Shanghai, 6 for Berlin and 12 for New
  // York, and it stays so although the last two are an hour further away in winter.
  ClockManager.distime = (new Date().getTimezoneOffset() + 8 * 60) * 60_000;
  clock.serverOpenDate = new Date(Date.UTC(2026, 9, 19, 16));
  // Day 6 comes before both changes to winter time, day 14 after both. Day 80 lets `Date.UTC` roll
  // over into January. The days must rise, as the clock never goes back.
  for (const day of [1, 6, 14, 80]) {
    const midnight = Date.UTC(2026, 9, 18 + day, 16);
    clock.tryUpdateServerDate(midnight + 30 * 60_000);
    clock.calcServerOpenDateNum();
    expect([clock.serverOpenDateNum, clock.getDayStart(clock.nowMillisecond)]).toEqual([day, midnight]);
    expect(DateUtil.format('HH:mm', ClockManager.newDateInServer(clock.nowMillisecond))).toBe('00:30');
  }
  // on the day on which the device's clocks leave out an hour after two
  const halfPastTwo = Date.UTC(2027, 2, zone.startsWith('Europe') ? 27 : 13, 18, 30);
  // A Date made from these local parts would jump to 03:30 on a device that skips the hour, yet
  // the server's 02:30 must still be written.
  expect(DateUtil.format('yyyy-MM-dd HH:mm', ClockManager.newDateInServer(halfPastTwo))).toMatch(/03-(14|28) 02:30/);
});

test('a new day in the zone of the server raises both events once', () => {
  const seen: string[] = [];
  Dispatcher.on(LocalEventName.DateUpdate, null, () => seen.push('day'));
  Dispatcher.on(LocalEventName.HourUpdate, null, () => seen.push('hour'));
  ClockManager.distime = 8 * 3_600_000;
  // 23:59:59 on the last day of June for the server, so the first step reaches midnight.
  clock.tryUpdateServerDate(at('2026-06-30 15:59:59'));
  for (let i = 0; i < 4; i++) {
    vi.advanceTimersByTime(1000);
    timer.advance(1000);
  }
  expect(seen).toEqual(['day', 'hour']);
  // the server tells another zone: its clock is at seven there
  ClockManager.distime = 15 * 3_600_000;
  // Only the hour differs: 00:00:03 becomes 07:00:03 of the same server day, so no second day
  // event may come, and the hour event comes once though two seconds pass.
  timer.advance(1000);
  timer.advance(1000);
  expect(seen).toEqual(['day', 'hour', 'hour']);
  Dispatcher.off(LocalEventName.DateUpdate);
  Dispatcher.off(LocalEventName.HourUpdate);
});

test('days are counted from midnight, weekly openings skip the first week of a server', () => {
  clock.tryUpdateServerDate(at('2026-06-17 12:00:00'));
  clock.serverOpenDate = DateUtil.getDateByFullTimeStr('2026-06-15 10:00:00');
  // The 15th, 16th and 17th count as three days, though only 50 hours have passed since the
  // opening.
  expect(clock.serverOpenDateNum).toBe(3);
  // Monday at 20:00, not within the first 7 days. The 22nd is day 8 of this server and counts; for
  // the one opened on the 17th it is day 6, so the 29th is next.
  expect(clock.getActivityOpenDate(1, -1, 7, 20, 0)?.getTime()).toBe(at('2026-06-22 20:00:00'));
  clock.serverOpenDate = DateUtil.getDateByFullTimeStr('2026-06-17 00:00:00');
  expect(clock.getActivityOpenDate(1, -1, 7, 20, 0)?.getTime()).toBe(at('2026-06-29 20:00:00'));
  expect(clock.getTodayEndTimer()).toBe(at('2026-06-18 00:00:00'));
});

test('midnight itself belongs to the day before, whoever asks then', () => {
  clock.tryUpdateServerDate(at('2026-06-18 00:00:00'));
  clock.serverOpenDate = new Date(at('2026-06-17 10:00:00'));
  // At midnight sharp the two counts differ: `serverOpenDateNum` is still 1, `getServerDateNum`
  // already 2.
  expect([clock.serverOpenDateNum, clock.getServerDateNum(clock.nowMillisecond)]).toEqual([1, 2]);
  vi.advanceTimersByTime(1);
  clock.tryUpdateServerDate(clock.nowMillisecond);
  expect(clock.serverOpenDateNum).toBe(2);
});

test('days, weekdays and hours are those of the server, wherever the device is', () => {
  ClockManager.distime = 8 * 3_600_000;
  // four in the morning of Thursday there
  clock.tryUpdateServerDate(at('2026-06-17 20:00:00'));
  const hours = (moment: number): number => (moment - clock.nowMillisecond) / 3_600_000;
  // From Thursday 04:00 it is 20 hours to the next midnight, and 72 more to that of Monday.
  expect([clock.getTodayWhichWeekDay(), hours(clock.todayZeroTimeStamp), hours(clock.mondayZeroTimestamp)]).toEqual([
    4, 20, 92,
  ]);
  expect(hours(clock.getActivityOpenDate(5, -1, -1, 9, 30)!.getTime())).toBe(29.5);
  // only moments are written, and read, as the device's clock shows them
  expect(hours(DateUtil.getDateByHourAndMin('21:00').getTime())).toBe(1);
  const sameDay = (text: string): boolean => DateUtil.isSameDay(new Date(at(text)));
  // Days of the device are compared here: it is still the 17th there, although 15:00 on the 18th
  // falls on the server's current Thursday.
  expect([sameDay('2026-06-17 15:00:00'), sameDay('2026-06-18 15:00:00')]).toEqual([true, false]);
  const formats = [clock.nowMillisecond, ClockManager.newDateInServer(clock.nowMillisecond)];
  expect(formats.map((when) => DateUtil.format('MM-dd HH', when))).toEqual(['06-17 20', '06-18 04']);
});

// Parts that are not shown are cut off, never rounded: 59.7 seconds give 59, and 7260 give two
// hours without the minute. `formatTime6` has no hours, so 3725 seconds become 62 minutes and 5
// seconds.
test.each([
  [
    DateUtil.formatTime,
    { 0: '00:00:00', 59.7: '00:00:59', 3725: '01:02:05', 86400: '1天00小时00分', 93784: '1天02小时03分' },
  ],
  [DateUtil.formatTime7, { 93784: '1天2时3分' }],
  [DateUtil.formatTime3, { 86399: '23:59:59', 90000: '1天1小时' }],
  [DateUtil.formatTime4, { 59: '0分', 3599: '59分钟', 7260: '2小时' }],
  [DateUtil.formatTime5, { 0: '0分', 3600: '1时', 3660: '1时1分' }],
  [DateUtil.formatTime6, { 0: '00:00', 60: '01:00', 3725: '62:05' }],
  [DateUtil.formatTime8, { 125: '2分5秒' }],
])('durations: %o', (format, cases) => {
  for (const [seconds, text] of Object.entries(cases)) expect(format(Number(seconds))).toBe(text);
});

test('moments by pattern', () => {
  const time = at('2020-06-05 09:03:07');
  const patterns = ['yyyy-MM-dd HH:mm:ss', 'MM月dd日', 'yyyy-M-dd HH:mm', 'M/d h:m'];
  expect(patterns.map((pattern) => DateUtil.format(pattern, time))).toEqual([
    '2020-06-05 09:03:07',
    '06月05日',
    '2020-6-05 09:03',
    '6/5 9:3',
  ]);
  // The sign is that of `getTimezoneOffset`: -8 lies east of UTC, so 20:00 UTC becomes 04:00 on
  // the next day.
  DateUtil.TimeZone = -8;
  expect(DateUtil.format('yyyy-MM-dd HH:mm', Date.UTC(2020, 5, 5, 20))).toBe('2020-06-06 04:00');
  DateUtil.TimeZone = Number.NaN;
});

test('the day on which something began ends with the midnight after it', () => {
  const days = ['17 23:00:00', '18 00:00:00', '18 00:00:01', '19 00:00:01'].map((now) => {
    clock.tryUpdateServerDate(at(`2026-06-${now}`));
    return DateUtil.getDayNum(at('2026-06-17 22:00:00'));
  });
  expect(days).toEqual([1, 1, 2, 3]);
});

test('a call on the wall clock keeps its time through a change of speed and a pause', () => {
  let done = 0;
  const id = TimerUtil.nxOnce(5000, clock, () => done++)!;
  vi.advanceTimersByTime(1000);
  // 4000 ms are left at the old speed 2; at speed 1 they take 8000. After 7000 more the pause
  // keeps 1000, which the minute of waiting must not use up.
  const slower = TimerUtil.resetNxOnce(id, 1, 2);
  vi.advanceTimersByTime(7000);
  TimerUtil.puaseNxOnce(slower);
  vi.advanceTimersByTime(60_000);
  TimerUtil.resumeNxOnce(slower);
  vi.advanceTimersByTime(999);
  expect(done).toBe(0);
  vi.advanceTimersByTime(1);
  expect(done).toBe(1);
});

test('a call by the engine keeps the rest of its time while it is paused', () => {
  vi.spyOn(console, 'log').mockReturnValue();
  const done = vi.fn();
  TimerUtil.onceInterval(5000, clock, done, ['late']);
  timer.advance(1000);
  // Has no effect while the first call waits; otherwise the time would start anew and `'late'` be
  // lost.
  TimerUtil.onceInterval(5000, clock, done);
  TimerUtil.pauseOnce(clock, done);
  timer.advance(60_000);
  // The 4000 ms kept by the pause take 2000 at double speed.
  TimerUtil.resumeOnce(clock, done, 2);
  timer.advance(1999);
  expect(done).not.toHaveBeenCalled();
  timer.advance(1);
  expect(done.mock.calls).toEqual([['late']]);
});
