import { CacheBase } from '#core/cache/CacheBase';
import { Framework } from '#core/device/Framework';
import { LocalStorageUtil } from '#core/device/LocalStorageUtil';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { page } from '#core/run/globals';
import { ClockManager } from '#core/time/ClockManager';
import { ArrayUtil } from '#core/values/ArrayUtil';
import { isRecord, readRecord } from '#core/values/readRecord';
import { timer } from '#engine/stage/Timer';
import { Network } from '#net/Network';
import { NetProxy } from '#protocol/NetProxy';

declare module '#core/cache/Cache' {
  interface Caches {
    setting: SettingCache;
  }
}

/** Switches of the player; their numbers are stored. */
export enum Setting {
  Music = 0,
  Sound = 1,
  Voice = 2,
  HighQuality = 3,
  FightConfirm = 4,
  ChatRedDot = 5,
}

const BITS = 31;
const DELAY = 1000;
const LOGIN_DAY = '1';
const QUALITY_KEY = '_settingQuality';

/** What the server stores for the player as one text, under short keys. */
interface Stored {
  /** Words of 31 switches each. */
  a: Record<string, number>;
  /** Day of the last login. */
  b: Record<string, number>;
  /** Values that lapse from day to day. */
  c: Record<string, number>;
  /** Missions that the server has taken back. */
  d: Record<string, number>;
  /** Red dots that the player has looked at. */
  f: Record<string, boolean>;
  /** The checkpoint whose map is shown. */
  g: Record<string, number>;
}

const nothing = (): Stored => ({ a: {}, b: {}, c: {}, d: {}, f: {}, g: {} });

/** Settings and small marks of the player. They live on the server and are saved shortly after the last change. */
export class SettingCache extends CacheBase {
  isInit = false;
  isFirstLogin = false;
  private parts = nothing();
  /** What the server has, and the text that it told or was sent last, even if that didn't arrive. */
  private held = '';
  private sent = '';

  override init(): void {
    this.parts = nothing();
    this.isInit = false;
    this.held = this.sent = '';
    timer.clear(this, this.delaySave);
  }

  set cfg({ extend }: { extend: string }) {
    if (this.isInit && JSON.stringify(this.parts) !== this.held) {
      // the connection was lost before the save arrived: the server's record is older than what the player sees
      this.sent = '';
      this.save();
    } else if (extend) {
      const told = readRecord(extend, () => Framework.logError(`setting cfg error${extend}`));
      for (const key of Object.keys(this.parts))
        if (isRecord(told[key])) Object.assign(this.parts, { [key]: told[key] });
      this.held = JSON.stringify(this.parts);
      // whatever can't be read goes with the next save
      this.sent = extend;
    }
    this.isInit = true;
    this.forgetDays();
    this.isLoginToday();
    this.setDefault();
    Dispatcher.event(LocalEventName.SettingUpdate);
  }

  private forgetDays(): void {
    const { c } = this.parts;
    const yesterday = ClockManager.inst.serverOpenDateNum - 1;
    const past = Object.keys(c).filter((key) => key.includes('_') && c[key]! > 0 && c[key]! < yesterday);
    for (const key of past) c[key] = -1;
    if (past.length) this.save();
  }
  /** Notes the day. Its first login is told. */
  private isLoginToday(): void {
    this.isFirstLogin = !this.getDay(LOGIN_DAY);
    if (!this.isFirstLogin) return;
    this.setDay(LOGIN_DAY);
    Dispatcher.event(LocalEventName.IsFirstLogin);
  }
  private setDefault(): void {
    if (ArrayUtil.isEmpty(this.parts.a)) {
      const usual = [Setting.Music, Setting.Sound, Setting.Voice, Setting.HighQuality, Setting.ChatRedDot];
      for (const setting of [...usual, Setting.FightConfirm]) this.setIsDone(setting, true);
    }
    if (!LocalStorageUtil.getItem(QUALITY_KEY) && page.nxLowQuality) this.setIsDone(Setting.HighQuality, false);
  }

  /** Saves after a moment, so that several changes go together. */
  save(): void {
    timer.once(DELAY, this, this.delaySave);
  }
  /** Saves now. What was refused goes with the next save, what was lost with the line after reconnecting. */
  delaySave(): void {
    const text = JSON.stringify(this.parts);
    if (!this.isInit || text === this.sent) return;
    this.sent = text;
    const done = (): void => {
      this.held = text;
    };
    const refused = (code: number, reason: string): void => {
      if (this.sent === text) this.sent = '';
      Network.showErrorMsg(code, reason);
    };
    NetProxy.game.async_saveConfig(this, done, refused, text);
    Dispatcher.event(LocalEventName.SettingUpdate);
  }
  /** Forgets everything, on the server as well. */
  clear(): void {
    this.init();
    NetProxy.game.async_saveConfig(this, null, null, '');
    Dispatcher.event(LocalEventName.SettingUpdate);
  }

  // ---- switches and marks

  getIsDone(flag: number): boolean {
    const word = this.parts.a[Math.floor(flag / BITS)] ?? 0;
    return ((word >> (flag % BITS)) & 1) === 1;
  }
  setIsDone(flag: number, value: boolean): void {
    const word = Math.floor(flag / BITS);
    const bit = 1 << (flag % BITS);
    const before = this.parts.a[word] ?? 0;
    this.parts.a[word] = value ? before | bit : before & ~bit;
    this.save();
  }
  getRedPointDone(mark: number): boolean {
    return !!this.parts.f[mark];
  }
  setRedPointDone(mark: number, isDone: boolean): void {
    this.parts.f[mark] = isDone;
    this.save();
  }
  getCheckpointDone(): number | undefined {
    return this.parts.g['1'];
  }
  setCheckpointDone(id: number): void {
    this.parts.g['1'] = id;
    this.save();
  }

  // ---- days

  getTodayData(key: string): number | undefined {
    return this.parts.c[key];
  }
  setTodayData(key: string, value: number): void {
    if (this.parts.c[key] === value) return;
    this.parts.c[key] = value;
    this.save();
  }
  get todayKeys(): string[] {
    return Object.keys(this.parts.c);
  }
  deleteTodayData(key: string): void {
    delete this.parts.c[key];
  }
  getDayNum(type: string): number | undefined {
    return this.parts.b[type];
  }
  getDay(type: string): boolean {
    return this.parts.b[type] === ClockManager.inst.serverOpenDateNum;
  }
  setDay(type: string, day = 0): void {
    this.parts.b[type] = day || ClockManager.inst.serverOpenDateNum;
    this.save();
  }

  // ---- missions that the server took back

  setDelMissionData(ids: readonly number[]): void {
    for (const id of ids) this.parts.d[id] = 1;
    if (ids.length) this.save();
  }
  getDelMissionData(id: number): boolean {
    return id in this.parts.d;
  }
  delMission(id: number): void {
    if (!(id in this.parts.d)) return;
    delete this.parts.d[id];
    this.save();
  }
}
