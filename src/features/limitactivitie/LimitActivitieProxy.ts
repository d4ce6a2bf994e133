/*
 * Sends the requests of the activity screens to the server through NetProxy. Apart from the
 * ranking, a request leaves its callbacks null and gives the caller no result: the controller
 * stores the pushes that follow, and the views redraw on its events. The arguments go out as they
 * come in, so whatever should be checked first is up to the caller.
 */
import { Dispatcher } from '#core/events/Dispatcher';
import { NetEventName } from '#net/NetEventName';
import { NetProxy } from '#protocol/NetProxy';
import type { SDianShiCoinRank } from '#protocol/target';

/**
 * Gives the event its payload type, so the compiler checks what is raised and what listeners
 * receive.
 */
declare module '#core/events/Dispatcher' {
  interface Events {
    [NetEventName.DianShiCoinRank]: [ranking: SDianShiCoinRank];
  }
}

/** Claims and exchanges. The changed state comes as a push. */
export class LimitActivitieProxy {
  /** Asks for the state of an activity anew; it comes as a push, too. */
  getActiveTemplateData(activeId: number): void {
    NetProxy.active.async_queryActiveTemplateData(this, null, null, activeId);
  }
  getUpLevelGiftReward(activeId: number, level: number): void {
    NetProxy.active.async_getUpLevelGiftReward(this, null, null, activeId, level);
  }
  redemptionLimitedTimeRedemptionItem(activeId: number, id: number, count: number): void {
    NetProxy.active.async_redemptionLimitedTimeRedemptionItem(this, null, null, activeId, id, count);
  }
  fireProtectionExchange(activeId: number, id: number, count: number): void {
    NetProxy.active.async_fireProtectionExchange(this, null, null, activeId, id, count);
  }
  getDianShiCoinReward(activeId: number, stage: number): void {
    NetProxy.active.async_getDianShiCoinReward(this, null, null, activeId, stage);
  }
  /** Asks for the ranking. It comes with an event, best first; the server sends it in reverse order. */
  getDianShiCoinRank(activeId: number, num = 0): void {
    // The reversal works in place on the array of the answer, so the event hands over that same
    // record, already sorted. Places that arrive as 3, 2, 1 go out as 1, 2, 3, and a listener that
    // reversed them again would undo this.
    const tell = (ranking: SDianShiCoinRank): void => {
      ranking.rank.reverse();
      Dispatcher.raise(NetEventName.DianShiCoinRank, ranking);
    };
    NetProxy.active.async_getDianShiCoinRank(this, tell, null, activeId, num);
  }
  getAccumRechargeGift(activeId: number, index: number): void {
    NetProxy.active.async_getAccumRechargeRewards(this, null, null, activeId, index);
  }
  getDailyRechargeGift(activeId: number, index: number): void {
    NetProxy.active.async_getDayRechargeReward(this, null, null, activeId, index);
  }
  getSeriesRechargeGift(activeId: number, index: number): void {
    NetProxy.active.async_getContinousTopUpRebates(this, null, null, activeId, index);
  }
  getHeroGatherReward(activeId: number, giftId: number): void {
    NetProxy.active.async_herosGatherExchange(this, null, null, activeId, giftId);
  }
  /**
   * Takes the id of a reward row, not that of an activity as the other claims do.
   * LimitBlackWeekCardItem checks purchase, day and order before it calls this.
   */
  getBlackWeekCardReward(id: number): void {
    NetProxy.blackWeekCard.async_getReward(this, null, null, id);
  }
}
