/*
 * Connects two rewards for time in the game, the tiered ones and the daily diamonds, to the
 * server. Messages are stored in the caches, and events then tell the screens and the red dot to
 * read them again. For the diamonds a delayed call also watches the clock, because no message
 * arrives when the required time is reached.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds } from '#core/time/units';
import { NetEventName } from '#net/NetEventName';
import { CMD_ACTIVE_ONLINE_DIAMOND } from '#protocol/fund';
import { NetProxy } from '#protocol/NetProxy';
import { CMD_ONLINE_REWARD_LEVEL } from '#protocol/signin';
import { ActivityType } from '#rules/activities/ActivityType';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { checkShowIcon } from '#widgets/homeIcons';
import { IconResId } from '#widgets/IconResId';
import { RedTip } from '#widgets/reddots/RedTip';
import { OnlineDiamondRewardCache, OnlineRewardCache } from './OnlineRewardCache';

declare module '#core/cache/Cache' {
  interface Caches {
    onlineReward: OnlineRewardCache;
    onlineDiamond: OnlineDiamondRewardCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    onlineReward: OnlineRewardProxy;
    onlineDiamond: OnlineDiamondRewardProxy;
  }
}

class OnlineRewardProxy {
  /** Claims a reward. For the one that was claimed last, the server only answers with the present state. */
  onlineReward(tier: number): void {
    // Runs on success. A plain refresh comes through here too, so allOnline is also sent when the
    // refresh finds that everything was claimed before.
    const answered = (): void => {
      Dispatcher.event(LocalEventName.updateOnlineInfo);
      if (Cache.onlineReward.isAllClaimed) Dispatcher.event(LocalEventName.allOnline);
    };
    // the page also sends this by itself, so a refusal isn't shown
    NetProxy.online.async_getReward(this, answered, () => {}, tier);
  }
}
class OnlineDiamondRewardProxy {
  getDiamond(activeId: number): void {
    NetProxy.active.async_getOnlineDiamond(this, null, null, activeId);
  }
}

class OnlineRewardController extends BaseController {
  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    // The cache is updated before the event, since the listeners redraw from it.
    this.addQueryMsg(CMD_ONLINE_REWARD_LEVEL, ({ time, level }) => {
      Cache.onlineReward.update(time, level);
      Dispatcher.event(NetEventName.OnlineRewardLevelUpdate);
    });
  }
}
class OnlineDiamondRewardController extends BaseController {
  /**
   * The dot is judged again on this one event, which is why awaitReward must send it when the
   * waiting ends.
   */
  protected override redRegList: BaseController['redRegList'] = {
    [RedTip.OnlineDiamond]: [
      { caller: Cache.onlineDiamond, judge: Cache.onlineDiamond.rewardRed },
      [LocalEventName.OnlineDiamond],
    ],
  };

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    this.addQueryMsg(CMD_ACTIVE_ONLINE_DIAMOND, (info) => {
      Cache.onlineDiamond.hear('onlineDiamondInfo', info, LocalEventName.OnlineDiamond);
      // Each message starts the waiting afresh, as the reward may have been claimed or a new day
      // begun.
      this.awaitReward();
    });
  }
  /** Turns on the red dot when the time is reached. */
  private awaitReward(): void {
    const { isGet, secondsLeft } = Cache.onlineDiamond;
    const { inst } = ClockManager;
    // Drops an earlier appointment first, so that repeated messages leave just one pending.
    inst.clearCallLater(this, this.awaitReward);
    if (isGet) return;
    // With 300 seconds left the call is set 300,000 ms ahead. It comes back to this method and not
    // straight to the event, so time that is still missing leads to another wait.
    if (secondsLeft) inst.addCallLater(inst.nowMillisecond + secondsLeft * Milliseconds.second, this, this.awaitReward);
    else Dispatcher.event(LocalEventName.OnlineDiamond);
  }
  /**
   * Once the diamonds are claimed the window doesn't open, and a notice takes its place. It
   * invites the player to return tomorrow unless the activity ends today.
   */
  override show(data?: Parameters<BaseController['show']>[0]): void {
    if (Cache.onlineDiamond.isGet)
      notices.roll(Lang.get(Cache.onlineDiamond.isLastDay ? '奖励已领取' : '奖励已领取，请明天再来！'));
    else super.show(data);
  }
  override addListenerOnInit(): void {
    checkShowIcon(this.moduleType, IconResId.OnlineDiamond);
  }
}

// The diamonds are tied to their activity, while the tiered rewards have no gate here. Both
// screens come from the same import.
contribute({
  gates: { OnlineDiamondReward: ActivityType.OnlineDiamonds },
  caches: { onlineReward: OnlineRewardCache, onlineDiamond: OnlineDiamondRewardCache },
  proxies: { onlineReward: OnlineRewardProxy, onlineDiamond: OnlineDiamondRewardProxy },
  controllers: { OnlineReward: OnlineRewardController, OnlineDiamondReward: OnlineDiamondRewardController },
  screens: { OnlineReward: () => import('./screens'), OnlineDiamondReward: () => import('./screens') },
});
