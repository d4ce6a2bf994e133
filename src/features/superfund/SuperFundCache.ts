import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import type { TargetRewardRow } from '#core/tables/t_target_reward';
import type { SSuperFund } from '#protocol/fund';
import { fundRewards, superFunds } from '#rules/recharge/superFunds';

/** The mark stored for players who have looked at a fund. */
export const FUNDS_SEEN = 3;
const HIGHLIGHTS = [2, 3, 7, 14, 21, 28, 29, 30];

/** Two funds that pay rewards for thirty days. */
export class SuperFundCache extends CacheBase {
  sSuperFund?: SSuperFund;

  /** Days since the purchase, counting that day as 1; 0 while a fund isn't bought. */
  dayOf(type: number): number {
    return this.sSuperFund?.superFund[type] ?? 0;
  }
  gotOf(type: number): number {
    return Math.max(0, (this.sSuperFund?.hasGot[type]?.length ?? 0) - 1);
  }
  isGot({ type, level }: TargetRewardRow): boolean {
    return level <= this.gotOf(type);
  }
  /** The rewards by which a fund is advertised. */
  getShowRewardData(type: number): TargetRewardRow[] {
    return fundRewards(type).filter(({ level }) => HIGHLIGHTS.includes(level));
  }
  /** The next reward to claim; undefined before the purchase and after the last one. */
  nextOf(type: number): TargetRewardRow | undefined {
    return this.dayOf(type) ? fundRewards(type).find(({ level }) => level === this.gotOf(type) + 1) : undefined;
  }
  waits(type: number): boolean {
    return this.gotOf(type) < this.dayOf(type);
  }

  private redOf(fund: number): number {
    return Number(!Cache.setting.getRedPointDone(FUNDS_SEEN) || this.waits(superFunds()[fund]!.type));
  }
  reward128Red(): number {
    return this.redOf(0);
  }
  reward328Red(): number {
    return this.redOf(1);
  }
  /** The red dot of a fund among the limited activities. */
  isRed(fund: 128 | 328): number {
    if (!Cache.limitActicitie.isSupfundOpen) return 0;
    return fund === 128 ? this.reward128Red() : this.reward328Red();
  }
}
