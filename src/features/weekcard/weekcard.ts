/*
 * Keeps the state of the week card, finds the day whose reward is due and decides about the red
 * dot. A message from the server goes through initData into the cache and is then announced as
 * WeekCardInfo, which the page and the red dot listen to. Claims leave through the proxy, which
 * doesn't touch the cached state itself.
 */
import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { OpenConfig } from '#core/config/OpenConfig';
import { LocalEventName } from '#core/events/LocalEventName';
import { post } from '#core/events/post';
import { PanelType } from '#core/screens/PanelType';
import { ClockManager } from '#core/time/ClockManager';
import { NetEventName } from '#net/NetEventName';
import { CMD_WEEK_CARD_INFO, RPC_WeekCard_Proxy, type SWeekCardInfo } from '#protocol/misc';
import { weekCardDay } from '#rules/welfare/weekCard';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';

declare module '#core/cache/Cache' {
  interface Caches {
    weekCard: WeekCardCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    weekCard: WeekCardProxy;
  }
}

/** A card for a week: paid once, with a reward for each of its days. */
class WeekCardCache extends CacheBase {
  isBuyCard = false;
  rewardState: Record<number, boolean> = {};
  /** Whether the page hasn't been opened since the game was loaded. */
  isFirstOpen = true;

  initData({ isActivate, rewardsInfo }: SWeekCardInfo): void {
    this.isBuyCard = isActivate;
    this.rewardState = rewardsInfo;
  }
  /**
   * Derived from the day the server opened and not from the day of purchase.
   */
  getCurDay(): number {
    return weekCardDay(ClockManager.inst.serverOpenDateNum);
  }
  /** The first day whose reward can be claimed. */
  getRewardDay(): number {
    // With today 4 and days 1 and 3 claimed, the answer is 2. With days 1 to 3 claimed it is 4,
    // whether or not 4 is claimed too, so callers must still check the state of the day they get.
    const today = this.getCurDay();
    for (let day = 1; day < today; day++) if (!this.getRewardStateBy(day)) return day;
    return today;
  }
  getRewardStateBy(day: number): boolean {
    // A day the server hasn't listed counts as unclaimed.
    return !!this.rewardState[day];
  }
  /**
   * Both must be open, as the page is a tab of Festival. Without the card the dot shows while
   * isFirstLogin holds or until the page has been opened.
   */
  updateRed(): number {
    if (!OpenConfig.isOpen('WeekCard', false) || !OpenConfig.isOpen('Festival', false)) return 0;
    if (this.isBuyCard) return Number(!this.getRewardStateBy(this.getCurDay()));
    return Number(Cache.setting.isFirstLogin || this.isFirstOpen);
  }
}

class WeekCardProxy {
  getDailyReward(day: number): void {
    RPC_WeekCard_Proxy.async_getWeekCardDailyReward(this, null, null, day);
  }
}

class WeekCardController extends BaseController {
  /**
   * DateUpdate is listed because a new day changes the answer without any message from the server.
   */
  protected override redRegList: BaseController['redRegList'] = {
    [PanelType.WeekCardWindow]: [
      { caller: Cache.weekCard, judge: Cache.weekCard.updateRed },
      [NetEventName.WeekCardInfo, NetEventName.PlayerLevelUpdate, LocalEventName.DateUpdate],
    ],
  };

  override initServer(): void {
    // Listeners to WeekCardInfo read the cache, so this has to fill it before they are told.
    const told = (info: SWeekCardInfo): void => Cache.weekCard.initData(info);
    this.addQueryMsg(CMD_WEEK_CARD_INFO, post(NetEventName.WeekCardInfo, told));
  }
}

contribute({
  gates: { WeekCardWindow: () => OpenConfig.isOpen('WeekCard', false) },
  caches: { weekCard: WeekCardCache },
  proxies: { weekCard: WeekCardProxy },
  screenless: [WeekCardController],
  screens: { Festival: () => import('./screens') },
  tabs: { WeekCardWindow: 'Festival' },
});
