/*
 * Connects the funds to the server, the red dots and the home icon. A server message fills
 * Cache.superFund.sSuperFund and announces SuperFundUpdateInfo; on that event the red dots are
 * judged again and the icon is checked. The gate at the end opens this module only while fund data
 * is present and the funds aren't offered among the limited activities.
 */
import { Cache } from '#core/cache/Cache';
import { LocalEventName } from '#core/events/LocalEventName';
import type { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import type { TargetRewardRow } from '#core/tables/t_target_reward';
import { NetEventName } from '#net/NetEventName';
import { CMD_ACTIVE_SUPER_FUND } from '#protocol/fund';
import { NetProxy } from '#protocol/NetProxy';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { checkShowIcon } from '#widgets/homeIcons';
import { IconResId } from '#widgets/IconResId';
import { RedTip } from '#widgets/reddots/RedTip';
import { SuperFundCache } from './SuperFundCache';

declare module '#core/cache/Cache' {
  interface Caches {
    superFund: SuperFundCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    superFund: SuperFundProxy;
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    /**
     * The window takes the reward rows themselves as its data, not an object around them.
     */
    [PanelType.SuperFundRewardDecView]: readonly TargetRewardRow[];
  }
}

class SuperFundProxy {
  getSuperFundReward(activeId: number, type: number, targetId: number): void {
    // Both callbacks are null, so nothing here reacts to the outcome of a claim. The cache is
    // filled by the message handler in initServer.
    NetProxy.active.async_getSuperFundRewards(this, null, null, activeId, type, targetId);
  }
}

const { SuperFundUpdateInfo } = NetEventName;
/**
 * These match what the judges depend on: the fund data, the stored mark for having looked at the
 * funds, and the passing of days.
 */
const CHANGES = [SuperFundUpdateInfo, LocalEventName.SettingUpdate, LocalEventName.DateUpdate];

class SuperFundController extends BaseController {
  /**
   * The judges are passed as bare methods and use this inside, so each needs its caller. The first
   * two work without regard to the limited activities; the isRed pair gives 0 while the funds
   * aren't open there. On day 5 with four entries in hasGot, three rewards count as claimed, and 3
   * < 5 lights the dot.
   */
  protected override redRegList: BaseController['redRegList'] = {
    [RedTip.SuperFund128View]: [{ caller: Cache.superFund, judge: Cache.superFund.reward128Red }, CHANGES],
    [RedTip.SuperFund328View]: [{ caller: Cache.superFund, judge: Cache.superFund.reward328Red }, CHANGES],
    [PanelType.SuperFund128View]: [{ caller: Cache.superFund, judge: Cache.superFund.isRed, params: [128] }, CHANGES],
    [PanelType.SuperFund328View]: [{ caller: Cache.superFund, judge: Cache.superFund.isRed, params: [328] }, CHANGES],
  };

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    // The name has to be that of the cache field read by dayOf and gotOf, and the event has to be
    // one that the red dots and the icon listen to, or they would miss new data.
    this.addQueryMsg(CMD_ACTIVE_SUPER_FUND, (info) => Cache.superFund.hear('sSuperFund', info, SuperFundUpdateInfo));
  }
  override addListenerOnInit(): void {
    checkShowIcon(this.moduleType, IconResId.SuperFund, [SuperFundUpdateInfo]);
  }
}

contribute({
  // later the funds are offered among the limited activities; whoever is still here can use them
  gates: { SuperFund: () => !!Cache.superFund.sSuperFund && !Cache.limitActicitie.isSupfundOpen },
  caches: { superFund: SuperFundCache },
  proxies: { superFund: SuperFundProxy },
  controllers: { SuperFund: SuperFundController },
  screens: { SuperFund: () => import('./screens') },
  tabs: { SuperFund128View: 'SuperFund', SuperFund328View: 'SuperFund' },
});
