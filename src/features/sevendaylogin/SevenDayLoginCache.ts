import { CacheBase } from '#core/cache/CacheBase';
import { type SevenDayLoginRow, sevenDayLoginTable } from '#core/tables/t_seven_day_login';
import { ClockManager } from '#core/time/ClockManager';
import type { SPlayerSevenDayLogin } from '#protocol/signin';

/** Which of the first days' rewards were claimed. */
export class SevenDayLoginCache extends CacheBase {
  sPlayerSevenDayLogin?: SPlayerSevenDayLogin;

  get loginDayItems(): readonly SevenDayLoginRow[] {
    return sevenDayLoginTable.all();
  }
  /** 1 on the day on which the player began. */
  get loginDay(): number {
    return ClockManager.inst.roleCreateDayNum;
  }
  get claimedNum(): number {
    return this.sPlayerSevenDayLogin?.rewardState.length ?? 0;
  }
  get isLeft(): boolean {
    return !!this.sPlayerSevenDayLogin && this.claimedNum < this.loginDayItems.length;
  }
  isGetTodayReward(day: number): boolean {
    return !!this.sPlayerSevenDayLogin?.rewardState.includes(day);
  }
  /** Whether a day's reward waits, or that of any day. */
  redGetReward(day = -1): number {
    if (day === -1) return this.loginDayItems.some((row) => this.redGetReward(row.day)) ? 1 : 0;
    return this.sPlayerSevenDayLogin && day <= this.loginDay && !this.isGetTodayReward(day) ? 1 : 0;
  }
}
