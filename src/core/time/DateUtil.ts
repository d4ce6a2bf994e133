import { Lang } from '../config/Lang';
import { ClockManager } from './ClockManager';
import { Milliseconds, Seconds } from './units';

const two = (value: number): string => String(value).padStart(2, '0');

/** Days, hours of the day, minutes and seconds of a duration. */
function parts(seconds: number): { day: number; hour: number; min: number; second: number } {
  const whole = Math.floor(seconds);
  return {
    day: Math.floor(whole / Seconds.day),
    hour: Math.floor((whole % Seconds.day) / Seconds.hour),
    min: Math.floor((whole % Seconds.hour) / 60),
    second: whole % 60,
  };
}

/** Durations in seconds and moments, as texts; and questions about dates against the server's clock. */
export class DateUtil {
  /** A zone in which all moments are written, in hours from it to Greenwich; usually that of the device. */
  static TimeZone = Number.NaN;

  /** 01:02:05, or 1天02小时03分 from a day on. */
  static formatTime(seconds: number, _isIntSeconds = false, isDay = true): string {
    if (seconds <= 0) return '00:00:00';
    const { day, hour, min, second } = parts(seconds);
    if (isDay && day) return day + Lang.get('天') + two(hour) + Lang.get('小时') + two(min) + Lang.get('分');
    return `${two(day * 24 + hour)}:${two(min)}:${two(second)}`;
  }
  /** 1天2时3分 from a day on. */
  static formatTime7(seconds: number, _isIntSeconds = false, isDay = true): string {
    const { day, hour, min } = parts(seconds);
    if (seconds <= 0 || !isDay || !day) return DateUtil.formatTime(seconds, false, false);
    return day + Lang.get('天') + hour + Lang.get('时') + min + Lang.get('分');
  }
  /** 1天2小时 from a day on. */
  static formatTime3(seconds: number, short = false): string {
    if (seconds < Seconds.day) return DateUtil.formatTime(seconds);
    const { day, hour } = parts(seconds);
    return day + Lang.get('天') + hour + Lang.get(short ? '时' : '小时');
  }
  /** The largest unit alone: 26小时, 5分钟. */
  static formatTime4(seconds: number): string {
    const hours = Math.floor(seconds / Seconds.hour);
    const minutes = Math.floor(seconds / 60) % 60;
    if (hours > 0) return hours + Lang.get('小时');
    return minutes > 0 ? minutes + Lang.get('分钟') : `0${Lang.get('分')}`;
  }
  /** 1时1分. */
  static formatTime5(seconds: number): string {
    const hours = Math.max(0, Math.floor(seconds / Seconds.hour));
    const minutes = Math.max(0, Math.floor(seconds / 60) % 60);
    const text = (hours ? hours + Lang.get('时') : '') + (minutes ? minutes + Lang.get('分') : '');
    return text || `0${Lang.get('分')}`;
  }
  /** 62:05. */
  static formatTime6(seconds: number): string {
    if (seconds <= 0) return '00:00';
    return `${two(Math.floor(seconds / 60))}:${two(Math.floor(seconds) % 60)}`;
  }
  /** 2分5秒. */
  static formatTime8(seconds: number): string {
    return Lang.get('{0}分{1}秒', Math.trunc(seconds / 60), Math.trunc(seconds % 60));
  }
  static getTDateByTS(seconds: number): ReturnType<typeof parts> {
    return parts(seconds);
  }
  /** How long ago, in the largest unit. */
  static getDeltaTimeStr(serverSecond: number): string {
    const { day, hour } = parts(Math.floor(ClockManager.inst.nowMillisecond / 1000) - serverSecond);
    if (day) return day + Lang.get('天');
    return hour ? hour + Lang.get('小时') : Lang.get('<1小时');
  }

  /** A moment as the player's own clock shows it, by a pattern: yyyy-MM-dd HH:mm:ss. Two letters pad to two digits. */
  static format(pattern: string, when?: Date | number | null): string {
    const date = DateUtil.dateOf(when);
    return DateUtil.formatTime2(0, pattern, {
      y: date.getFullYear(),
      M: date.getMonth() + 1,
      d: date.getDate(),
      h: date.getHours(),
      H: date.getHours(),
      m: date.getMinutes(),
      s: date.getSeconds(),
      q: Math.floor(date.getMonth() / 3) + 1,
      S: date.getMilliseconds(),
    });
  }
  private static dateOf(when?: Date | number | null): Date {
    const date = when instanceof Date ? when : new Date(when || Date.now());
    if (Number.isNaN(DateUtil.TimeZone)) return date;
    return new Date(
      date.getTime() + date.getTimezoneOffset() * Milliseconds.minute - DateUtil.TimeZone * Milliseconds.hour,
    );
  }
  /** A duration in milliseconds by a pattern; with `fields` the pattern takes those. */
  static formatTime2(milliseconds: number, pattern?: string | null, fields?: Record<string, number>): string {
    const { day, hour, min, second } = parts(milliseconds / 1000);
    const values = fields ?? { d: day, H: hour, h: hour, m: min, s: second };
    let text = pattern || 'hh:mm:ss';
    for (const [letter, value] of Object.entries(values)) {
      const run = letter === 'S' ? /S/ : new RegExp(`${letter}+`);
      text = text.replace(run, (found) => {
        if (letter === 'y') return String(value).slice(Math.max(0, 4 - found.length));
        return found.length === 1 ? String(value) : two(value).slice(-2);
      });
    }
    return text;
  }
  static timeToDate(time: number): string {
    return DateUtil.format('yyyy-MM-dd HH:mm:ss', new Date(time));
  }
  static formatTime9(time: number): string {
    return DateUtil.format('yyyy-M-dd HH:mm', new Date(time));
  }
  static getDayStr(day: number, prefix = Lang.get('周')): string {
    return prefix + Lang.get('日一二三四五六'[day]);
  }

  /** `2020-06-05 09:00:00` in the device's zone. */
  static getDateByFullTimeStr(text: string): Date {
    const [year = 0, month = 1, day = 1, hour = 0, minute = 0, second = 0] = text.split(/[- :]/).map(Number);
    return new Date(year, month - 1, day, hour, minute, second);
  }
  /** `09:30` of today, in the device's zone. */
  static getDateByHourAndMin(text: string): Date {
    const [hour = 0, minute = 0, second = 0] = text.split(':').map(Number);
    return new Date(new Date(ClockManager.inst.nowMillisecond).setHours(hour, minute, second, 0));
  }

  static isInDate(start: Date | number, end: Date | number): boolean {
    return DateUtil.isInDateType(start, end) === 2;
  }
  /** 1 before the period, 2 within it, 3 after it. */
  static isInDateType(start: Date | number, end: Date | number): 1 | 2 | 3 {
    const now = ClockManager.inst.nowMillisecond;
    if (now < Number(start)) return 1;
    return now > Number(end) ? 3 : 2;
  }
  /** On the device's calendar. */
  static isSameDay(a?: Date | null, b: Date | null = ClockManager.inst.nowDate): boolean {
    return !!a && !!b && a.toDateString() === b.toDateString();
  }
  /** Days since a moment in the server's zone; its own day is the first, and ends with the midnight after it. */
  static getDayNum(start: number): number {
    return ClockManager.inst.dayNumber(start, ClockManager.inst.nowMillisecond);
  }
}
