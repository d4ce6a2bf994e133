import { Cache } from '#core/cache/Cache';
import { ClockManager } from '#core/time/ClockManager';
import { SignDay, signMonth } from '#rules/welfare/signIn';

/** What the page knows of the days of the sign-in. They count from 0. */
export class WelfareUtil {
  static getSignByDay(index: number): SignDay {
    const days = Cache.welfare.dailySign?.signRewardState;
    if (!days?.length) return SignDay.Closed;
    if (index >= days.length) return SignDay.Coming;
    return days[index] === SignDay.Once && index < days.length - 1 ? SignDay.Done : days[index]!;
  }
  /** Whether it is the last day that was reached, and holds its reward or, after a payment, the second one. */
  static isCanGet(index: number): boolean {
    const { signRewardState: days, todayRecharged } = Cache.welfare.dailySign ?? { signRewardState: [] };
    if (!days.length || index !== days.length - 1) return false;
    return days[index] === SignDay.Claimable || (days[index] === SignDay.Once && !!todayRecharged);
  }
  static get nowMonth(): number {
    const { serverOpenDate, nowMillisecond } = ClockManager.inst;
    const now = ClockManager.newDateInServer(nowMillisecond);
    const first = serverOpenDate ? ClockManager.newDateInServer(serverOpenDate.getTime()) : now;
    return signMonth((now.getFullYear() - first.getFullYear()) * 12 + now.getMonth() - first.getMonth());
  }
}
