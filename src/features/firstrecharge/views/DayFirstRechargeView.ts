/*
 * A window with one tab for each of the day's payment tiers, where the player claims a reward or
 * goes on to pay. The selected tab is the only state: its index picks the row in the cache, and
 * showTier draws everything from that row. Opening the window and claiming a reward both move on
 * to the next unfinished tier, while other changes redraw the tier in view.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { FirstRechargeRow } from '#core/tables/t_first_recharge';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { RewardUtil } from '#rules/items/RewardUtil';
import { YUAN } from '#rules/recharge/PayType';
import type { DayRechargeView as Fields } from '#ui/fields/FirstRecharge';
import type { GButton } from '#ui/parts/GButton';
import { BaseWindow } from '#ui/views/BaseWindow';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { toRecharge } from '#widgets/toRecharge';

const GLOW = 'UI_bzdd';

/** The extra rewards for today's payments. */
export class DayFirstRechargeView extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.FirstRecharge, 'DayRechargeView', ModuleType.dayFisrtRecharge);
  }
  private get row(): FirstRechargeRow | undefined {
    // Tabs and rows go by the same index. With no tab selected the result is undefined, which the
    // callers check.
    return Cache.firstRecharge.dayRows[this.view.list_tab.selectedIndex];
  }
  override initOptUI(): void {
    const { view } = this;
    this.loadBg('DayBg.png');
    this.ui3dEffect.addEffect3d('UI_mrsc', view.png_mrsc);
    Cache.firstRecharge.dayRows.forEach(({ amount }, i) => {
      // The list may have fewer tabs than the table has rows, and then the rest stay without a
      // title.
      const tab = view.list_tab.getChildAt(i) as GButton | undefined;
      if (tab) tab.title = Lang.get('{0}元豪礼', amount);
    });
    view.list_tab.on('clickItem', this, this.showTier);
    view.btn_getReward.onClick(this, () => this.row && GameProxy.firstRecharge.getFirstRechargeReward(this.row.id));
    view.btn_goRechage.onClick(this, () => {
      this.close();
      toRecharge();
    });
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.FirstRechargeInfo, this, this.showTier);
    this.addAutoLocalEvent(LocalEventName.DateUpdate, this, this.showTier);
    // Raised when the last of the day's rewards is claimed, so the window has nothing left to
    // offer.
    this.addAutoLocalEvent(LocalEventName.DayFirstRechargeIconHide, this, this.close);
    this.addAutoNetEvent(NetEventName.RechargeInfo, this, this.showTier);
    // Goes to updateAll and not to showTier, so that a claim moves on to the next tier.
    this.addAutoNetEvent(NetEventName.firstRechargeReward, this, this.updateAll);
  }
  /** Shows the first tier that still has something to claim or to reach. */
  override updateAll(): void {
    const { firstRecharge } = Cache;
    // If the first tier is claimed and the second is reached but unclaimed, this gives 1. If all
    // are done it gives -1, and the selected tab stays.
    const next = firstRecharge.dayRows.findIndex(
      (row) => !firstRecharge.isReached(row) || !firstRecharge.isGetReward(row.id),
    );
    if (next >= 0) this.view.list_tab.selectedIndex = next;
  }
  private showTier(): void {
    const { view, row } = this;
    if (!row) return;
    const isReached = Cache.firstRecharge.isReached(row);
    view.list_reWard.data = RewardUtil.parseConsumeToItemDatas(row.rewards);
    view.txt_money2.text = String(row.amount);
    // YUAN converts the table's amount to the unit in which the server counts payments.
    view.txt_money.text = String(row.amount * YUAN);
    // An unreached tier shows the button to pay, a reached one the button to claim, and a claimed
    // one neither.
    view.btn_getReward.visible = isReached && !Cache.firstRecharge.isGetReward(row.id);
    view.btn_goRechage.visible = !isReached;
    if (isReached) this.ui3dEffect.removeEffect3d(GLOW);
    else this.ui3dEffect.addEffect3d(GLOW, view.btn_goRechage);
    // The number covers all of the day's tiers, not just this one.
    RedTipUtil.setCompRedTip(view.btn_getReward, Cache.firstRecharge.getDayRechargeRed());
  }
}
