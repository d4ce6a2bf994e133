/*
 * Registers the feature with the client: when its tabs are open, its cache, its proxy, its
 * controller and where its screens are found. The declarations add the matching types to the
 * shared interfaces, so Cache.limitActicitie and GameProxy.limitActivitie are typed everywhere.
 * The screens come by a dynamic import, so this registration does not load the views itself.
 */
import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import { ActivityType } from '#rules/activities/ActivityType';
import { contribute } from '#ui/contribute';
import { LimitActiveCache } from './LimitActiveCache';
import { LimitActivitieController } from './LimitActivitieController';
import { LimitActivitieProxy } from './LimitActivitieProxy';

declare module '#core/cache/Cache' {
  interface Caches {
    limitActicitie: LimitActiveCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    limitActivitie: LimitActivitieProxy;
  }
}
/**
 * Fixes the type of the argument with which each of these windows is opened.
 */
declare module '#ui/ViewManager' {
  interface Opens {
    /** The id of the activity. */
    [PanelType.LimitMidasTouchRank]: number;
    [PanelType.LimitMidasTouchReworld]: number;
  }
}

/** The funds also have a screen of their own. */
const hasFunds = (screen: ModuleType | null): boolean =>
  screen === ModuleType.SuperFund || Cache.limitActicitie.isSupfundOpen;

// A gate is either an activity type or a function. The functions read the cache when they are
// called, not while this call is made, which matters because the cache is itself registered in the
// same call.
contribute({
  gates: {
    LimitRiseLevelGiftView: ActivityType.LevelGifts,
    LimitexChangeView: ActivityType.Exchange,
    LimitMidasTouchView: ActivityType.MidasTouch,
    LimitTotalRechargeView: ActivityType.TotalRecharge,
    LimitSeriesRechargeGiftView: ActivityType.RechargeDays,
    LimitDailyRechargeView: () => Cache.limitActicitie.isDailyRechargeOpen,
    LimitTargetView: () => Cache.limitActicitie.isTargetOpen,
    LimitFireProtectView: ActivityType.FireProtection,
    LimitDiscountGiftView: ActivityType.DiscountGifts,
    LimitHeroGatherView: ActivityType.HeroGathering,
    LimitSpiritGodTempleView: ActivityType.Valhalla,
    LimitSkinShopView: () => Cache.limitActicitie.isSkinShopOpen,
    LimitBlackWeekCard: () => Cache.limitActicitie.isOpennBlackWeekCard,
    SuperFund128View: hasFunds,
    SuperFund328View: hasFunds,
    // The fund screen lifts the first condition but not the second: this tab needs isGrowUpOpen
    // there too, while the two tabs above are open on that screen in any case.
    NewServerExclusiveGrowUpView: (screen) => hasFunds(screen) && Cache.limitActicitie.isGrowUpOpen,
  },
  caches: { limitActicitie: LimitActiveCache },
  proxies: { limitActivitie: LimitActivitieProxy },
  controllers: { LimitActivitie: LimitActivitieController },
  screens: { LimitActivitie: () => import('./screens') },
});
