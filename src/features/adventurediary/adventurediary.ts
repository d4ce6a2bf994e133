/*
 * Connects the adventure diary to the game: its cache, its reward requests and the controller for
 * its home icon and red dot. Server messages for CMD_ACTIVE_ADVENTRUE_DAIRY go to the cache's hear
 * method together with the AdventureDiaryInfo event name, and the windows redraw on that event.
 * The contribute call at the end registers the parts when this module loads.
 */
import { Cache } from '#core/cache/Cache';
import { LocalEventName } from '#core/events/LocalEventName';
import type { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { NetEventName } from '#net/NetEventName';
import { requestFail } from '#net/requestFail';
import { CMD_ACTIVE_ADVENTRUE_DAIRY } from '#protocol/festival';
import { NetProxy } from '#protocol/NetProxy';
import { ActivityType } from '#rules/activities/ActivityType';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { checkShowIcon } from '#widgets/homeIcons';
import { IconResId } from '#widgets/IconResId';
import { AdventureDiaryCache } from './AdventureDiaryCache';

/**
 * Adds the key to the shared cache type. This is typing alone; the instance comes from the caches
 * entry in contribute below.
 */
declare module '#core/cache/Cache' {
  interface Caches {
    adventureDiary: AdventureDiaryCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    adventureDiary: AdventureDiaryProxy;
  }
}

/**
 * Both requests do nothing while activeId is 0, and both pass null as the success callback. Views
 * therefore redraw through AdventureDiaryInfo, not through the answer to the claim.
 */
class AdventureDiaryProxy {
  getLevelReward(activeId: number, id: number): void {
    if (activeId) NetProxy.active.async_getAdventureDairyLevelReward(this, null, requestFail, activeId, id);
  }
  getRechargeReward(activeId: number, id: number): void {
    if (activeId) NetProxy.active.async_getAdventureDairyRechargeReward(this, null, requestFail, activeId, id);
  }
}

class AdventureDiaryController extends BaseController {
  /**
   * The judge is handed over without its object, so caller has to accompany it to serve as `this`.
   * Cache.adventureDiary is read while the controller is being constructed and must exist by then.
   */
  protected override redRegList: BaseController['redRegList'] = {
    [IconResId.AdventureDiary]: [
      { caller: Cache.adventureDiary, judge: Cache.adventureDiary.isModuleHaveRed },
      [
        NetEventName.AdventureDiaryInfo,
        LocalEventName.MissionStatusUpdate,
        NetEventName.ActiveTemplateListSets,
        NetEventName.AddActivity,
        NetEventName.DelActivity,
      ],
    ],
  };

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    this.addQueryMsg(CMD_ACTIVE_ADVENTRUE_DAIRY, (info) =>
      Cache.adventureDiary.hear('adventureDiaryInfo', info, NetEventName.AdventureDiaryInfo),
    );
  }
  override addListenerOnInit(): void {
    checkShowIcon(this.moduleType, IconResId.AdventureDiary);
  }
}

contribute({
  gates: { AdventureDiary: ActivityType.Diary },
  caches: { adventureDiary: AdventureDiaryCache },
  proxies: { adventureDiary: AdventureDiaryProxy },
  controllers: { AdventureDiary: AdventureDiaryController },
  screens: { AdventureDiary: () => import('./screens') },
});
