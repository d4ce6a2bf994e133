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
const leftOf = ({ id, limit }: ActiveGiftRow): number =>
  Math.max(0, limit - (Cache.welfare.weekLimitBuyInfo?.weekLimitBuy_Info[id] ?? 0));

export class WeekLimitBuyItem extends ListRenderer<ActiveGiftRow, ItemFields> {
  override initOptUI(): void {
    this.view.btn_buy.onClick(this, () => GameProxy.welfare.buyWeekLimitGift(this.getData()!.id, ACTIVITY));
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
    this.view.list_packs.animateType = ListAnimation.FlyUp;
    this.view.shopBtn.visible = false;
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.WeekLimitBuyInfo, this, this.showPacks);
  }
  override updateAll(): void {
    const { nextTimerText, list_packs } = this.view;
    nextTimerText.handler = (left) => {
      nextTimerText.title = DateUtil.formatTime3(left + 1);
    };
    nextTimerText.start(ClockManager.inst.mondayZeroMillisecond / 1000);
    this.showPacks();
    list_packs.doAnimateShow();
  }
  /** Packs that are sold out come last. */
  private showPacks(): void {
    const rows = [...activeGiftTable.where({ activeId: ACTIVITY })];
    this.view.list_packs.data = rows.sort((a, b) => Number(!leftOf(a)) - Number(!leftOf(b)));
  }
  override onHide(): void {
    this.view.nextTimerText.stop();
    super.onHide();
  }
}
