/*
 * Stores each message about payments, gifts and the privilege shop in Cache.recharge and then
 * sends an event for the screens. The order matters in every handler: listeners read the cache, so
 * it has to hold the new data before the event goes out. The controller also ties two red dots to
 * their events and lets the shop open only while its gate is open.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { NetEventName } from '#net/NetEventName';
import {
  CMD_ACTIVE_CUSTOM_GIFT,
  CMD_ACTIVE_GROW_UP_GIFT,
  CMD_ACTIVE_GROW_UP_OPTIONAL_GIFT,
  CMD_ACTIVE_NEWBIE_GIFT,
  CMD_ACTIVE_TIMED_GIFT,
  STimedGift,
} from '#protocol/giftpack';
import {
  CMD_PLAYER_RECHARGE_INFO,
  CMD_PLAYER_RECHARGE_REWARD_INFO,
  CMD_RECHARGE_PRIVILEGE_SHOP_DATA,
} from '#protocol/recharge';
import { isGateOpen } from '#rules/gates';
import { BaseController, type ModuleData } from '#ui/controllers/BaseController';
import type { ViewKey } from '#ui/ViewManager';
import { checkShowIcon } from '#widgets/homeIcons';
import { IconResId } from '#widgets/IconResId';
import { RedTip } from '#widgets/reddots/RedTip';

/** Keeps the player's payments and purchases in step with the server. */
export class RechargeController extends BaseController {
  protected override readonly takesEmpty = false;
  /**
   * Each entry pairs a check with the events that bear on it. The caller stands beside the method
   * because a method taken off its object loses `this`. Cache.recharge is read while the
   * controller is being constructed, so it has to exist by then.
   */
  protected override redRegList: BaseController['redRegList'] = {
    [RedTip.MonthCard]: [
      { caller: Cache.recharge, judge: Cache.recharge.isMonthCardRed },
      [NetEventName.WelfareMonthCardInfo],
    ],
    [RedTip.PrivilegeShopFreeGift]: [
      { caller: Cache.recharge, judge: Cache.recharge.isPrivilegeShopFreeGiftRed },
      [NetEventName.RechargePrivilegeShopInfo, NetEventName.PlayerLevelUpdate],
    ],
  };

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    const { recharge } = Cache;
    const changed = (event: number): void => Dispatcher.event(event);
    this.addQueryMsg(CMD_PLAYER_RECHARGE_INFO, (info) => {
      // some products only change a page
      if (recharge.sRechargeInfo && info.rechargeCount > recharge.sRechargeInfo.rechargeCount)
        notices.roll(Lang.get('购买成功！'));
      recharge.sRechargeInfo = info;
      changed(NetEventName.RechargeInfo);
    });
    this.addQueryMsg(CMD_PLAYER_RECHARGE_REWARD_INFO, (info) => {
      recharge.sRechargeRewardInfo = info;
      changed(NetEventName.RechargeRewardInfo);
    });
    this.addQueryMsg(CMD_RECHARGE_PRIVILEGE_SHOP_DATA, (info) => {
      recharge.sRechargePrivilegeShopInfo = info;
      changed(NetEventName.RechargePrivilegeShopInfo);
    });
    this.addQueryMsg(CMD_ACTIVE_NEWBIE_GIFT, (info) => {
      recharge.sRechargeNewbieGiftInfo = info;
      changed(NetEventName.NewbieGiftInfo);
    });
    this.addQueryMsg(CMD_ACTIVE_TIMED_GIFT, ({ timedGift_Info }) => {
      // the push may only hold the gifts that changed
      recharge.sRechargeSuperDiscountGiftInfo ??= new STimedGift();
      // Merges by key, so gifts the message leaves out stay: with 1 and 2 stored, a message
      // holding only 2 replaces 2 and keeps 1. Assigning the whole message, as the other handlers
      // do, would lose them.
      Object.assign(recharge.sRechargeSuperDiscountGiftInfo.timedGift_Info, timedGift_Info);
      changed(NetEventName.SuperDiscountGiftInfo);
    });
    this.addQueryMsg(CMD_ACTIVE_GROW_UP_OPTIONAL_GIFT, (info) => {
      recharge.growUpOptionaInfo = info;
      changed(NetEventName.GrowUpOptionaInfo);
    });
    this.addQueryMsg(CMD_ACTIVE_CUSTOM_GIFT, (info) => {
      recharge.sCustomGift = info;
      // This event and the one for the grow-up gift are from LocalEventName, unlike the others
      // here, so a listener has to use that enum.
      changed(LocalEventName.CustomListUpadte);
    });
    this.addQueryMsg(CMD_ACTIVE_GROW_UP_GIFT, (info) => {
      recharge.sGrowUpGift = info;
      changed(LocalEventName.GrowUpGiftUpdate);
    });
  }
  override addListenerOnInit(): void {
    // Activities that come, go or change can alter which views are open, so all three events lead
    // to the same update. The cache is passed as the caller to keep `this` right.
    const { ActiveTemplateListSets, AddActivity, DelActivity } = NetEventName;
    for (const event of [ActiveTemplateListSets, AddActivity, DelActivity])
      Dispatcher.on(event, Cache.recharge, Cache.recharge.updateViewOpenState);
    checkShowIcon(this.moduleType, IconResId.Recharge);
  }
  /** Many a button leads here, also where nothing may speak of the currency that is sold. */
  override show(data: ModuleData | null = null, before?: readonly ViewKey[]): void {
    // Indexing the enum with its number gives the module's name, so the gate is asked by name and
    // number. If it is closed, the base class is never reached and no view is requested.
    if (isGateOpen(ModuleType[this.moduleType], this.moduleType, true)) super.show(data, before);
  }
}
