/*
 * Draws a row for each month card in the static table, mixed with the payments and purchase dates
 * held in Cache.welfare. Opening the tab hands the table to the list, and each item turns its row
 * into price, progress, days left and a button. Later events just redraw the list, so the items
 * read the cache again and keep no copy of its state. A tap on the button leads to the recharge
 * screen or claims the day's reward, depending on the cached status.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { type MonthCardRow, monthCardTable } from '#core/tables/t_month_card';
import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds } from '#core/time/units';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { RewardUtil } from '#rules/items/RewardUtil';
import { YUAN } from '#rules/recharge/PayType';
import { MonthCardStatus, SUPREME_CARD } from '#rules/welfare/monthCards';
import type { WelfareMonthCardView as Fields, WelfareMonthCardItem as ItemFields } from '#ui/fields/Welfare';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { toRecharge } from '#widgets/toRecharge';

/**
 * Handed to the progress bar from a row's second draw on, so that a payment is seen as movement.
 */
const RUN = 1000;

export class WelfareMonthCardItem extends ListRenderer<MonthCardRow, ItemFields> {
  /**
   * False until the first draw, which sets the bar without a run; later draws let it run from the
   * old value.
   */
  private wasShown = false;

  override initOptUI(): void {
    this.view.btn_activate.onClick(this, this.onActivate);
    this.view.btn_vip.onClick(this, () => ViewManager.showView(ModuleType.Recharge, PanelType.RechargeVipView));
  }
  /**
   * The index picks the background, so the order of the table decides which picture a card gets:
   * index 0 loads month_card_bg1.jpg.
   */
  override setData(row: MonthCardRow, index = 0): void {
    super.setData(row);
    if (!row) return;
    const { view } = this;
    view.loader_bg.url = URLManager.getImgUrl(`month_card_bg${index + 1}.jpg`, PackNameEnum.Welfare);
    const price = row.recharge / YUAN;
    // Both amounts are divided by YUAN, so the bar compares like with like. Without card info, or
    // without an entry for this type, the paid sum counts as 0.
    const paid = (Cache.welfare.monthCatdInfo?.totalRecharge[row.type] ?? 0) / YUAN;
    view.c_type.selectedPage = row.type === SUPREME_CARD ? 'supremeMonth' : 'monthCard';
    view.txt_price.text = price + Lang.get('元');
    view.txt_days.text = this.daysOf(row);
    // The price is baked into the format, while {0} stays for the bar to fill in with its current
    // value.
    view.bar.setTitleFormat(`${Lang.get('当前充值：')}{0}/${price}`);
    view.bar.setValue(paid, price, this.wasShown ? RUN : undefined);
    this.wasShown = true;
    this.showStatus(Cache.welfare.getMonthCardStatus(row.type));
  }
  /**
   * Joins the card's time with its daily reward. The text names just the first item of dayRewards,
   * and shows the amount 0 with no name if the list is empty.
   */
  private daysOf({ type, days, dayRewards }: MonthCardRow): string {
    const [item] = RewardUtil.parseConsumeToItemDatas(dayRewards);
    const extra = type === SUPREME_CARD ? Lang.get('和VIP奖励') : '';
    const rewards = `${Lang.get('每天领')}${item?.itemAmount ?? 0}${item?.name ?? ''}${extra}`;
    const card = Cache.welfare.getMonthCard(type);
    // A card that isn't held shows its full length as an offer instead of a remainder.
    if (!card) return `${Lang.get('激活后{0}天', days)}，${rewards}`;
    // Whole days since startClock, the same count that buyDate has to use. With buyDate 100 and 30
    // days, day 100 shows 30 left and day 129 shows 1.
    const today = Math.floor((ClockManager.inst.nowMillisecond - ClockManager.inst.startClock) / Milliseconds.day);
    return `${Lang.get('还有{0}天', card.buyDate + days - today)}，${rewards}`;
  }
  private showStatus(status: MonthCardStatus): void {
    const { btn_activate } = this.view;
    // The labels are picked by the number of the status, so their order must follow the values of
    // MonthCardStatus.
    btn_activate.title = Lang.get(['充值激活', '可领取', '已领取'][status]!);
    btn_activate.enabled = status !== MonthCardStatus.Got;
    RedTipUtil.setCompRedTip(btn_activate, status === MonthCardStatus.CanGet);
  }
  /**
   * Asks the cache for the status at the moment of the tap, as it may have changed since the row
   * was drawn. In the Got state neither branch applies.
   */
  private onActivate(): void {
    const { type } = this.getData()!;
    const status = Cache.welfare.getMonthCardStatus(type);
    if (status === MonthCardStatus.Inactive) toRecharge();
    else if (status === MonthCardStatus.CanGet)
      GameProxy.welfare.getDayReward(type, () => this.showStatus(MonthCardStatus.Got));
  }
}

/** Month cards: activated by payments, with a reward each day. */
export class WelfareMonthCardView extends BaseTabView<Fields> {
  override addListenerOnShow(): void {
    const redraw = (): void => this.view.list_monthCard.redraw();
    // whoever pays in the shop above sees the bar run when he is back
    this.addAutoNetEvent(NetEventName.WelfareMonthCardInfo, this, () => {
      // While the recharge screen is open the redraw is skipped, since it would use up the bar's
      // run unseen. The listener for hidden modules below makes up for it.
      if (!ViewManager.isShow(ModuleType.Recharge)) redraw();
    });
    this.addAutoLocalEvent(LocalEventName.ModuleHided, this, (module) => {
      if (module === ModuleType.Recharge) redraw();
    });
    // the server's midnight may come a moment before the page's
    this.addAutoLocalEvent(LocalEventName.DateUpdate, this, redraw);
  }
  /**
   * The rows are static, so this is needed once per opening; what changes comes from the cache
   * through redraw.
   */
  override updateAll(): void {
    this.view.list_monthCard.data = monthCardTable.all();
  }
}
