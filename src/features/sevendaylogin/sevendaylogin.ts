/*
 * Ties the login rewards into the game: their cache, proxy, controller and gate, and screens that
 * are imported on demand. The server's message about the claims goes into the cache, and the
 * events sent with it let the red dot and an open window follow. The controller also brings the
 * player back to the tip window after a look at a hero.
 */
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { NetEventName } from '#net/NetEventName';
import { CMD_PLAYER_SEVENDAYLOGIN } from '#protocol/signin';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import type { ViewFromData } from '#ui/views/ViewFromData';
import { checkShowIcon } from '#widgets/homeIcons';
import { IconResId } from '#widgets/IconResId';
import { SevenDayLoginCache } from './SevenDayLoginCache';
import { SevenDayLoginProxy } from './SevenDayLoginProxy';

declare module '#core/cache/Cache' {
  interface Caches {
    sevenDayLogin: SevenDayLoginCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    sevenDayLogin: SevenDayLoginProxy;
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    /** The day whose reward is shown. */
    [PanelType.SevenDayLoginTipWindow]: number;
  }
}

class SevenDayLoginController extends BaseController {
  /**
   * `judge` is handed over without its object, so `caller` names the cache that it needs as
   * `this`. The events are those that can change its result: a claim, new data or a new day.
   */
  protected override redRegList: BaseController['redRegList'] = {
    [IconResId.SevenDayLogin]: [
      { caller: Cache.sevenDayLogin, judge: Cache.sevenDayLogin.redGetReward },
      [NetEventName.sevenDayLoginGetReward, LocalEventName.SevenDayLoginInfo, LocalEventName.DateUpdate],
    ],
  };

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    this.addQueryMsg(CMD_PLAYER_SEVENDAYLOGIN, (info) => {
      Cache.sevenDayLogin.hear('sPlayerSevenDayLogin', info, LocalEventName.SevenDayLoginInfo);
      // Sent after the data is stored, because the window rebuilds its list from the cache when it
      // hears this.
      Dispatcher.event(NetEventName.sevenDayLoginGetReward);
    });
  }
  override addListenerOnInit(): void {
    checkShowIcon(this.moduleType, IconResId.SevenDayLogin, [LocalEventName.SevenDayLoginInfo]);
    // after a look at a hero, the window opens again on the same day
    Dispatcher.on(LocalEventName.HeroIllustrationClosed, this, (from?: ViewFromData) => {
      // The tip window put the day into `extData` when it opened the book of heroes; visits that
      // began in another module are ignored.
      if (from?.moduleType === ModuleType.SevenDayLogin)
        ViewManager.showView(ModuleType.SevenDayLogin, PanelType.SevenDayLoginTipWindow, Number(from.extData?.day));
    });
  }
}

// The gate is a function, so the cache is read when it is asked. It is shut until the claims are
// known, and again once there are as many claims as rows in the table.
contribute({
  gates: { SevenDayLogin: () => Cache.sevenDayLogin.isLeft },
  caches: { sevenDayLogin: SevenDayLoginCache },
  proxies: { sevenDayLogin: SevenDayLoginProxy },
  controllers: { SevenDayLogin: SevenDayLoginController },
  screens: { SevenDayLogin: () => import('./screens') },
  manners: { SevenDayLoginTipWindow: { inTutorial: false } },
});
