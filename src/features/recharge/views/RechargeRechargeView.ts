/*
 * Lists the diamond packages and draws the head with the VIP progress. `showVip` is exported
 * because the VIP page draws the same head, and it reads level and payments from `Cache` at each
 * call. Payment and level events refresh the head alone, while reward events redraw the packages,
 * whose first-purchase badge depends on them. A tap on a package hands its row to the recharge
 * proxy.
 */
import { Cache } from '#core/cache/Cache';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import type { RechargeRewardRow } from '#core/tables/t_recharge_reward';
import type { GProgressBar } from '#engine/interface/GProgressBar';
import type { GTextField } from '#engine/interface/GTextField';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { MoneyId } from '#rules/player/MoneyId';
import { YUAN } from '#rules/recharge/PayType';
import { RechargeConfig, RechargeRewardType } from '#rules/recharge/RechargeConfig';
import { VipConfig } from '#rules/recharge/VipConfig';
import type { RechargeRechargeView as Fields, RechargeRechargeItem as ItemFields } from '#ui/fields/Recharge';
import { ListAnimation } from '#ui/parts/GList';
import type { GLoader } from '#ui/parts/GLoader';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseTabView } from '#ui/views/BaseTabView';

const RUN = 800;
const SHINE = 'UI_czjmsg_01';
const BADGE = { effect: 'UI_jbsg_01', scale: 0.4 };

/** Whether the next purchase of a package gives twice as many diamonds. */
const isFirst = ({ id }: RechargeRewardRow): boolean => !Cache.recharge.sRechargeRewardInfo?.firstRechargeState[id];

export class RechargeRechargeItem extends ListRenderer<RechargeRewardRow, ItemFields> {
  override setData(row: RechargeRewardRow, index = 0): void {
    super.setData(row);
    if (!row) return;
    const { view } = this;
    const count = String(RechargeConfig.getRewards(row)?.num ?? 0);
    // Prices are stored in a smaller unit, `YUAN` of which make one yuan: if `YUAN` is 100, a
    // price of 600 reads ￥6.
    view.txt_priceYuan.text = `￥${row.price / YUAN}`;
    view.diamondNum.text = count;
    view.giftDiamondNum.text = count;
    view.loader_bg.url = URLManager.getImgUrl('rechargeCellBg.png', PackNameEnum.Recharge);
    // The index counts from 0 and the pictures from 1, so the third row, index 2, loads
    // `rechargeIcon3.png`.
    view.loader_rechargeIcon.url = URLManager.getImgUrl(`rechargeIcon${index + 1}.png`, PackNameEnum.Recharge);
    view.firstRecharge.visible = isFirst(row);
    const lights = this.benloneList?.ui3dEffect;
    lights?.addEffect3d2(SHINE, this, this);
    // The badge follows the current state on each redraw, so it disappears from the same entry
    // once the first purchase is recorded.
    if (isFirst(row)) lights?.addEffect3d2(BADGE.effect, view.badge, this, 0, 0, 0, BADGE.scale);
    else lights?.removeEffect3d(BADGE.effect, this);
  }
}

/**
 * The parts that both pages have under the same names. The bar is passed separately because its
 * name differs between them.
 */
interface VipHead {
  txt_curVipLevel: GTextField;
  txt_nextVipLevel: GTextField;
  txt_needRechargeMoney: GTextField;
  loader_vipLevelGift: GLoader;
}
/** Shows the progress to the next VIP level, on both pages; the bar moves there in `duration` milliseconds. */
export function showVip(head: VipHead, bar: GProgressBar, duration = 0): void {
  const { vipLevel } = Cache.role;
  // At the highest level the next level is capped, so both texts show the same number.
  const next = Math.min(vipLevel + 1, VipConfig.maxVipLevel);
  // The amount for the step to the next level is looked up under the current one: at level 3 the
  // entry of 3 says what level 4 needs.
  const need = VipConfig.getVipComsumeMoneyByLevel(vipLevel);
  // VIP experience from playing counts like payments
  const total = (Cache.recharge.sRechargeInfo?.totalRecharge ?? 0) + Cache.role.money.getMoney(MoneyId.vipExp);
  head.txt_curVipLevel.text = String(vipLevel);
  head.txt_nextVipLevel.text = String(next);
  // Never negative: a need of 500 with a total of 620 shows 0.
  head.txt_needRechargeMoney.text = String(Math.max(0, need - total));
  head.loader_vipLevelGift.url = URLManager.getImgUrl(`vipLevelGift${next}.png`, PackNameEnum.Recharge);
  bar.max = need;
  // Without a duration the bar jumps. With one it moves only if its value differs, so an event
  // that changed nothing starts no movement.
  if (!duration) bar.value = total;
  else if (bar.value !== total) bar.tweenValue(total, duration);
}

/** Sells diamonds, and shows the progress of VIP. */
export class RechargeRechargeView extends BaseTabView<Fields> {
  /**
   * False until the first drawing, which sets the bar at once. It is not reset afterwards, so
   * later events and openings let the bar run from its old value for `RUN` milliseconds.
   */
  private wasShown = false;

  override initOptUI(): void {
    const { rechargeList } = this.view;
    this.loadBg('rechargeBg.jpg');
    rechargeList.animateType = ListAnimation.ScaleIn;
    rechargeList.setVirtualData(RechargeConfig.getCfgByType(RechargeRewardType.diamonds));
    rechargeList.on('clickItem', this, this.onClickItem);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.RechargeInfo, this, this.updateInfo);
    this.addAutoNetEvent(NetEventName.PlayerVipUpdate, this, this.updateInfo);
    this.addAutoNetEvent(NetEventName.RechargeRewardInfo, this, () => this.view.rechargeList.redraw());
  }
  override updateAll(): void {
    this.updateInfo();
    this.view.rechargeList.redraw();
    this.view.rechargeList.doAnimateShow();
  }
  private onClickItem(item: RechargeRechargeItem): void {
    const row = item.getData()!;
    // Worked out at the moment of the tap from the cached state, not from what the entry displays.
    GameProxy.recharge.recharge(row, undefined, isFirst(row));
  }
  private updateInfo(): void {
    showVip(this.view, this.view.bar_vipExp, this.wasShown ? RUN : 0);
    this.wasShown = true;
  }
}
