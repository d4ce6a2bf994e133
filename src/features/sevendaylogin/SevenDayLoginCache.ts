import { CacheBase } from '#core/cache/CacheBase';
import { type SevenDayLoginRow, sevenDayLoginTable } from '#core/tables/t_seven_day_login';
import { ClockManager } from '#core/time/ClockManager';
import type { SPlayerSevenDayLogin } from '#protocol/signin';

/** Which rewards of the first seven days were claimed. */
export class SevenDayLoginCache extends CacheBase {
  sPlayerSevenDayLogin?: SPlayerSevenDayLogin;

  get loginDayItems(): readonly SevenDayLoginRow[] {
    return sevenDayLoginTable.all();
  }
  /** The day since the player began, from 1. */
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
  /** Whether this day's reward can be claimed; without a day, whether any can. */
  redGetReward(day = -1): number {
    if (day === -1) return this.loginDayItems.some((row) => this.redGetReward(row.day)) ? 1 : 0;
    return this.sPlayerSevenDayLogin && day <= this.loginDay && !this.isGetTodayReward(day) ? 1 : 0;
  }
}
