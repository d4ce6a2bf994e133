import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { type FirstRechargeRow, firstRechargeTable } from '#core/tables/t_first_recharge';
import { DateUtil } from '#core/time/DateUtil';
import type { SFirstRechargeData } from '#protocol/recharge';
import { FirstRecharge } from '#rules/recharge/firstRecharge';
import { YUAN } from '#rules/recharge/PayType';
import { ModuleUtil } from '#ui/views/ModuleUtil';

/** Rewards for the day's first payments, and for the total amount ever paid. */
export class FirstRechargeCache extends CacheBase {
  sFirstRechargeData?: SFirstRechargeData;
  /** The player looked at a hero; afterwards the same tier is shown again. */
  superFirstToHero = false;

  get dayRows(): readonly FirstRechargeRow[] {
    return firstRechargeTable.where({ type: FirstRecharge.Day });
  }
  /** The first row of each tier. */
  private get tiers(): FirstRechargeRow[] {
    const rows = firstRechargeTable.where({ type: FirstRecharge.Super });
    return rows.filter(({ amount }, i) => amount !== rows[i - 1]?.amount);
  }
  /** By the amount of a tier, whether it is shown. */
  get viewOpenState(): Record<number, boolean> {
    return Object.fromEntries(this.tiers.map(({ amount, hidden }) => [amount, !hidden]));
  }
  get superTiers(): FirstRechargeRow[] {
    return this.tiers.filter(({ hidden }) => !hidden);
  }
  superRows(amount: number): FirstRechargeRow[] {
    return firstRechargeTable.where({ amount }).filter(({ type }) => type === FirstRecharge.Super);
  }

  isGetReward(id: number): boolean {
    return !!this.sFirstRechargeData?.rewardState[id];
  }
  /** Days since a tier was reached, counting that day as 1; 0 while it isn't reached. */
  getRechargeFromDay(amount: number): number {
    const time = this.sFirstRechargeData?.time[amount * YUAN];
    return time ? DateUtil.getDayNum(time) : 0;
  }
  isReached({ type, amount }: FirstRechargeRow): boolean {
    const info = Cache.recharge.sRechargeInfo;
    const paid = type === FirstRecharge.Day ? info?.todayRecharge : info?.totalRecharge;
    return !!paid && paid >= amount * YUAN;
  }
  claimable(amount: number): FirstRechargeRow[] {
    const day = this.getRechargeFromDay(amount);
    return this.superRows(amount).filter((row) => this.isReached(row) && row.day <= day && !this.isGetReward(row.id));
  }
  getCanGetRewardNum(amount: number): number {
    return this.claimable(amount).length;
  }

  /** Where it is so, the icon goes. */
  isAllGetSuperRecharge(): boolean {
    const isAll = firstRechargeTable.where({ type: FirstRecharge.Super }).every(({ id }) => this.isGetReward(id));
    if (isAll) Dispatcher.event(LocalEventName.SuperFirstRechargeIconHide);
    return isAll;
  }
  allGet(): boolean {
    return this.dayRows.every(({ id }) => this.isGetReward(id));
  }
  getDayRechargeRed(): number {
    if (!ModuleUtil.isModuleOpen(ModuleType.dayFisrtRecharge, null, false)) return 0;
    return Number(this.dayRows.some((row) => this.isReached(row) && !this.isGetReward(row.id)));
  }
}
