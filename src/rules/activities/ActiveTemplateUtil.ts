import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Framework } from '#core/device/Framework';
import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds } from '#core/time/units';
import type { SActiveTemplateInfo } from '#protocol/activity';
import { isRunning } from './ActiveTemplateCache';
import { ActiveTemplateConfig } from './ActiveTemplateConfig';
import { FOREVER } from './ActivityType';

/** Answers whether activities run, which ones, and since when. */
export class ActiveTemplateUtil {
  /** Whether an activity of the type runs; with `isLastActive`, whether the last one planned is not over yet. */
  static isOpenActiveTemplate(type: number, isLastActive = false): boolean {
    if (!isLastActive)
      return ActiveTemplateConfig.getCfgByType(type).some(({ activeId }) =>
        ActiveTemplateUtil.isOpenActiveTemplateByActiveId(activeId),
      );
    const end = ActiveTemplateUtil.getActiveTemplateEndTime(type);
    return end === 0 || end > ClockManager.inst.nowMillisecond;
  }
  static isOpenActiveTemplateByActiveId(activeId: number): boolean {
    return isRunning(Cache.activeTemplate.getActivityInfo(activeId));
  }

  static getActiveIdByType(type: number, num = 0): number {
    const row = ActiveTemplateConfig.getCfgByType(type)[num];
    if (!row) Framework.logError(Lang.get('不存在该活动类型：') + type);
    return row?.activeId ?? 0;
  }

  /** The planned end of the type's last activity; 0 when it has none. */
  static getActiveTemplateEndTime(type: number): number {
    const row = ActiveTemplateConfig.getCfgByType(type).at(-1);
    if (!row || row.days === FOREVER) return 0;
    const last = (row.serverDay || row.roleDay) + row.days - 1;
    return row.serverDay ? ClockManager.inst.getTodayEndTimer(last) : ClockManager.inst.getRoleCreateDayDate(last);
  }

  /** On how many more days after today it runs; without an end, on all. */
  static getDaysAfterToday(run?: Pick<SActiveTemplateInfo, 'endDt'>): number {
    return run?.endDt ? Math.ceil((run.endDt - ClockManager.inst.todayZeroTimeStamp) / Milliseconds.day) : Infinity;
  }
  /** 1 on the day on which it opened, 0 when it doesn't run. By type or, with `isType` off, by activity id. */
  static getActiveOpenDayNum(
    targetActive: number,
    isType = true,
    typeNum = 0,
    targetTime = ClockManager.inst.nowMillisecond,
  ): number {
    const activeId = isType ? ActiveTemplateUtil.getActiveIdByType(targetActive, typeNum) : targetActive;
    const openDt = Cache.activeTemplate.getActivityInfo(activeId)?.openDt;
    return openDt ? ActiveTemplateUtil.getDayNum(openDt, targetTime) + 1 : 0;
  }
  /** Whole days between two moments, counted from the server's midnight before the first one. */
  static getDayNum(startTime: number, endTime: number, isNeedResetHour = true): number {
    const start = isNeedResetHour ? ClockManager.inst.getDayStart(startTime) : startTime;
    return Math.floor(Math.abs(endTime - start) / Milliseconds.day);
  }
}
