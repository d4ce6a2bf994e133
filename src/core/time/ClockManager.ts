import { timer } from '#engine/stage/Timer';
import { Dispatcher } from '../events/Dispatcher';
import { LocalEventName } from '../events/LocalEventName';
import { Milliseconds } from './units';

interface LaterCall {
  date: number;
  caller: unknown;
  callBack: (param: unknown[]) => void;
  param: unknown[];
}

const moment = (date: Date | number): number => (typeof date === 'number' ? date : date.getTime());
/** Milliseconds from the device's zone to Greenwich; they change with summer time. */
const toGreenwich = (date = new Date()): number => date.getTimezoneOffset() * Milliseconds.minute;

/** Reads as the server's clock, also in an hour that the device's calendar leaves out. */
class ServerDate extends Date {}
for (const field of ['FullYear', 'Month', 'Date', 'Day', 'Hours', 'Minutes'] as const)
  Object.assign(ServerDate.prototype, { [`get${field}`]: Date.prototype[`getUTC${field}`] });

/**
 * The client's one source of "now": the server's time as last heard plus what has passed since then, by a clock that nobody
 * can set. Days are worked out in the server's zone.
 */
export class ClockManager {
  /** Milliseconds from Greenwich to the server's zone. */
  private static offset = -toGreenwich();
  private static instance?: ClockManager;

  /** Milliseconds from the device's zone, as it is today, to the server's. */
  static get distime(): number {
    return ClockManager.offset + toGreenwich();
  }
  static set distime(milliseconds: number) {
    ClockManager.offset = milliseconds - toGreenwich();
  }

  static get inst(): ClockManager {
    ClockManager.instance ??= new ClockManager();
    return ClockManager.instance;
  }
  static newDate(value: number): Date {
    return new Date(value);
  }
  /** A date that shows the server's clock time when it is read like one of the device. */
  static newDateInServer(value: number): Date {
    return new ServerDate(value + ClockManager.offset);
  }
  /** Days of the server, counted from the beginning of time. */
  static dayOf(value: Date | number): number {
    return Math.floor((moment(value) + ClockManager.offset) / Milliseconds.day);
  }

  /** Seconds played today as the server counted them at login, and when it told them. */
  onlineSec = 0;
  loginTime = 0;
  loginDays = 0;
  mergeCount = 0;
  mergeDt?: Date;
  serverPreOpenDate?: Date;
  roleCreateDate?: Date;
  crossAOpenDt?: Date;
  crossBOpenDt?: Date;
  crossCOpenDt?: Date;
  crossDOpenDt?: Date;
  /** Day numbers of the cross-server groups; 0 while a group is closed. */
  crossAOpenDtNum = 0;
  crossBOpenDtNum = 0;
  crossCOpenDtNum = 0;
  private serverDate = 0;
  private lastRunTime = performance.now();
  private now?: Date;
  private opened?: Date;
  private openDay = 0;
  private dayChanged = false;
  /** What the server's clock showed at the last tick. */
  private lastTick = 0;
  private laterCalls: LaterCall[] = [];

  // ---- what the session tells

  /** Takes over the server's time if that moves the clock forward: an older time comes from a slow answer. */
  tryUpdateServerDate(time: number): void {
    const device = performance.now();
    const estimate = this.nowMillisecond;
    if (!this.serverDate || time > estimate) this.setServerDate(time, device);
    else if (this.dayChanged) this.setServerDate(estimate, device);
  }
  setServerDate(time: number, device: number): void {
    if (!this.now) timer.loop(1000, this, this.tick);
    // before the server's first answer the clock counts from 1970: a login noted until then moves with it
    if (!this.serverDate) this.loginTime += time - this.nowMillisecond;
    this.now = new Date(time);
    this.serverDate = time;
    this.lastRunTime = device;
    if (this.opened && this.dayChanged) this.calcServerOpenDateNum();
  }
  get serverOpenDate(): Date | undefined {
    return this.opened;
  }
  set serverOpenDate(date: Date | undefined) {
    this.opened = date;
    this.calcServerOpenDateNum();
  }
  calcServerOpenDateNum(): void {
    if (this.opened) this.openDay = this.dayNumber(this.opened);
    const ofGroup = (date?: Date): number => (date ? this.dayNumber(date) : 0);
    this.crossAOpenDtNum = ofGroup(this.crossAOpenDt);
    this.crossBOpenDtNum = ofGroup(this.crossBOpenDt);
    this.crossCOpenDtNum = ofGroup(this.crossCOpenDt);
    // midnight itself still counts to the old day: then the next reading counts anew
    const now = this.nowDate.getTime();
    this.dayChanged = now === this.getDayStart(now);
  }

  // ---- the time

  get nowMillisecond(): number {
    return Math.floor(this.serverDate + performance.now() - this.lastRunTime);
  }
  get nowDate(): Date {
    return this.now ?? new Date();
  }
  /** Never before the server opened. */
  get serverNowDate(): Date {
    return this.opened && this.nowDate < this.opened ? this.opened : this.nowDate;
  }
  get thisLoginMillisecond(): number {
    return this.serverDate ? this.nowMillisecond - this.serverDate : 0;
  }
  get onlineTime(): number {
    return this.nowMillisecond - this.loginTime + this.onlineSec * 1000;
  }
  get isOpenServer(): boolean {
    return !!this.opened && this.nowDate >= this.opened;
  }
  get isPreOpened(): boolean {
    const { opened, serverPreOpenDate: before } = this;
    return !!opened && !!before && this.getDayStart(opened.getTime()) !== this.getDayStart(before.getTime());
  }
  /** Whole seconds until a moment, or since it. */
  getIntervalTimer(time: number, isEnd = true): number {
    const distance = isEnd ? time - this.nowMillisecond : this.nowMillisecond - time;
    return Math.max(0, Math.ceil(distance / 1000));
  }
  isOverTimer(time: number): boolean {
    return time < this.nowMillisecond;
  }

  // ---- days

  get serverOpenDateNum(): number {
    return this.openDay;
  }
  serverNumInterval(start: number, end = 999999): boolean {
    return start <= this.openDay && this.openDay <= end;
  }
  getServerDateNum(time: number): number {
    if (!this.opened) return 0;
    return ClockManager.dayOf(time) - ClockManager.dayOf(this.opened) + 1;
  }
  get roleCreateDayNum(): number {
    const start = this.roleStart;
    return start ? this.dayNumber(start) : 1;
  }
  getRoleCreateDayDate(day: number): number {
    return this.boundary(this.roleStart, day);
  }
  getTodayEndTimer(day = 1): number {
    return this.boundary(this.opened, day);
  }
  getTodayToEndDayTimer(day = 1): number {
    return this.boundary(this.serverNowDate, day);
  }
  /** When the server's day of a moment began. */
  getDayStart(time: number): number {
    return this.boundary(new Date(time), 0);
  }
  /** The next midnight. */
  get todayZeroTimeStamp(): number {
    return this.getDayStart(this.nowMillisecond) + Milliseconds.day;
  }
  get todayRemainMillisecond(): number {
    return this.todayZeroTimeStamp - this.nowMillisecond;
  }
  /** Monday 1 to Sunday 7. */
  getTodayWhichWeekDay(): number {
    return ClockManager.newDateInServer(this.serverNowDate.getTime()).getDay() || 7;
  }
  get mondayZeroMillisecond(): number {
    return (7 - this.getTodayWhichWeekDay()) * Milliseconds.day + this.todayRemainMillisecond;
  }
  get mondayZeroTimestamp(): number {
    return this.nowDate.getTime() + this.mondayZeroMillisecond;
  }
  /** Where the server's day counts begin. */
  get startClock(): number {
    return this.getDayStart(Date.UTC(2000, 0, 1));
  }

  /** The next opening of an activity, by weekday (0 Sunday) or by day since the server opened; -1 stands for absent. */
  getActivityOpenDate(day = -1, serverOpenDay = -1, serverDayAfter = -1, hours = -1, minutes = -1): Date | null {
    let offset: number;
    if (serverOpenDay !== -1 && this.openDay <= serverOpenDay) offset = serverOpenDay - this.openDay;
    else if (day !== -1) {
      offset = (day - this.getTodayWhichWeekDay() + 7) % 7;
      if (this.openDay + offset <= serverDayAfter) offset += 7;
    } else return null;
    const time = Math.max(0, hours) * Milliseconds.hour + Math.max(0, minutes) * Milliseconds.minute;
    return new Date(this.todayZeroTimeStamp - Milliseconds.day + offset * Milliseconds.day + time);
  }
  getActivityOpenDateByArr(values: number[]): Date | null {
    return this.getActivityOpenDate(...(values.slice(0, 5) as [number, number, number, number, number]));
  }

  // ---- calls at a time

  addCallLater(date: Date | number, caller: unknown, callBack: LaterCall['callBack'], ...param: unknown[]): void {
    if (this.nowDate.getTime() <= moment(date)) this.laterCalls.push({ date: moment(date), caller, callBack, param });
  }
  clearCallLater(caller: unknown, callBack: LaterCall['callBack']): void {
    this.laterCalls = this.laterCalls.filter((call) => call.caller !== caller || call.callBack !== callBack);
  }
  checkCallLater(): void {
    const now = this.nowDate.getTime();
    const due = this.laterCalls.filter((call) => call.date <= now);
    if (!due.length) return;
    this.laterCalls = this.laterCalls.filter((call) => call.date > now);
    for (const call of due) call.callBack.call(call.caller, call.param);
  }

  private tick(): void {
    const before = this.lastTick || this.now!.getTime() + ClockManager.offset;
    this.now = new Date(this.nowMillisecond);
    const current = this.now.getTime() + ClockManager.offset;
    this.checkCallLater();
    // a new day only counts when the clock has moved forward
    const isPast = (unit: number): boolean => Math.floor(current / unit) > Math.floor(before / unit);
    if (isPast(Milliseconds.day)) {
      this.dayChanged = true;
      Dispatcher.event(LocalEventName.DateUpdate);
    }
    if (isPast(Milliseconds.hour)) Dispatcher.event(LocalEventName.HourUpdate);
    this.lastTick = current;
  }

  /** A role made before the server opened counts from the open day. */
  private get roleStart(): Date | undefined {
    const { opened, roleCreateDate } = this;
    if (!opened || !roleCreateDate) return roleCreateDate ?? opened;
    return new Date(Math.max(roleCreateDate.getTime(), opened.getTime()));
  }
  /** Days since a moment; its own day is the first, and ends with the midnight after it. */
  dayNumber(since: Date | number, now = this.nowDate.getTime()): number {
    return Math.max(1, Math.ceil((now - this.getDayStart(moment(since))) / Milliseconds.day));
  }
  private boundary(start: Date | undefined, days: number): number {
    return start ? (ClockManager.dayOf(start) + days) * Milliseconds.day - ClockManager.offset : 0;
  }
}
