/*
 * Sets up the limited sale outside its window: the cache with the bought counts, the purchase
 * request, the home icon and the red dot. The server's message is stored through the cache's hear
 * together with the event on which the window redraws its list. The red dot is on while the sale
 * is open to the player and the seen mark is missing, and the window sets that mark through
 * markSeen. Buying a pack is an ordinary recharge that carries the pack's id.
 */
import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import type { LimitBuyRow } from '#core/tables/t_limit_buy';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { CMD_ACTIVE_LIMIT_BUY, type SLimitBuy } from '#protocol/fund';
import { ActivityType } from '#rules/activities/ActivityType';
import { PayType } from '#rules/recharge/PayType';
import { RechargeConfig, RechargeRewardType } from '#rules/recharge/RechargeConfig';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { checkShowIcon } from '#widgets/homeIcons';
import { IconResId } from '#widgets/IconResId';

/**
 * This adds only the type. The object itself comes from the contribute call at the end, so the
 * name has to be the same in both places.
 */
declare module '#core/cache/Cache' {
  interface Caches {
    newServerLimitBuy: NewServerLimitBuyCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    newServerLimitBuy: NewServerLimitBuyProxy;
  }
}

/** The mark stored for players who have opened the offer. */
const SEEN = 6;
/**
 * Here newServerLimitBuy is the name of an event, not the cache or the proxy of the same name.
 */
const { newServerLimitBuy, AddActivity, DelActivity, ActiveTemplateListSets, PlayerLevelUpdate } = NetEventName;

/** Three packs for the first days of a server. */
class NewServerLimitBuyCache extends CacheBase {
  /**
   * Undefined until the server has sent its data. The window tests for this, while boughtOf
   * answers 0.
   */
  newServerLimitBuyInfo?: SLimitBuy;

  boughtOf({ id }: LimitBuyRow): number {
    return this.newServerLimitBuyInfo?.buyTimes[id] ?? 0;
  }
  isHaveRed(): number {
    const isOpen = ModuleUtil.isModuleOpen(ModuleType.NewServerLimitBuy, null, false);
    // The answer is 1 or 0, since a red dot is judged by a number.
    return Number(isOpen && !Cache.setting.getRedPointDone(SEEN));
  }
  markSeen(): void {
    // The window calls this on each update, so the setting is written only the first time.
    if (!Cache.setting.getRedPointDone(SEEN)) Cache.setting.setRedPointDone(SEEN, true);
  }
}

class NewServerLimitBuyProxy {
  buyLimitGift(id: number): void {
    // The id is used twice: to find the recharge entry that belongs to the pack, and as the
    // product id sent with the payment.
    GameProxy.recharge.recharge(RechargeConfig.getCfgByTypeAndNum(RechargeRewardType.newServerLimitBuy, id), {
      payType: PayType.NewServerLimitBuy,
      payParams: { productId: id },
    });
  }
}

class NewServerLimitBuyController extends BaseController {
  /**
   * The entry pairs a judge with the events after which the red dot is judged again. The judge is
   * passed without its object, so the caller beside it has to supply this. The cache must exist
   * before the controller is constructed, because this field reads it then.
   */
  protected override redRegList: BaseController['redRegList'] = {
    [ModuleType.NewServerLimitBuy]: [
      { caller: Cache.newServerLimitBuy, judge: Cache.newServerLimitBuy.isHaveRed },
      [LocalEventName.SettingUpdate, ActiveTemplateListSets, AddActivity, DelActivity, PlayerLevelUpdate],
    ],
  };

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    this.addQueryMsg(CMD_ACTIVE_LIMIT_BUY, (info) =>
      Cache.newServerLimitBuy.hear('newServerLimitBuyInfo', info, newServerLimitBuy),
    );
  }
  override addListenerOnInit(): void {
    checkShowIcon(this.moduleType, IconResId.NewServerLimitBuy);
  }
}

// The window's code sits behind a dynamic import, so it is loaded only when the screens are asked
// for.
contribute({
  gates: { NewServerLimitBuy: ActivityType.LimitBuy },
  caches: { newServerLimitBuy: NewServerLimitBuyCache },
  proxies: { newServerLimitBuy: NewServerLimitBuyProxy },
  controllers: { NewServerLimitBuy: NewServerLimitBuyController },
  screens: { NewServerLimitBuy: () => import('./screens') },
});
