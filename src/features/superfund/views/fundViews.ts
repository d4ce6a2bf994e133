/*
 * Shows a recharge fund with its rewards by day and a single button that first buys the fund and
 * later claims the next reward. The visible state is derived in one refresh from the fund and
 * month card caches, and the refresh runs again after net events and a change of date. Pressing
 * the button therefore only sends a request or shows a notice and leaves the view alone. The
 * second fund is the same view with another index, and a separate window lists the rewards it is
 * opened with.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { TargetRewardRow } from '#core/tables/t_target_reward';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import { ActivityType } from '#rules/activities/ActivityType';
import { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';
import { sumRewards } from '#rules/items/rewardText';
import { PayType } from '#rules/recharge/PayType';
import { RechargeConfig, RechargeRewardType } from '#rules/recharge/RechargeConfig';
import { fundRewards, type SuperFund, superFunds } from '#rules/recharge/superFunds';
import type {
  SuperFund128View as Fields,
  SuperFundRewardItem as ItemFields,
  SuperFundRewardDecView as ListFields,
} from '#ui/fields/SuperFund';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { UIMovieClip } from '#ui/parts/UIMovieClip';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { BaseWindow } from '#ui/views/BaseWindow';
import { FUNDS_SEEN } from '../SuperFundCache';

const GLOW = 'UI_chongzhi_01';

/** The reward of one day. */
export class SuperFundRewardItem extends ListRenderer<TargetRewardRow, ItemFields> {
  /**
   * The effect made by the last setData. It is kept because the same renderer may get another row
   * and must then remove it.
   */
  private movie?: UIMovieClip;

  override setData(row: TargetRewardRow): void {
    super.setData(row);
    const { view } = this;
    const isGot = Cache.superFund.isGot(row);
    view.txt_day.text = Lang.get('第{0}天', row.level);
    // Only the first item of a reward is shown, so a row needs at least one.
    const item = RewardUtil.parseConsumeToItemDatas(row.reward)[0]!;
    view.baseItem.itemData = item;
    view.txt_name.text = item.itemInfo?.name ?? '';
    view.png_isGet.visible = isGot;
    // The old effect goes before the early return below. Otherwise a renderer that gets a claimed
    // row, or one without an effect, would keep the glow of its former row.
    this.movie?.dispose();
    this.movie = undefined;
    if (!row.movie || isGot) return;
    this.movie = new UIMovieClip(PackNameEnum.MCItem, `MCItem${row.movie}`);
    // the effect lies behind the item, so that it doesn't cover the picture
    this.movie.setXY(view.baseItem.x - 14, view.baseItem.y - 27);
    this.movie.setScale(1.05, 1.05);
    // Inserting at the item's own index pushes the item one place up, which puts the effect
    // directly beneath it.
    this.addChildAt(this.movie, this.getChildIndex(view.baseItem));
  }
}

/** All rewards of a fund. */
export class SuperFundRewardDecView extends BaseWindow<ListFields> {
  constructor() {
    super(PackNameEnum.SuperFund, 'SuperFundRewardDecView');
  }
  override updateAll(rewards: readonly TargetRewardRow[]): void {
    const { rewardList } = this.view;
    rewardList.animateType = ListAnimation.FadeIn;
    rewardList.data = rewards;
    // The window may have been scrolled when it was last open, so it starts again at the first
    // reward.
    rewardList.scrollToView(0);
    rewardList.doAnimateShow();
  }
}

/** A fund: paid once, claimed day by day. */
export class SuperFund128View extends BaseTabView<Fields> {
  /**
   * Counted from 0. It picks the fund from superFunds() and the page of c_fund, and one more than
   * it is the fund's number in the recharge table, so these three have to keep the same order.
   */
  protected readonly index: number = 0;
  protected readonly ground: string = 'fundBg128.jpg';

  private get fund(): SuperFund {
    return superFunds()[this.index]!;
  }
  override initOptUI(): void {
    const { view, fund } = this;
    this.loadBg(this.ground, 'loader_bg', PackNameEnum.SuperFund);
    view.list_reward.animateType = ListAnimation.FadeIn;
    view.c_fund.selectedIndex = this.index;
    view.txt_moneyCount.text = String(fund.value);
    // The total covers the rewards of all the fund's rows, including the first one, which the
    // window opened by btn_rewardDec leaves out through slice(1).
    view.list_total.data = sumRewards(fundRewards(fund.type).map(({ reward }) => reward)).map(
      ({ id, count }) => new ItemData(id, count),
    );
    view.btn_rewardDec.onClick(this, () =>
      ViewManager.showView(ModuleType.SuperFund, PanelType.SuperFundRewardDecView, fundRewards(fund.type).slice(1)),
    );
    view.btn_ok.onClick(this, this.press);
  }
  /**
   * The refresh reads the fund's state, the month card and whether a reward is due today. Each of
   * them can change while the page is open, the last one at a change of date without any purchase
   * or claim.
   */
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.SuperFundUpdateInfo, this, this.refresh);
    this.addAutoNetEvent(NetEventName.seriesRechargeInfo, this, this.refresh);
    this.addAutoNetEvent(NetEventName.WelfareMonthCardInfo, this, this.refresh);
    this.addAutoLocalEvent(LocalEventName.DateUpdate, this, this.refresh);
  }
  override updateAll(): void {
    this.refresh();
    this.view.list_reward.doAnimateShow();
    // One mark is shared by the funds, so opening either page sets it. The check avoids setting it
    // again at each update.
    if (!Cache.setting.getRedPointDone(FUNDS_SEEN)) Cache.setting.setRedPointDone(FUNDS_SEEN, true);
  }
  private refresh(): void {
    const { view, fund } = this;
    const { superFund, welfare } = Cache;
    // A day of 0 counts as not bought, just like a missing one.
    const isBought = !!superFund.dayOf(fund.type);
    const next = superFund.nextOf(fund.type);
    const waits = superFund.waits(fund.type);
    view.list_reward.data = superFund.getShowRewardData(fund.type);
    view.group_buy.visible = !isBought;
    view.png_itemdi.visible = isBought;
    // For a bought fund there are three cases: a next reward that waits can be claimed now, a next
    // reward that doesn't wait can be claimed tomorrow, and without a next reward everything has
    // been claimed. Before the purchase the text stays empty.
    view.txt_canget.text = isBought ? Lang.get(next ? (waits ? '可领取' : '明天可领取') : '已领完') : '';
    const [item] = RewardUtil.parseConsumeToItemDatas(next?.reward);
    view.txt_itemName.text = item ? `${item.name}*${item.itemAmount}` : '';
    // The fund's value is ten times the price in yuan: a value of 1280 would be shown as 128.
    view.btn_ok.title = isBought ? Lang.get(waits ? '领取' : '已领取') : Lang.get('{0}元', fund.value / 10);
    // The button works before the purchase and while a reward waits. After today's claim it is
    // disabled until a refresh finds the next reward due.
    view.btn_ok.enabled = !isBought || waits;
    // a grey button can still be pressed and then says what is missing
    const isLocked = !isBought && !welfare.isSuperMonthCard;
    // Graying is set only after enabling, and only for an enabled button, so that a disabled one
    // keeps its own look.
    if (view.btn_ok.enabled) view.btn_ok.grayed = isLocked;
    if (view.btn_ok.enabled && !isLocked) this.ui3dEffect.addEffect3d(GLOW, view.btn_ok);
    else this.ui3dEffect.removeEffect3d(GLOW);
  }
  /**
   * The order of the cases matters. A next reward is claimed first, a bought fund with nothing
   * left does nothing, and only then comes the purchase, which needs the month card. The purchase
   * is reached only if nextOf finds no row for a fund that isn't bought yet.
   */
  private press(): void {
    const { type } = this.fund;
    const activeId = ActiveTemplateConfig.getIdBy(ActivityType.SuperFund);
    const next = Cache.superFund.nextOf(type);
    if (next) GameProxy.superFund.getSuperFundReward(activeId, type, next.id);
    else if (Cache.superFund.dayOf(type)) return;
    else if (!Cache.welfare.isSuperMonthCard) notices.roll(Lang.get('请先激活至尊月卡'));
    else {
      // The recharge table counts the funds from 1: index 0 looks up number 1, index 1 number 2.
      const row = RechargeConfig.getCfgByTypeAndNum(RechargeRewardType.superFund, this.index + 1);
      GameProxy.recharge.recharge(row, { payType: PayType.SuperFund, payParams: { activeId } });
    }
  }
}
/**
 * Index 1 selects the second fund, page 1 of c_fund and recharge number 2; only the background has
 * to be named besides.
 */
export class SuperFund328View extends SuperFund128View {
  protected override readonly index = 1;
  protected override readonly ground = 'fundBg328.jpg';
}
