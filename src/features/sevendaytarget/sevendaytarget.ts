/*
 * Wires the activity into the game: its cache, proxy, gate, controller and a screen that is loaded
 * on demand. The server's record arrives in initServer, goes into the cache and is then announced,
 * so that the icon, the red dot and an open screen can follow it.
 */
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { ClockManager } from '#core/time/ClockManager';
import { NetEventName } from '#net/NetEventName';
import { CMD_ACTIVE_SEVEND_DAY_TARGET } from '#protocol/target';
import { DAYS } from '#rules/activities/sevenDays';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { checkShowIcon } from '#widgets/homeIcons';
import { IconResId } from '#widgets/IconResId';
import { SevenDayTargetCache } from './SevenDayTargetCache';
import { SevenDayTargetProxy } from './SevenDayTargetProxy';

declare module '#core/cache/Cache' {
  interface Caches {
    sevenTarget: SevenDayTargetCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    sevenDayTarget: SevenDayTargetProxy;
  }
}

class SevenDayTargetController extends BaseController {
  /**
   * The judge asks missionTypeRed without a day or a type, whereas the screen passes a day, and
   * for its tabs a type as well.
   */
  protected override redRegList: BaseController['redRegList'] = {
    [IconResId.SevenDayTarget]: [
      { caller: Cache.sevenTarget, judge: () => Cache.sevenTarget.missionTypeRed() },
      [NetEventName.SevenTargetReward, LocalEventName.MissionStatusUpdate, LocalEventName.DateUpdate],
    ],
  };

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    this.addMsg(CMD_ACTIVE_SEVEND_DAY_TARGET, (info) => {
      // The cache takes the record before SevenTargetReward goes out, because an open screen reads
      // the cache again when it hears that event.
      Cache.sevenTarget.hear('sSevenDayTarget', info, LocalEventName.SevenDayTargetInfo);
      Dispatcher.event(NetEventName.SevenTargetReward);
    });
  }
  override addListenerOnInit(): void {
    checkShowIcon(this.moduleType, IconResId.SevenDayTarget, [LocalEventName.SevenDayTargetInfo]);
    // Passes a change of date on under the activity's own event, which is the one the open module
    // redraws on.
    Dispatcher.on(LocalEventName.DateUpdate, this, () => Dispatcher.event(LocalEventName.SevenDayTargetDateUpdate));
  }
}

contribute({
  gates: {
    // The last day still counts, hence <=. Without the server's record the gate stays shut,
    // whatever the day.
    SevenDayTarget: () => ClockManager.inst.roleCreateDayNum <= DAYS && !!Cache.sevenTarget.sSevenDayTarget,
  },
  caches: { sevenTarget: SevenDayTargetCache },
  proxies: { sevenDayTarget: SevenDayTargetProxy },
  controllers: { SevenDayTarget: SevenDayTargetController },
  screens: { SevenDayTarget: () => import('./screens') },
});
