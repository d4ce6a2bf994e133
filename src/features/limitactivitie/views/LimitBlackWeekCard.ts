/*
 * Sells the week card and hands out its daily rewards. The view splits the reward table over two
 * lists and shows price and time left; each cell works out from the cache whether its day is
 * claimed, claimable or locked. Claims and purchases go out as requests, and the event
 * BlackWeekCardInfo brings the result back by filling the lists again. A cell whose countdown ends
 * raises the same event itself.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { type BlackGoldCardRewardRow, blackGoldCardRewardTable } from '#core/tables/t_black_gold_card_reward';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { Milliseconds } from '#core/time/units';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { ActiveTemplateUtil } from '#rules/activities/ActiveTemplateUtil';
import { ActivityType } from '#rules/activities/ActivityType';
import { RewardUtil } from '#rules/items/RewardUtil';
import { YUAN } from '#rules/recharge/PayType';
import { MapRmbRechargeConfig, RechargeConfig, RechargeRewardType } from '#rules/recharge/RechargeConfig';
import type { LimitBlackWeekCardItem as CellFields, LimitBlackWeekCard as Fields } from '#ui/fields/LimitActivitie';
import { countDown, stopCount } from '#ui/parts/countDown';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseTabView } from '#ui/views/BaseTabView';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { picture } from './picture';

/**
 * The rows of the table go to the lists by position: with seven days, three fill the first list
 * and four the second.
 */
const FIRST_LIST = 3;

export class LimitBlackWeekCardItem extends ListRenderer<BlackGoldCardRewardRow, CellFields> {
  override initOptUI(): void {
    this.onClick(this, this.onGetItem);
  }
  override setData(row: BlackGoldCardRewardRow): void {
    super.setData(row);
    const { view } = this;
    // Has to come before the check for an empty row: cells are filled repeatedly, and a countdown
    // from the last filling would go on writing into this one.
    stopCount(view.txt_time);
    if (!row) return;
    const card = Cache.limitActicitie;
    const [item] = RewardUtil.parseConsumeToItemDatas(row.rewards);
    const isClaimable = card.isCanGetBlackWeekCard(row.day) > 0;
    const isClaimed = card.isGetBlackWeekCard(row.day) > 0;
    view.baseItem.itemData = item;
    // The tooltip gives way while a reward can be claimed, so that a tap on the item does not open
    // it.
    view.baseItem.enableToolTip = !isClaimable;
    view.txt_name.text = item?.name ?? '';
    view.txt_day.text = String(row.day);
    // Claimed is tested first and wins if both answers are true.
    view.c_get.selectedPage = isClaimed ? 'claimed' : isClaimable ? 'claimable' : 'locked';
    RedTipUtil.setCompRedTip(this, isClaimable);
    const opens = card.getBlackWeekCardTime(row.day);
    const ahead = opens - ClockManager.inst.nowMillisecond;
    // A countdown appears in the last day before a reward opens. One that opens in 5 hours gets
    // it, one in 30 hours stays plain, and exactly one day ahead still counts. A moment already
    // past gives no countdown.
    const isSoon = !isClaimed && !isClaimable && ahead > 0 && ahead <= Milliseconds.day;
    view.c_show.selectedPage = isSoon ? 'countdown' : 'plain';
    // When the time is up no push is needed: the event raised at the end makes the view fill its
    // lists and the red dot be judged again.
    if (isSoon)
      countDown(
        view.txt_time,
        opens,
        (left) => {
          view.txt_time.text = DateUtil.formatTime(left);
        },
        () => Dispatcher.event(NetEventName.BlackWeekCardInfo),
      );
  }
  /**
   * The first rule that fails gives the notice, so the order decides what the player reads. Day 3
   * with day 2 unclaimed asks for the day before, provided day 3 is already open; day 1 has no day
   * before it.
   */
  private onGetItem(): void {
    const { id, day } = this.getData()!;
    const card = Cache.limitActicitie;
    // Without any record of the card this check is passed over, and the later ones decide.
    if (card.blackWeekCardInfo && !card.blackWeekCardInfo.isbuy) notices.roll(Lang.get('请先购买周卡'));
    else if (card.isGetBlackWeekCard(day)) notices.roll(Lang.get('已领取奖励'));
    else if (!card.isCanGetBlackWeekCard(day)) notices.roll(Lang.get('领取时间未到'));
    else if (day > 1 && !card.isGetBlackWeekCard(day - 1)) notices.roll(Lang.get('请先领取上一天奖励'));
    else GameProxy.limitActivitie.getBlackWeekCardReward(id);
  }
}

/** The week card: paid once, with a reward on each of seven days. */
export class LimitBlackWeekCard extends BaseTabView<Fields> {
  override initOptUI(): void {
    this.view.load_bg.url = picture('blackWeekCardBg.jpg');
    // The purchase needs the id of the running activity, which is looked up at the click and not
    // when the view is built.
    this.view.btn_buy.onClick(this, () =>
      GameProxy.recharge.buyBlackWeekCard(ActiveTemplateUtil.getActiveIdByType(ActivityType.BlackWeekCard)),
    );
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.BlackWeekCardInfo, this, this.fillList);
  }
  override updateAll(): void {
    const { txt_time } = this.view;
    const run = Cache.activeTemplate.getActivityInfoByType(ActivityType.BlackWeekCard);
    stopCount(txt_time);
    // The text for an ended activity is set first and stays if there is no run; otherwise the
    // countdown writes over it.
    txt_time.text = Lang.get('活动已结束');
    if (run)
      countDown(txt_time, run.endDt, (left) => {
        txt_time.text = DateUtil.formatTime(left);
      });
    this.fillList();
  }
  /**
   * Leaves the countdown of the view alone, so an event can refill the lists while the time runs
   * on.
   */
  private fillList(): void {
    const { view } = this;
    const rows = blackGoldCardRewardTable.all();
    const price = RechargeConfig.getCfgByTypeAndNum(RechargeRewardType.blackWeekCard, 1)?.price ?? 0;
    view.rewardList1.data = rows.slice(0, FIRST_LIST);
    view.rewardList2.data = rows.slice(FIRST_LIST);
    view.c_buy.selectedPage = Cache.limitActicitie.blackWeekCardInfo?.isbuy ? 'bought' : 'notBought';
    // The configured price is mapped first and then divided by YUAN for display; a price that is
    // not configured counts as 0.
    view.btn_buy.title = MapRmbRechargeConfig.getMapRmbRecharge(price) / YUAN + Lang.get('元');
  }
}
