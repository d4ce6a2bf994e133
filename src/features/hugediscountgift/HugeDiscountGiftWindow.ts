/*
 * Shows the discount packs of the cache one at a time, with a mark for each, arrows to move
 * between them and a button that starts the payment. Each HugeDiscountGifInfo event runs
 * updateAll, which takes over the current packs and chooses the one to select; showOffer fills in
 * the details of the selected pack. The window keeps its own reference to the packs last shown,
 * because closing depends on them: onHide tells the server if one of them ends with the window.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { RewardUtil } from '#rules/items/RewardUtil';
import { type DiscountOffer, endOf } from '#rules/recharge/HugeDiscountGiftUtil';
import { PayType, YUAN } from '#rules/recharge/PayType';
import { RechargeConfig, RechargeRewardType } from '#rules/recharge/RechargeConfig';
import type { Main } from '#ui/fields/HugeDiscountGift';
import { countDown, stopCount } from '#ui/parts/countDown';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';

/** A small mark for each pack in the window. */
export class TypeItem extends ListRenderer<DiscountOffer> {}

/** Packs that are offered after a success, the newest first, but for one that ends with the window. */
export class HugeDiscountGiftWindow extends BaseWindow<Main> {
  /**
   * Still holds the former packs when the cache has run empty, so that updateAll can ask whether
   * they ran out and onHide whether one had no minutes.
   */
  private offers: DiscountOffer[] = [];

  constructor() {
    super(PackNameEnum.HugeDiscountGift, 'Main', ModuleType.HugeDiscountGift);
  }
  private get offer(): DiscountOffer | undefined {
    // An index outside the list, such as -1 for no selection, gives undefined; showOffer and buy
    // both return then.
    return this.offers[this.view.lst_type.selectedIndex];
  }
  override initOptUI(): void {
    this.loadBg('bg.png');
    this.loadBg('hero.png', 'loader_hero');
    const { view } = this;
    view.lst_type.on('clickItem', this, this.showOffer);
    view.btn_arrowLeft.onClick(this, this.turn, [-1]);
    view.btn_arrowRight.onClick(this, this.turn, [1]);
    view.btn_recharge.onClick(this, this.buy);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.HugeDiscountGifInfo, this, this.updateAll);
  }
  override updateAll(): void {
    const { lst_type, c_num } = this.view;
    const { offers } = Cache.hugeDiscountGift;
    // Returns before this.offers is replaced, as the check below and onHide need the former packs.
    // The check also holds for an empty list, so a window that opens without any pack gives the
    // notice too.
    if (!offers.length) {
      // closes when the last pack was bought or has ended
      if (this.offers.every((offer) => endOf(offer) <= ClockManager.inst.nowMillisecond))
        notices.roll(Lang.get('活动已结束'));
      // Puts the close off until updateAll has returned.
      timer.callLater(this, this.close);
      return;
    }
    this.offers = offers;
    // some packs are gone with the window: a press beside it doesn't close it then
    this.isPopup = offers.every(({ row }) => row.minutes);
    c_num.selectedPage = offers.length > 1 ? 'several' : 'one';
    lst_type.data = offers;
    // what is gone with the window is seen before it is closed
    const passing = offers.findLastIndex(({ row }) => !row.minutes);
    // With minutes of 30, 0 and 60 the middle pack is selected, although the last is newer. If all
    // have minutes, findLastIndex gives -1 and the last one is taken. An update while the window
    // is open chooses anew as well.
    lst_type.selectedIndex = passing < 0 ? offers.length - 1 : passing;
  }
  private turn(step: number): void {
    const { lst_type } = this.view;
    const count = this.offers.length;
    // Adding count keeps the remainder from going below zero: of three packs, a step back from 0
    // gives (0 - 1 + 3) % 3 = 2, and a step on from 2 gives 0.
    lst_type.selectedIndex = (lst_type.selectedIndex + step + count) % count;
  }
  private showOffer(): void {
    const { view, offer } = this;
    if (!offer) return;
    const { row, gift } = offer;
    view.list_reward.data = RewardUtil.parseConsumeToItemDatas(row.rewards);
    // The first number is what can still be bought: with a limit of 3 and one purchase it reads
    // 2/3.
    view.txt_limit.text = Lang.get('限购：{0}/{1}', row.limit - gift.buyTimes, row.limit);
    // The base as a percentage of the price: 3000 against 1000 shows 300.
    view.txt_persent.text = String(Math.round((row.percentBase / row.price) * 100));
    view.btn_recharge.title = row.price / YUAN + Lang.get('元');
    view.txt_desc.text = row.desc;
    view.c_desc.selectedPage = row.desc ? 'yes' : 'no';
    // All packs share this text, so a countdown left from the pack shown before would go on
    // writing over the new one or over the fixed note.
    stopCount(view.txt_endTime);
    if (row.minutes)
      countDown(view.txt_endTime, endOf(offer), (left) => {
        view.txt_endTime.text = DateUtil.formatTime(left) + Lang.get('后礼包消失');
      });
    else view.txt_endTime.text = Lang.get('注意：本礼包关闭界面将不可再购买');
  }
  private buy(): void {
    const { row } = this.offer ?? {};
    if (!row) return;
    // The recharge entry is found by price alone, so packs of equal price share it; productId says
    // which pack is meant.
    GameProxy.recharge.recharge(
      RechargeConfig.getCfgByTypeAndRecharge(RechargeRewardType.hugeDiscountGift, row.price),
      { payType: PayType.HugeDiscountGift, payParams: { productId: row.id } },
    );
  }
  override onHide(): void {
    super.onHide();
    // Has to come before the list is emptied. One call is sent however many such packs there were,
    // and none if all have minutes.
    if (this.offers.some(({ row }) => !row.minutes)) GameProxy.hugeDiscountGift.endGift();
    this.offers = [];
  }
}
