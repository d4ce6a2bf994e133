/*
 * Joins the offers for a new server to the rest of the game: the requests for buying and claiming,
 * the rules for red dots, and the gates that decide which tabs are open. The controller stores the
 * server's purchase counts in the cache, and the red dots are judged by methods of that same
 * cache. The views are imported through a function, so their code loads only when the screens are
 * asked for.
 */
import { Cache } from '#core/cache/Cache';
import { LocalEventName } from '#core/events/LocalEventName';
import type { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { requestFail } from '#net/requestFail';
import { CMD_ACTIVE_NEW_SERVER_EXCLUSIVE } from '#protocol/giftpack';
import { NetProxy } from '#protocol/NetProxy';
import { ActivityType } from '#rules/activities/ActivityType';
import { PayType } from '#rules/recharge/PayType';
import { RechargeConfig, RechargeRewardType } from '#rules/recharge/RechargeConfig';
import { GiftCycle } from '#rules/recharge/timedGifts';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { checkShowIcon } from '#widgets/homeIcons';
import { IconResId } from '#widgets/IconResId';
import { RedTip } from '#widgets/reddots/RedTip';
import { NewServerExclusiveCache } from './NewServerExclusiveCache';

declare module '#core/cache/Cache' {
  interface Caches {
    newServerExclusive: NewServerExclusiveCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    /**
     * This key begins with a capital, unlike that of the cache, and must match the key under
     * proxies below.
     */
    NewServerExclusive: NewServerExclusiveProxy;
  }
}

class NewServerExclusiveProxy {
  /** `place` counts from 1: products and packs are listed in the same order. */
  buyNewServerExclusiveGift(giftId: number, activeId: number, place: number): void {
    // The product is found by its position alone, while giftId only travels along in the
    // parameters. The first pack needs place 1; if one list were reordered without the other, a
    // pack would be paired with another pack's product.
    GameProxy.recharge.recharge(RechargeConfig.getCfgByTypeAndNum(RechargeRewardType.newServerExclusive, place), {
      payType: PayType.NewServerExclusive,
      payParams: { activeId, productId: giftId },
    });
  }
  getFreeGift(giftId: number, activeId: number): void {
    // The request takes the activity first, the method takes the gift first. Both are numbers, so
    // the compiler would not notice a swap.
    NetProxy.active.async_getTimedFreeGift(this, null, requestFail, activeId, giftId);
  }
}

const { AddActivity, DelActivity, ActiveTemplateListSets, PlayerLevelUpdate } = NetEventName;
/**
 * A judge asks whether its activity is open, and the timed gifts also compare the player's level,
 * so a change of either has to judge the dots again.
 */
const RUNS = [ActiveTemplateListSets, AddActivity, DelActivity, PlayerLevelUpdate];
/**
 * The daily gifts also depend on the checkpoint reached, hence HandupInfoUpdate; the gift info
 * brings how many of each gift are left.
 */
const GIFTS = [NetEventName.SuperDiscountGiftInfo, NetEventName.HandupInfoUpdate, ...RUNS];

class NewServerExclusiveController extends BaseController {
  /**
   * Each entry pairs a judge with the events after which it is asked again. The four timed dots
   * share one judge and differ in cycle and group: Daily with 1 asks for the second free daily
   * gift. The judges are bare method references, so the caller must be given to keep their `this`.
   * The list is built when the controller is constructed, so the cache must exist by then.
   */
  protected override redRegList: BaseController['redRegList'] = {
    ...Object.fromEntries(
      (
        [
          [RedTip.NewServerExclusiveDaily1, GiftCycle.Daily, 0],
          [RedTip.NewServerExclusiveDaily2, GiftCycle.Daily, 1],
          [PanelType.NewServerExclusiveWeekView, GiftCycle.Weekly, 0],
          [PanelType.NewServerExclusiveMonthView, GiftCycle.Monthly, 0],
        ] as const
      ).map(([dot, ...params]) => [
        dot,
        [{ caller: Cache.newServerExclusive, judge: Cache.newServerExclusive.isDailyWeekMonthGiftRed, params }, GIFTS],
      ]),
    ),
    [PanelType.NewServerExclusiveCustomGiftView]: [
      { caller: Cache.newServerExclusive, judge: Cache.newServerExclusive.isCustomGiftRed },
      [LocalEventName.CustomListUpadte, ...RUNS],
    ],
  };

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    this.addQueryMsg(CMD_ACTIVE_NEW_SERVER_EXCLUSIVE, (info) =>
      Cache.newServerExclusive.hear('newServerExclusiveInfo', info, NetEventName.NewServerExclusiveInfo),
    );
  }
  override addListenerOnInit(): void {
    checkShowIcon(this.moduleType, IconResId.NewServerExclusive);
  }
}

contribute({
  gates: {
    NewServerExclusiveView: ActivityType.NewServerExclusive,
    // A function instead of an activity type, because the daily gifts need a checkpoint as well as
    // a running activity.
    NewServerExclusiveDailyView: () => Cache.newServerExclusive.isDailyGiftOpen(),
    NewServerExclusiveWeekView: ActivityType.WeeklyGifts,
    NewServerExclusiveMonthView: ActivityType.MonthlyGifts,
    NewServerExclusiveCustomGiftView: ActivityType.CustomGifts,
  },
  caches: { newServerExclusive: NewServerExclusiveCache },
  proxies: { NewServerExclusive: NewServerExclusiveProxy },
  controllers: { NewServerExclusive: NewServerExclusiveController },
  screens: { NewServerExclusive: () => import('./screens') },
});
