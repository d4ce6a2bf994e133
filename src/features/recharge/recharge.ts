/*
 * Registers the recharge feature with the rest of the game when it is imported. It extends the
 * shared types for proxies and for opening screens, adds two mission counters, and contributes the
 * gates, cache, proxy and controller at once. The screens come through a dynamic import, so their
 * code is loaded only when they are asked for.
 */
import { Cache } from '#core/cache/Cache';
import { Paramas } from '#core/run/Paramas';
import type { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import type { GrowUpGiftRow } from '#core/tables/t_grow_up_gift';
import { ActivityType } from '#rules/activities/ActivityType';
import { Deed } from '#rules/missions/Deed';
import { missionCounts } from '#rules/missions/MissionUtil';
import { YUAN } from '#rules/recharge/PayType';
import { RechargeCache } from '#rules/recharge/RechargeCache';
import { contribute } from '#ui/contribute';
import { RechargeController } from './RechargeController';
import { RechargeProxy } from './RechargeProxy';

/**
 * Gives GameProxy.recharge its type; the object itself comes from the proxies entry below, under
 * the same key.
 */
declare module '#net/GameProxy' {
  interface Proxies {
    recharge: RechargeProxy;
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    /** A custom gift, and which of its two items is chosen first. */
    [PanelType.CustomGIftSelectWindow]: [gift: GrowUpGiftRow, slot: number];
    [ModuleType.Recharge]: { backCB?: () => void };
    [PanelType.RechargeRechargeView]: { backCB?: () => void } | null;
    [PanelType.RechargePrivilegeShopView]: { index: number };
  }
}

// Read from the cache at each call, so the count follows later pushes. Before the recharge info
// has arrived it is 0.
missionCounts.set(Deed.Recharge, () => (Cache.recharge.sRechargeInfo?.totalRecharge ?? 0) / YUAN);
missionCounts.set(Deed.RechargeToday, () => (Cache.recharge.sRechargeInfo?.todayRecharge ?? 0) / YUAN);
contribute({
  gates: { Recharge: () => !Paramas.closeYuanBaoRelated, RechargeGrowUpView: ActivityType.OptionalGifts },
  caches: { recharge: RechargeCache },
  proxies: { recharge: RechargeProxy },
  controllers: { Recharge: RechargeController },
  screens: { Recharge: () => import('./screens') },
});
