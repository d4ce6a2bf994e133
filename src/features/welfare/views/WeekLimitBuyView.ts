/*
 * Sells packs with a weekly limit and counts down to the end of the week. What is left of a pack
 * is its limit minus the purchases in the cache, never below zero; before that info arrives, the
 * full limit counts as left. The same helpers feed the shop window, so order and stock are decided
 * here for both. Sorting only moves sold-out packs to the end and keeps the table's order
 * otherwise.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { type ActiveGiftRow, activeGiftTable } from '#core/tables/t_active_gift';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { WeekLimitBuyView as Fields, WeekLimitBuyItem as ItemFields } from '#ui/fields/Welfare';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseTabView } from '#ui/views/BaseTabView';
import { showReward } from '#widgets/cells/rewardCells';

const ACTIVITY = 20207;
/** How many can still be bought this week. */
export const leftOf = ({ id, limit }: ActiveGiftRow): number =>
  Math.max(0, limit - (Cache.welfare.weekLimitBuyInfo?.weekLimitBuy_Info[id] ?? 0));
/** Packs that are sold out come last. */
export const weeklyPacks = (): ActiveGiftRow[] =>
  activeGiftTable.where({ activeId: ACTIVITY }).toSorted((a, b) => Number(!leftOf(a)) - Number(!leftOf(b)));
/**
 * Fixes the activity, so callers pass only the row.
 */
export const buyWeekly = ({ id }: ActiveGiftRow): void => GameProxy.welfare.buyWeekLimitGift(id, ACTIVITY);

/**
 * The same remaining count drives the number shown and the sold-out page, so they can't disagree.
 */
export class WeekLimitBuyItem extends ListRenderer<ActiveGiftRow, ItemFields> {
  override initOptUI(): void {
    this.view.btn_buy.onClick(this, () => buyWeekly(this.getData()!));
  }
  override setData(row: ActiveGiftRow): void {
    super.setData(row);
    if (!row) return;
    const { txt_purchasesLeft, btn_buy, c_state } = this.view;
    txt_purchasesLeft.setVar('surNum', leftOf(row));
    btn_buy.title = row.price + Lang.get('元');
    c_state.selectedPage = leftOf(row) ? 'forSale' : 'soldOut';
    showReward(this, row.rewards);
  }
}

/** Packs with a limit for each week. */
export class WeekLimitBuyView extends BaseTabView<Fields> {
  override initOptUI(): void {
    this.loadBg('weekLimitBuyBg.jpg', 'topImg');
    this.view.list_packs.animateType = ListAnimation.FlyUp;
    this.view.shopBtn.visible = false;
  }
  override addListenerOnShow(): void {
    // A push redraws only the packs; the countdown goes on and the entry animation isn't repeated.
    this.addAutoNetEvent(NetEventName.WeekLimitBuyInfo, this, this.showPacks);
  }
  override updateAll(): void {
    const { nextTimerText, list_packs } = this.view;
    // The handler is set before the start, so it is in place for the first tick. It adds one to
    // the time left, so a remainder of 0 is still shown as 1.
    nextTimerText.handler = (left) => {
      nextTimerText.title = DateUtil.formatTime3(left + 1);
    };
    // The clock gives milliseconds and the timer is started with seconds.
    nextTimerText.start(ClockManager.inst.mondayZeroMillisecond / 1000);
    this.showPacks();
    list_packs.doAnimateShow();
  }
  private showPacks(): void {
    this.view.list_packs.data = weeklyPacks();
  }
  override onHide(): void {
    // Stops the countdown while the page is hidden; updateAll starts it again.
    this.view.nextTimerText.stop();
    super.onHide();
  }
}
