/*
 * Shows the packs that can be bought while the optional gifts activity runs, with a countdown to
 * its end. The view fills the list from the table, and each item adds its own purchase count from
 * the cache. A press on an item goes to the recharge proxy; when new counts arrive later, the list
 * is redrawn. The picks for custom gifts in the recharge cache are emptied whenever the tab is
 * opened or the view is hidden.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { type GrowUpGiftRow, growUpGiftTable } from '#core/tables/t_grow_up_gift';
import { DateUtil } from '#core/time/DateUtil';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import { ActivityType } from '#rules/activities/ActivityType';
import { RewardUtil } from '#rules/items/RewardUtil';
import { PayType, YUAN } from '#rules/recharge/PayType';
import { MapRmbRechargeConfig, RechargeConfig } from '#rules/recharge/RechargeConfig';
import type { RechargeGrowUpView as Fields, RechargeGrowOptionaltem as ItemFields } from '#ui/fields/Recharge';
import { countDown, stopCount } from '#ui/parts/countDown';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseTabView } from '#ui/views/BaseTabView';

const PRAISE = { effect: 'UI_tqsg_01', scale: 0.6 };
const OFFER = { effect: 'UI_saoguang_01', scale: 0.85 };
/**
 * Keyed by limitPeriod of the row. The texts are translated where they are shown, and a period not
 * listed here gives an empty label.
 */
const LIMITS: Record<number, string> = { 1: '每日限购', 2: '每周限购', 3: '每月限购', 99: '永久限购' };

export class RechargeGrowOptionaltem extends ListRenderer<GrowUpGiftRow, ItemFields> {
  /**
   * Read from the cache at each use, so a redraw or a press sees the latest count. A pack without
   * an entry counts as not bought.
   */
  private get bought(): number {
    return Cache.recharge.growUpOptionaCount(this.getData()!.id) ?? 0;
  }
  override initOptUI(): void {
    this.view.btn_buyPrice.onClick(this, this.onClickBuyBtn);
  }
  override setData(row: GrowUpGiftRow): void {
    super.setData(row);
    // A list may hand over an empty row; the view is then left as it was.
    if (!row) return;
    const { view, bought } = this;
    // With a limit of 2 and 2 bought, the label ends in (2/2), and the button turns grey and shows
    // no price.
    const isSoldOut = bought >= row.limit;
    // The pack has no price of its own: rechargeId leads to the recharge row, whose price is
    // mapped and then shown in yuan. A missing row counts as 0.
    const price = MapRmbRechargeConfig.getMapRmbRecharge(RechargeConfig.getCfgById(row.rechargeId)?.price ?? 0);
    view.txt_name.text = row.title;
    view.loader_pack.url = URLManager.getImgUrl(`${row.picture}.png`, PackNameEnum.Recharge);
    view.list_rewards.data = RewardUtil.parseConsumeToItemDatas(row.rewards);
    view.txt_limitPeriodBought.text = `${Lang.get(LIMITS[row.limitPeriod] ?? '')}(${bought}/${row.limit})`;
    view.btn_buyPrice.title = isSoldOut ? Lang.get('已限购') : price / YUAN + Lang.get('元');
    view.btn_buyPrice.grayed = isSoldOut;
    // The effects belong to the surrounding list, so an item that stands alone goes without them.
    const lights = this.benloneList?.ui3dEffect;
    lights?.addEffect3d2(PRAISE.effect, view.loader_pack, this, 0, 0, 0, PRAISE.scale);
    // The item may have shown a pack that was still on sale before this call, so the light on the
    // button has to be taken away explicitly.
    if (isSoldOut) lights?.removeEffect3d(OFFER.effect, this);
    else lights?.addEffect3d2(OFFER.effect, view.btn_buyPrice, this, 0, 0, 0, OFFER.scale);
  }
  private onClickBuyBtn(): void {
    const row = this.getData()!;
    const [activity] = ActiveTemplateConfig.getCfgByType(ActivityType.OptionalGifts);
    // Checked again at the press, with the current count. If no activity is configured, the press
    // does nothing.
    if (this.bought >= row.limit) notices.roll(Lang.get('购买次数不足'));
    else if (activity)
      GameProxy.recharge.recharge(RechargeConfig.getCfgById(row.rechargeId), {
        payType: PayType.GrowUpGift,
        payParams: { activeId: activity.activeId, productId: row.id },
      });
  }
}

/** Packs for reached levels, while their activity runs. */
export class RechargeGrowUpView extends BaseTabView<Fields> {
  override initOptUI(): void {
    const { list_tab, list_packs, btn_buyGrowUp } = this.view;
    this.loadBg('growUpBg.jpg');
    list_packs.animateType = ListAnimation.FlyUp;
    list_tab.data = [{ text: Lang.get('成长自选') }];
    list_tab.on('clickItem', this, this.onClickTab);
    btn_buyGrowUp.onClick(this, this.onBuyGrowGift);
  }
  override addListenerOnShow(): void {
    // Counts live in the cache and not in the rows, so redrawing is enough and the list's data can
    // stay.
    this.addAutoNetEvent(NetEventName.GrowUpOptionaInfo, this, () => this.view.list_packs.redraw());
    // A new activity can bring a new end time, so the countdown is started again.
    this.addAutoNetEvent(NetEventName.AddActivity, this, () => this.updateCusTime(ActivityType.OptionalGifts));
  }
  override updateAll(): void {
    this.view.list_tab.setSelectedIndex(0);
    this.onClickTab();
  }
  /**
   * Fills the whole page; updateAll calls it directly, so showing the view and pressing the tab
   * lead to the same state.
   */
  private onClickTab(): void {
    const { view } = this;
    view.c_state.selectedPage = 'optionalPacks';
    this.loadBg('GrowUpGiftBg.jpg');
    view.list_packs.data = growUpGiftTable.where({ type: ActivityType.OptionalGifts });
    view.list_packs.doAnimateShow();
    Cache.recharge.customDatas = [];
    this.updateCusTime(ActivityType.OptionalGifts);
  }
  private updateCusTime(activeType: ActivityType): void {
    const { view } = this;
    const end = Cache.recharge.getActiveEndTime(activeType);
    // Stopped before the end time is examined, so that an old countdown cannot go on writing when
    // the activity has ended or its end has moved.
    stopCount(view.txt_leftTimeBuy);
    view.group_timeLeft.visible = !!end;
    if (!end) return;
    countDown(view.txt_leftTimeBuy, end, (left) => {
      view.txt_leftTimeBuy.text = Lang.get('剩余购买时间：') + DateUtil.formatTime3(left, true);
    });
  }
  private onBuyGrowGift(): void {
    const [activity] = ActiveTemplateConfig.getCfgByType(ActivityType.GrowUpGift);
    // The first row of this type is the one sold. Both it and an activity are needed, as the order
    // names the two.
    const [gift] = growUpGiftTable.where({ type: ActivityType.GrowUpGift });
    if (activity && gift) GameProxy.recharge.buyGrowUpGift(gift.id, activity.activeId, gift.rechargeId);
  }
  override onHide(): void {
    Cache.recharge.customDatas = [];
    super.onHide();
  }
}
