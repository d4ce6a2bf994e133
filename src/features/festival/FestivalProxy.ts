/*
 * Sends the player's actions in the festival to the server. Claims and settings pass no callback,
 * because the controller takes the new state from the server's messages. A summon is different:
 * its answer names what was drawn, and that is shown at once. Packs are paid for through the
 * recharge proxy, with the activity and the product travelling along in payParams.
 */
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { magicSummonPoolItemTable } from '#core/tables/t_magic_summon_pool_item';
import { GameProxy } from '#net/GameProxy';
import { NetProxy } from '#protocol/NetProxy';
import { RewardUtil } from '#rules/items/RewardUtil';
import { PayType } from '#rules/recharge/PayType';
import { RechargeConfig, RechargeRewardType } from '#rules/recharge/RechargeConfig';
import type { Draw } from '#rules/summon/draws';
import { ViewManager } from '#ui/ViewManager';

/** Claims, draws and purchases. The changed state comes as a push. */
export class FestivalProxy {
  async_getAccumRechargeGift(activeId: number, giftId: number): void {
    NetProxy.active.async_getAccumRechargeGift(this, null, null, activeId, giftId);
  }
  async_getAccumLoginReward(activeId: number, id: number): void {
    NetProxy.active.async_getAccumLoginReward(this, null, null, activeId, id);
  }
  async_upgradePassport(activeId: number, num: number): void {
    NetProxy.active.async_upgradePassport(this, null, null, activeId, num);
  }
  async_getPassportReward(activeId: number, id: number): void {
    NetProxy.active.async_getPassportReward(this, null, null, activeId, id);
  }
  async_getAdventureDairyLevelReward(activeId: number, id: number): void {
    NetProxy.active.async_getAdventureDairyLevelReward(this, null, null, activeId, id);
  }
  async_getAdventureDairyRechargeReward(activeId: number, id: number): void {
    NetProxy.active.async_getAdventureDairyRechargeReward(this, null, null, activeId, id);
  }
  async_shareActive(activeId: number): void {
    NetProxy.active.async_shareActive(this, null, null, activeId);
  }
  async_exchangeReward(activeId: number, code: number): void {
    NetProxy.active.async_exchangeReward(this, null, null, activeId, code);
  }
  async_setUPHero(id: number): void {
    NetProxy.magicSummon.async_setUPHero(this, null, null, id);
  }
  async_summon(draw: Draw): void {
    // The answer lists entries of the pool, not items, so each id is looked up and its reward
    // parsed. flatMap joins the results in the order drawn: ten ids whose rewards hold one item
    // each give ten items, and an entry with two items adds both.
    const show = (ids: number[]): void => {
      const items = ids.flatMap((id) => RewardUtil.parseConsumeToItemDatas(magicSummonPoolItemTable.get(id)?.reward));
      ViewManager.showView(ModuleType.Pack, PanelType.PackGetItemsWindow, items);
    };
    // show is handed over as the callback, so the window opens with the server's answer and not
    // with the tap.
    NetProxy.magicSummon.async_summon(this, show, null, draw);
  }
  buyPartGift(productId: number, activeId: number): void {
    // The number is fixed at 1: each party pack uses the same recharge entry, and only productId
    // tells the server which pack is meant.
    GameProxy.recharge.recharge(RechargeConfig.getCfgByTypeAndNum(RechargeRewardType.partGift, 1), {
      payType: PayType.PartyGift,
      payParams: { activeId, productId },
    });
  }
  /** Buys a pack; the table lists products and packs in the same order. */
  buyLuckDogGift(productId: number, activeId: number, place: number): void {
    // Here place selects the recharge entry and productId the pack. Nothing compares the two, so
    // the caller has to pass a pair that belongs together; otherwise the player would pay for one
    // pack and name another.
    GameProxy.recharge.recharge(RechargeConfig.getCfgByTypeAndNum(RechargeRewardType.luckDogGift, place), {
      payType: PayType.LuckyPack,
      payParams: { activeId, productId },
    });
  }
}
