/*
 * Links the five-star hero window to the server and to the screens that trigger it. The server's
 * pack data goes into the cache together with GetFiveStarHero, the event on which an open window
 * redraws its list. When the Home or Handup module is shown, the controller waits through whenFree
 * and then opens the window, provided the cache calls it due and the module is open to the player.
 */
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { CMD_FIVE_STAR_HERO_GIFT_DATA, RPC_FiveStarHero_Proxy } from '#protocol/welfare';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { whenFree } from '#widgets/whenFree';
import { FiveStarHeroCache } from './FiveStarHeroCache';

declare module '#core/cache/Cache' {
  interface Caches {
    fiveStarHero: FiveStarHeroCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    fiveStarHero: FiveStarHeroProxy;
  }
}

class FiveStarHeroProxy {
  setIsOpenViewToday(): void {
    // Carries no data and waits for no answer; the window sends it after it has closed.
    RPC_FiveStarHero_Proxy.async_setTodayOpenedState(this, null, null);
  }
}

class FiveStarHeroController extends BaseController {
  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    this.addQueryMsg(CMD_FIVE_STAR_HERO_GIFT_DATA, (info) =>
      Cache.fiveStarHero.hear('sFiveStarHeroGift', info, LocalEventName.GetFiveStarHero),
    );
  }
  override addListenerOnInit(): void {
    Dispatcher.on(LocalEventName.ModuleShowed, this, (module: number) => {
      if (module === ModuleType.Home || module === ModuleType.Handup) whenFree(this, () => this.present());
    });
  }
  private present(): void {
    // Both conditions are read inside the whenFree callback, not when the module event arrives, so
    // a window marked as shown in the meantime doesn't open twice.
    if (Cache.fiveStarHero.isDue && ModuleUtil.isModuleOpen(this.moduleType, null, false))
      ViewManager.showView(this.moduleType);
  }
  /** The tutorial may have cancelled the window, so it only counts as shown when it opens. */
  override onShow(): void {
    Cache.fiveStarHero.markShown();
  }
}

contribute({
  caches: { fiveStarHero: FiveStarHeroCache },
  proxies: { fiveStarHero: FiveStarHeroProxy },
  controllers: { FiveStarHero: FiveStarHeroController },
  manners: { FiveStarHero: { inTutorial: false } },
  screens: { FiveStarHero: () => import('./screens') },
});
