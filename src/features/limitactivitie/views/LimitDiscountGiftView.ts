/*
 * Offers the discount packs and starts their payment. The rows come from the gift table, while
 * whether a pack is bought comes from the cache, so the list is filled again when
 * LimitDiscountGiftInfo reports a new state. The position of a pack in the table also selects its
 * product for the payment, which makes the order of the table part of the logic.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { type ActiveGiftRow, activeGiftTable } from '#core/tables/t_active_gift';
import { DateUtil } from '#core/time/DateUtil';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { ActiveTemplateUtil } from '#rules/activities/ActiveTemplateUtil';
import { ActivityType } from '#rules/activities/ActivityType';
import { RewardUtil } from '#rules/items/RewardUtil';
import { PayType } from '#rules/recharge/PayType';
import { RechargeConfig, RechargeRewardType } from '#rules/recharge/RechargeConfig';
import type { DiscountGiftItem as CellFields, LimitDiscountGiftView as Fields } from '#ui/fields/LimitActivitie';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseTabView } from '#ui/views/BaseTabView';
import { showTimeLeft } from '#widgets/cells/timers';
import { picture } from './picture';

/**
 * Both the list and the purchase use this one selection, so the positions they count agree.
 */
const gifts = (): readonly ActiveGiftRow[] => activeGiftTable.where({ activeId: ActivityType.DiscountGifts });

export class DiscountGiftItem extends ListRenderer<ActiveGiftRow, CellFields> {
  override initOptUI(): void {
    this.view.btn_ok.onClick(this, this.buy);
  }
  override setData(row: ActiveGiftRow): void {
    super.setData(row);
    if (!row) return;
    const { view } = this;
    // A pack without an entry counts as not bought, and so does every pack before the first push.
    const isBought = !!Cache.limitActicitie.sLimitedTimeDiscountGift?.gift_Infos[row.id];
    view.missionTitle.text = row.title;
    const count = isBought ? HtmlUtil.color('1/1', Color.Color_12) : HtmlUtil.color('0/1', Color.Red);
    view.missionProgress.text = Lang.get('限购:({0})', count);
    // Once bought, the pack loses its counter and its button, and the received mark takes their
    // place.
    view.missionProgress.visible = view.btn_ok.visible = !isBought;
    view.png_received.visible = isBought;
    view.btn_ok.title = row.price + Lang.get('元');
    view.itemList.data = RewardUtil.parseConsumeToItemDatas(row.rewards);
  }
  /** Buys a pack; the table lists products and packs in the same order. */
  private buy(): void {
    const { id } = this.getData()!;
    // Products are numbered from 1, so the third pack, at index 2, looks up product 3. A row added
    // to just one of the two tables would shift every pack after it to another product.
    const place = gifts().findIndex((row) => row.id === id) + 1;
    // Two numbers identify the purchase: the position finds the product that is paid for, and the
    // id of the row, sent as productId, names the pack. The activity id is that of the current
    // run, not the type by which the table is filtered.
    GameProxy.recharge.recharge(RechargeConfig.getCfgByTypeAndNum(RechargeRewardType.limitDiscountGift, place), {
      payType: PayType.LimitDiscountGift,
      payParams: { activeId: ActiveTemplateUtil.getActiveIdByType(ActivityType.DiscountGifts), productId: id },
    });
  }
}

/** Cheap packs, each of which can be bought once. */
export class LimitDiscountGiftView extends BaseTabView<Fields> {
  override initOptUI(): void {
    this.view.topImg.url = picture('banner_discountGift.jpg');
  }
  override addListenerOnShow(): void {
    // A purchase shows up here: its push is stored by the controller, and the event then redraws
    // the cells.
    this.addAutoNetEvent(NetEventName.LimitDiscountGiftInfo, this, this.fillList);
  }
  override updateAll(): void {
    // The timer is set when the whole page is updated; a refill after a purchase does not touch
    // it.
    showTimeLeft(this.view.timerText, ActivityType.DiscountGifts, undefined, DateUtil.formatTime3);
    this.fillList();
  }
  private fillList(): void {
    this.view.itemList.data = gifts();
  }
}
