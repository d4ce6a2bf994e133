/*
 * Wires the offer into the game: its state, its server calls, its controller and a screen that is
 * imported on demand. A push from the server fills the cache; after that the controller follows
 * the two screens that sell diamonds, closing the offer when one of them opens and showing it
 * again when one is hidden. The window and the controller share the flag touched, without which a
 * visible offer refuses to close.
 */
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { CMD_FAILURE_GIFT_DATA, RPC_FailureGift_Proxy } from '#protocol/welfare';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import { FailGiftCache } from './FailGiftCache';

declare module '#core/cache/Cache' {
  interface Caches {
    failGift: FailGiftCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    failGift: FailGiftProxy;
  }
}

class FailGiftProxy {
  setIsOpenViewToday(): void {
    RPC_FailureGift_Proxy.async_setOpenedState(this, null, null);
  }
  buyGift(id: number, bought: () => void): void {
    RPC_FailureGift_Proxy.async_buyFailureGift(this, bought, null, id);
  }
}

class FailGiftController extends BaseController {
  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Three);
  }
  override initServer(): void {
    this.addQueryMsg(CMD_FAILURE_GIFT_DATA, ({ isOpened }) => {
      // Each push starts the offer afresh: a purchase or an answer noted earlier is forgotten.
      Object.assign(Cache.failGift, { hasOpen: isOpened, hasBuy: false, touched: false });
    });
  }
  override addListenerOnInit(): void {
    const sellsDiamonds = (module: number): boolean =>
      module === ModuleType.Recharge || module === ModuleType.NewServerExclusive;
    Dispatcher.on(LocalEventName.ModuleShowed, this, (module: number) => {
      // Sales screens opened while no offer is visible set nothing, so no offer pops up after
      // them.
      if (!this.isShow || !sellsDiamonds(module)) return;
      // This has to precede hide(), which would otherwise refuse because touched is still false.
      Object.assign(Cache.failGift, { gotoRecharge: true, touched: true });
      this.hide();
    });
    Dispatcher.on(LocalEventName.ModuleHided, this, (module: number) => {
      // The flag is cleared before the offer shows, so one departure brings it back once.
      if (!sellsDiamonds(module) || !Cache.failGift.gotoRecharge) return;
      // it waits for an answer again, also when he leaves for more diamonds
      Object.assign(Cache.failGift, { gotoRecharge: false, touched: false });
      ViewManager.showView(ModuleType.FailGift);
    });
  }
  override hide(data?: unknown): void {
    if (!this.isShow || Cache.failGift.touched) super.hide(data);
  }
}

contribute({
  caches: { failGift: FailGiftCache },
  proxies: { failGift: FailGiftProxy },
  controllers: { FailGift: FailGiftController },
  manners: { FailGift: { inTutorial: false } },
  screens: { FailGift: () => import('./screens') },
});
