/*
 * Connects the discount packs to the rest of the client: their cache, their requests, the
 * controller and the entries that register them. A server message replaces the stored record as a
 * whole, then tellChange sends an event so that listeners read the cache again. The list of packs
 * is worked out at each read, so a pack that ends needs no message, only another event, for which
 * the controller sets a timer.
 */
import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { Dispatcher } from '#core/events/Dispatcher';
import type { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { discountGiftTable } from '#core/tables/t_discount_gift';
import { ClockManager } from '#core/time/ClockManager';
import { NetEventName } from '#net/NetEventName';
import {
  CMD_DISCOUNT_GIFT,
  CMD_NEW_DISCOUNT_GIFT,
  RPC_DiscountGift_Proxy,
  type SDiscountGift,
} from '#protocol/welfare';
import { type DiscountOffer, endOf, HugeDiscountGiftUtil } from '#rules/recharge/HugeDiscountGiftUtil';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { checkShowIcon } from '#widgets/homeIcons';
import { IconResId } from '#widgets/IconResId';
import { whenFree } from '#widgets/whenFree';

/**
 * Adds the type of Cache.hugeDiscountGift; the class behind it is registered under the same key in
 * contribute below, and the two have to agree.
 */
declare module '#core/cache/Cache' {
  interface Caches {
    hugeDiscountGift: HugeDiscountGiftCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    hugeDiscountGift: HugeDiscountGiftProxy;
  }
}

const { HugeDiscountGifInfo, HugeDiscountGiftNew } = NetEventName;

class HugeDiscountGiftCache extends CacheBase {
  discountGifts?: SDiscountGift;

  /** Packs that can be bought now, the newest last. */
  get offers(): DiscountOffer[] {
    // Both fallbacks lead to an empty list, so this can be read before the first message. Packs
    // that began at the same time are ordered by id, which keeps their places the same from one
    // read to the next.
    const { showGift = {} } = HugeDiscountGiftUtil.getNowShowData(this.discountGifts) ?? {};
    return Object.values(showGift)
      .flatMap((gift): DiscountOffer[] => {
        // A gift whose id has no row in the table is dropped, so every offer has a row to show.
        const row = discountGiftTable.get(gift.id);
        return row ? [{ row, gift }] : [];
      })
      .sort((a, b) => a.gift.beginTime - b.gift.beginTime || a.row.id - b.row.id);
  }
}

class HugeDiscountGiftProxy {
  endGift(): void {
    RPC_DiscountGift_Proxy.async_endGiftBuy(this, null, null);
  }
  keepGift(): void {
    RPC_DiscountGift_Proxy.async_keepGift(this, null, null);
  }
}

class HugeDiscountGiftController extends BaseController {
  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    const keep = (gifts: SDiscountGift): void => {
      // Stored before the change is told, because tellChange and its listeners read the cache.
      Cache.hugeDiscountGift.discountGifts = gifts;
      this.tellChange();
    };
    this.addQueryMsg(CMD_DISCOUNT_GIFT, keep);
    // Both messages store the record, but only this one brings up the window. That waits for
    // whenFree, while the events go out at once.
    this.addMsg(CMD_NEW_DISCOUNT_GIFT, (gifts) => {
      keep(gifts);
      Dispatcher.event(HugeDiscountGiftNew);
      // the server announces a victory before the battle on the screen has ended; an open window shows them already
      if (!this.isShow) whenFree(this, () => this.present());
    });
  }
  /** Waits for the end of the next pack: the server doesn't announce it. */
  private tellChange(): void {
    // Without packs Math.min gives Infinity, so the test below sets no timer.
    const next = Math.min(...Cache.hugeDiscountGift.offers.map(endOf));
    // A message may come while a timer is still waiting; clearing it first leaves one at most.
    ClockManager.inst.clearCallLater(this, this.tellChange);
    // Wakes just past the end, at 5001 for a pack that ends at 5000. The call then looks for the
    // next end and sets the timer again, so one timer serves the packs in turn.
    if (Number.isFinite(next)) ClockManager.inst.addCallLater(next + 1, this, this.tellChange);
    Dispatcher.event(HugeDiscountGifInfo);
  }
  private present(): void {
    // Asked only once the wait is over, since the packs may have run out in the meantime.
    if (ModuleUtil.isModuleOpen(this.moduleType, null, false)) ViewManager.showView(this.moduleType);
  }
  override addListenerOnInit(): void {
    checkShowIcon(this.moduleType, IconResId.HugeDiscountGift, [HugeDiscountGifInfo, HugeDiscountGiftNew]);
  }
}

// The module counts as open while at least one pack is on offer. The window is imported on demand,
// and screens.ts registers it under the same HugeDiscountGift key.
contribute({
  gates: { HugeDiscountGift: () => !!Cache.hugeDiscountGift.offers.length },
  caches: { hugeDiscountGift: HugeDiscountGiftCache },
  proxies: { hugeDiscountGift: HugeDiscountGiftProxy },
  controllers: { HugeDiscountGift: HugeDiscountGiftController },
  manners: { HugeDiscountGift: { inTutorial: false, staysOpen: true } },
  screens: { HugeDiscountGift: () => import('./screens') },
});
