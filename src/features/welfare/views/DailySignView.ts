/*
 * Draws the month's sign-in rewards and reacts to a press on a day. The view picks the table rows
 * for the current month, and each cell asks WelfareUtil for its state by its position in the list.
 * A press sends the claim or explains why there is none; the cells change later, when the sign-in
 * event makes the view set its rows again.
 */
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { type DailySignRow, dailySignTable } from '#core/tables/t_daily_sign';
import { Color } from '#core/values/Color';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { RewardUtil } from '#rules/items/RewardUtil';
import { SignDay } from '#rules/welfare/signIn';
import type { DailySignCell as CellFields, DailySignView as Fields } from '#ui/fields/Welfare';
import { ListAnimation } from '#ui/parts/GList';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ask } from '#ui/views/ask';
import { BaseTabView } from '#ui/views/BaseTabView';
import { toRecharge } from '#widgets/toRecharge';
import { WelfareUtil } from '../WelfareUtil';

/** Lets the item's own window open first. */
const SOON = 50;
/**
 * Closed has no page here, because the view gives the list no rows in that state.
 */
const PAGES: Partial<Record<SignDay, string>> = {
  [SignDay.Claimable]: 'claimable',
  [SignDay.Once]: 'extra',
  [SignDay.Done]: 'claimed',
  [SignDay.Coming]: 'locked',
};

/**
 * A cell finds its day by itemIndex and not by a field of the row, so the rows must stay in day
 * order, starting with the first day.
 */
export class DailySignCell extends ListRenderer<DailySignRow, CellFields> {
  override initOptUI(): void {
    this.onClick(this, this.clickCell);
  }
  override setData(row: DailySignRow): void {
    super.setData(row);
    if (!row) return;
    const state = WelfareUtil.getSignByDay(this.itemIndex);
    const { rewardBaseItem, loader_bg, c_state, c_day } = this.view;
    loader_bg.url = URLManager.getImgUrl(row.highlight ? 'yellow.png' : 'blue.png', PackNameEnum.Welfare);
    // Once means the first reward was taken and the extra one is still open, so the cell shows the
    // extra reward. Only the last reached day can be in this state: with three entries, a Once at
    // index 0 is reported as Done, while a Once at index 2 stays Once.
    const [item] = RewardUtil.parseConsumeToItemDatas(state === SignDay.Once ? row.extraReward : row.reward);
    // This compares the enum's numbers, so reordering SignDay would change which days show a
    // tooltip.
    rewardBaseItem.enableToolTip = state >= SignDay.Done;
    rewardBaseItem.itemData = item;
    c_state.selectedPage = PAGES[state]!;
    c_day.selectedPage = row.highlight ? 'special' : 'plain';
  }
  private clickCell(): void {
    const state = WelfareUtil.getSignByDay(this.itemIndex);
    // This test must come before the one for Once: a day that is Once after a payment today has to
    // claim the extra reward, not offer the recharge again. The request carries no day.
    if (state === SignDay.Claimable || WelfareUtil.isCanGet(this.itemIndex)) GameProxy.welfare.getDailySignReward();
    else if (state === SignDay.Once) this.offerSecond();
    else if (state === SignDay.Coming) timer.once(SOON, this, () => notices.roll(Lang.get('未达到签到天数')));
  }
  /**
   * Builds the question from separately translated pieces so that two of them can be coloured
   * green; agreeing leads to the recharge page.
   */
  private offerSecond(): void {
    const mark = (text: string): string => HtmlUtil.color(Lang.get(text), Color.Green);
    const text = `${Lang.get('当天充值')}${mark('任意金额')}${Lang.get('可')}${mark('额外')}${Lang.get('获得一次奖励')}`;
    ask(text, toRecharge, { yesLabel: Lang.get('确认') });
  }
}

/** A reward for each day on which the player signs in. */
export class DailySignView extends BaseTabView<Fields> {
  override initOptUI(): void {
    this.view.list_signDays.animateType = ListAnimation.ScaleIn;
    this.view.loader_sginAdImg.url = URLManager.getImgUrl('sginAdImg.png', PackNameEnum.Welfare);
    this.view.loader_signTitle.url = URLManager.getImgUrl('signTitle.png', PackNameEnum.Welfare);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.DailySign, this, this.updataPlane);
    // A new date can open another day or another month of rows, so the whole list is set again.
    this.addAutoLocalEvent(LocalEventName.DateUpdate, this, this.updataPlane);
  }
  override updateAll(): void {
    this.updataPlane();
    this.view.list_signDays.scrollToView(0);
    this.view.list_signDays.doAnimateShow();
  }
  private updataPlane(): void {
    const isOpen = WelfareUtil.getSignByDay(0) !== SignDay.Closed;
    if (!isOpen) notices.roll(Lang.get('活动未开启'));
    this.view.list_signDays.setVirtualData(isOpen ? dailySignTable.where({ month: WelfareUtil.nowMonth }) : []);
  }
}
