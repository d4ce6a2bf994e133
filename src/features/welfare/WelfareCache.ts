import { Cache } from '#core/cache/Cache';
import { OpenConfig } from '#core/config/OpenConfig';
import { ModuleType } from '#core/screens/ModuleType';
import { monthCardTable } from '#core/tables/t_month_card';
import { type ReferralRewardRow, referralRewardTable } from '#core/tables/t_referral_reward';
import { type TargetRewardRow, targetRewardTable } from '#core/tables/t_target_reward';
import type { SUpgradeFund, SWeekLimitBuy } from '#protocol/fund';
import type { SDailySign } from '#protocol/signin';
import type { SIntIntPair } from '#protocol/value';
import type { SMonthCardInfo, SMonthCardSingle } from '#protocol/vip';
import type { SReferralReward } from '#protocol/welfare';
import { TabsCache } from '#rules/TabsCache';
import { FUND_TARGETS } from '#rules/welfare/growthFund';
import { MonthCardStatus } from '#rules/welfare/monthCards';
import { WelfareUtil } from './WelfareUtil';

/** The setting that stores that the player has opened the fund. */
export const FUND_LOOKED_AT = 4;

/** The player's sign-in, month cards, fund, subscription and invited friends, as the server sent them. */
export class WelfareCache extends TabsCache {
  readonly moduleType = ModuleType.Welfare;
  dailySign?: SDailySign;
  monthCatdInfo?: SMonthCardInfo;
  sGrowthFund?: SUpgradeFund;
  referralCodeInfo?: SReferralReward;
  weekLimitBuyInfo?: SWeekLimitBuy;
  /** Whether the player has the subscription, and until which day. */
  exclusivePrivilegeInfo?: SIntIntPair;

  // ---- sign-in

  haveWelfareRedPoint(): number {
    const isOpen = OpenConfig.isOpen('Welfare', false) && OpenConfig.isOpen('DailySignView', false);
    return Number(isOpen && WelfareUtil.isCanGet((this.dailySign?.signRewardState.length ?? 0) - 1));
  }

  // ---- month cards

  getMonthCard(type: number): SMonthCardSingle | undefined {
    return this.monthCatdInfo?.cards[type];
  }
  get isSuperMonthCard(): boolean {
    return !!this.getMonthCard(2);
  }
  /** The state of a day's reward, or of the second one that depends on the VIP level. */
  getMonthCardStatus(type: number, isExtra = false): MonthCardStatus {
    const card = this.getMonthCard(type);
    if (!card) return MonthCardStatus.Inactive;
    if (isExtra ? card.extraGot : card.dayGot) return MonthCardStatus.Got;
    const paid = this.monthCatdInfo?.totalRecharge[type] ?? 0;
    const needed = monthCardTable.get(type)?.recharge ?? 0;
    return paid >= needed ? MonthCardStatus.CanGet : MonthCardStatus.Inactive;
  }
  isGetMonthCardReward(type: number, isExtra = false): boolean {
    return this.getMonthCardStatus(type, isExtra) === MonthCardStatus.Got;
  }
  isRedMonthCard(): number {
    const waits = (type: number): boolean => this.getMonthCardStatus(type) === MonthCardStatus.CanGet;
    return Number(OpenConfig.isOpen('Welfare', false) && (waits(1) || waits(2)));
  }

  // ---- growth fund

  /** The rewards of the fund, free and paid. */
  get growthFundData(): readonly TargetRewardRow[] {
    return targetRewardTable.where({ type: FUND_TARGETS });
  }
  isGetGrowFundReward(id: number): boolean {
    return !!this.sGrowthFund?.hasGot.includes(id);
  }
  /** Whether it still has a reward for the player. */
  get isFundLeft(): boolean {
    return !!this.sGrowthFund && this.sGrowthFund.hasGot.length < this.growthFundData.length;
  }
  isRedGrowthFund(): number {
    const fund = this.sGrowthFund;
    if (!fund || !this.isFundLeft) return 0;
    if (!Cache.setting.getRedPointDone(FUND_LOOKED_AT)) return 1;
    const group = fund.hasBrought2 ? 2 : Number(fund.hasBrought);
    const waits = this.growthFundData.some(
      (row) => row.group === group && row.level <= Cache.role.level && !fund.hasGot.includes(row.id),
    );
    return Number(waits);
  }

  // ---- friends who came along

  isCanGetReferralCode(rewardId: number): number {
    return Number((this.referralCodeInfo?.avail[rewardId] ?? 0) > 0);
  }
  /** How many invited friends have reached the level that a reward asks for. */
  getReferralCount(rewardId: number): number {
    const { avail = {}, totalGet = {} } = this.referralCodeInfo ?? {};
    return (avail[rewardId] ?? 0) + (totalGet[rewardId] ?? 0);
  }
  isHasGetReferralCode({ id, count }: ReferralRewardRow): number {
    return Number(this.getReferralCount(id) >= count);
  }
  isRedReferralCode(): number {
    return Number(referralRewardTable.all().some(({ id }) => this.isCanGetReferralCode(id)));
  }

  get isSubscribed(): boolean {
    return !!this.exclusivePrivilegeInfo?.first;
  }
}
