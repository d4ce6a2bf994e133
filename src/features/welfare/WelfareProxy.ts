/*
 * Sends the requests behind the benefit pages and starts the payment for weekly packs. Calls that
 * pass null for the result leave the caller without an answer, so the pages redraw when the pushed
 * state arrives. The referral code and the friend list go the other way: their answer is handed
 * straight to the callback.
 */
import { GameProxy } from '#net/GameProxy';
import type { SMiniPlayer } from '#protocol/cards';
import { NetProxy } from '#protocol/NetProxy';
import { RPC_MonthCard_Proxy } from '#protocol/vip';
import { PayType } from '#rules/recharge/PayType';
import { RechargeConfig, RechargeRewardType } from '#rules/recharge/RechargeConfig';

/** Requests about the benefits; the changed state comes as a push. */
export class WelfareProxy {
  getDailySignReward(): void {
    NetProxy.welfare.async_getDailySignReward(this, null, null);
  }
  getDayReward(type: number, done?: () => void): void {
    RPC_MonthCard_Proxy.async_getDayReward(this, done ?? null, null, type);
  }
  getDayExtraReward(done?: () => void): void {
    RPC_MonthCard_Proxy.async_getExtraReward(this, done ?? null, null);
  }
  getGrowthFundReward(activeId: number, targetId: number): void {
    NetProxy.active.async_getUpgradeFundRewards(this, null, null, activeId, targetId);
  }
  getMyReferralCode(done: (code: string) => void): void {
    NetProxy.referral.async_getReferralCode(this, done, null);
  }
  getReferralReward(rewardId: number): void {
    NetProxy.referral.async_getReferralRewards(this, null, null, rewardId);
  }
  getReferralFriend(done: (friends: SMiniPlayer[]) => void): void {
    NetProxy.referral.async_getReferralFriends(this, done, null);
  }
  inputReferralCode(code: string): void {
    NetProxy.referral.async_inputReferrer(this, null, null, code);
  }
  /**
   * The pack id is used twice: it picks the recharge entry to be paid, and it travels as productId
   * beside the activity, so both tables must use the same id for a pack.
   */
  buyWeekLimitGift(id: number, activeId: number): void {
    GameProxy.recharge.recharge(RechargeConfig.getCfgByTypeAndNum(RechargeRewardType.weekLimitBuy, id), {
      payType: PayType.WeekLimitBuy,
      payParams: { activeId, productId: id },
    });
  }
}
