/*
 * Holds the state of the pack, decides when it is offered and when its red dot is lit, and
 * connects both to the server. A server message fills the cache and posts an event; the home icon,
 * the red dot and the open window depend on that event and on mission updates. The same isOffered
 * rule serves as the gate of the screen and as the reason to close it, so both follow from one
 * place.
 */
import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { post } from '#core/events/post';
import type { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { type MissionRow, missionTable } from '#core/tables/t_mission';
import { NetEventName } from '#net/NetEventName';
import { CMD_ACTIVE_ONE_RMB_SNAPPED } from '#protocol/giftpack';
import { NetProxy } from '#protocol/NetProxy';
import type { SIntIntPair } from '#protocol/value';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import { ActiveTemplateUtil } from '#rules/activities/ActiveTemplateUtil';
import { ActivityType } from '#rules/activities/ActivityType';
import { MissionType } from '#rules/missions/MissionType';
import { MissionUtil } from '#rules/missions/MissionUtil';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';
import { checkShowIcon } from '#widgets/homeIcons';
import { IconResId } from '#widgets/IconResId';

declare module '#core/cache/Cache' {
  interface Caches {
    oneRMBSnapped: OneRMBSnappedCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    oneRMBSnapped: OneRMBSnappedProxy;
  }
}

const { OneRMBSnapped, RechargeInfo, DelActivity } = NetEventName;
const { MissionStatusUpdate } = LocalEventName;

/** A pack for one yuan, with a reward on each of three days. */
class OneRMBSnappedCache extends CacheBase {
  isBuy = false;
  rewardGet = false;

  /**
   * Looked up in the mission table on each read; the rows hold no progress, which MissionUtil
   * answers by id.
   */
  get missions(): readonly MissionRow[] {
    return missionTable.where({ type: MissionType.Snapped });
  }
  /** Offered to players who have paid before. What was bought can still be claimed when the activity is over. */
  get isOffered(): boolean {
    const isOpen = ActiveTemplateUtil.isOpenActiveTemplate(ActivityType.Snapped);
    // While the activity runs, a payment of any size is enough, even after everything was claimed.
    // A total of 0 or recharge info that hasn't arrived falls through to the rule for buyers.
    if (isOpen && Cache.recharge.sRechargeInfo?.totalRecharge) return true;
    // After the end, a buyer who took the first reward but has one uncommitted mission still sees
    // the pack; once that is committed, it disappears.
    return this.isBuy && (!this.rewardGet || this.missions.some(({ id }) => !MissionUtil.hasCommited(id)));
  }
  /**
   * Counts just what can be taken now, unlike isOffered, which also counts missions that can't be
   * committed yet. The result is 1 or 0, and always 0 before the purchase.
   */
  updateRed(): number {
    const waits = !this.rewardGet || this.missions.some(({ id }) => MissionUtil.canCommit(id));
    return Number(this.isBuy && waits);
  }
}

class OneRMBSnappedProxy {
  getReward(): void {
    NetProxy.active.async_getOneRMBSnappedReward(this, null, null, ActiveTemplateConfig.getIdBy(ActivityType.Snapped));
  }
}

class OneRMBSnappedController extends BaseController {
  /**
   * Cache.oneRMBSnapped is read while the controller is being constructed, so the cache must exist
   * by then. The caller is given beside the method because updateRed needs its this.
   */
  protected override redRegList: BaseController['redRegList'] = {
    [IconResId.OneRMBSnapped]: [
      { caller: Cache.oneRMBSnapped, judge: Cache.oneRMBSnapped.updateRed },
      [MissionStatusUpdate, OneRMBSnapped, LocalEventName.HomeInitComplete],
    ],
  };

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    // The server sends two numbers: the first tells whether the pack was bought, the second
    // whether the first reward was claimed. Zero means no, anything else yes.
    const told = ({ first, second }: SIntIntPair): void =>
      void Object.assign(Cache.oneRMBSnapped, { isBuy: !!first, rewardGet: !!second });
    this.addQueryMsg(CMD_ACTIVE_ONE_RMB_SNAPPED, post(OneRMBSnapped, told));
  }
  override addListenerOnInit(): void {
    checkShowIcon(this.moduleType, IconResId.OneRMBSnapped, [RechargeInfo, OneRMBSnapped, MissionStatusUpdate]);
    // Each of these can end the offer: the activity goes away, or the last reward is claimed. The
    // check does nothing while the window is hidden.
    for (const event of [DelActivity, OneRMBSnapped, MissionStatusUpdate])
      Dispatcher.on(event, this, () => {
        if (this.isShow && !Cache.oneRMBSnapped.isOffered) ViewManager.hideView(this.moduleType);
      });
  }
}

// The screen is imported on request, so the window's code isn't needed for the icon and the dot.
contribute({
  gates: { OneRMBSnapped: () => Cache.oneRMBSnapped.isOffered },
  caches: { oneRMBSnapped: OneRMBSnappedCache },
  proxies: { oneRMBSnapped: OneRMBSnappedProxy },
  controllers: { OneRMBSnapped: OneRMBSnappedController },
  screens: { OneRMBSnapped: () => import('./screens') },
});
