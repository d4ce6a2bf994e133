/*
 * Shows the week card: its price before it is bought, and the reward of a day afterwards.
 * updateAll draws everything from the cache, when the server sends news and when the date changes.
 * press reads the same state, sends a request at most, and leaves the redrawing to the events.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { RewardUtil } from '#rules/items/RewardUtil';
import { YUAN } from '#rules/recharge/PayType';
import { RechargeConfig, WeekCardConfig } from '#rules/recharge/RechargeConfig';
import { WEEK } from '#rules/welfare/weekCard';
import type { WeekCardWindow as Fields } from '#ui/fields/Festival';
import { countDown } from '#ui/parts/countDown';
import { BaseTabView } from '#ui/views/BaseTabView';

export class WeekCardWindow extends BaseTabView<Fields> {
  override initOptUI(): void {
    Cache.weekCard.isFirstOpen = false;
    this.loadBg('weekCardBg.jpg', 'bgImg');
    this.view.txt_current.setVar('price', this.price);
    this.view.btn.onClick(this, this.press);
    // No request, just a local event: the red dot is judged again on it, so isFirstOpen must
    // already be false.
    Dispatcher.event(NetEventName.WeekCardInfo);
  }
  /**
   * A missing card or recharge row gives 0.
   */
  private get price(): number {
    return (RechargeConfig.getCfgById(WeekCardConfig.getCfgBy()?.rechargeId ?? 0)?.price ?? 0) / YUAN;
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.WeekCardInfo, this, this.updateAll);
    this.addAutoLocalEvent(LocalEventName.DateUpdate, this, this.updateAll);
  }
  override updateAll(): void {
    const { view } = this;
    const { weekCard } = Cache;
    const row = WeekCardConfig.getCfgBy();
    const day = weekCard.getRewardDay();
    view.c1.selectedPage = weekCard.isBuyCard ? 'bought' : 'notBought';
    view.list.data = RewardUtil.parseConsumeToItemDatas(weekCard.isBuyCard ? row?.rewardsBought : row?.rewardsBefore);
    view.txt_reward.setVar('day', day);
    // True only when today and all days before it are claimed, since getRewardDay otherwise
    // returns an unclaimed day.
    const isClaimed = weekCard.getRewardStateBy(day);
    view.btn.grayed = isClaimed;
    view.btn.title = weekCard.isBuyCard ? Lang.get(isClaimed ? '已领取' : '领取') : Lang.get('¥{0}购买', this.price);
    // Counts today as a whole day: on day 1 WEEK days remain, on the last day one.
    const end = ClockManager.inst.getTodayToEndDayTimer(WEEK - weekCard.getCurDay() + 1);
    countDown(view.txt_time, end, (left) => view.txt_time.setVar('time', DateUtil.formatTime3(left)));
  }
  /**
   * Graying the button changes its look but doesn't stop presses, so a day already claimed needs
   * an answer of its own.
   */
  private press(): void {
    const { weekCard } = Cache;
    const day = weekCard.getRewardDay();
    if (!weekCard.isBuyCard) GameProxy.recharge.buyWeekCard();
    else if (weekCard.getRewardStateBy(day)) notices.roll(Lang.get('今日奖励已领取'));
    else GameProxy.weekCard.getDailyReward(day);
  }
}
