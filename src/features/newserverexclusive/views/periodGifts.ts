/*
 * Shows the gifts of one cycle, weekly or monthly, and lets the player claim or buy them. The view
 * selects the table rows by its cycle field, and each item draws price, count and state from its
 * row and the cache. A press goes through takeGift, which changes nothing locally. The list is
 * redrawn when SuperDiscountGiftInfo arrives.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { type TimedGiftRow, timedGiftTable } from '#core/tables/t_timed_gift';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import { RewardUtil } from '#rules/items/RewardUtil';
import { YUAN } from '#rules/recharge/PayType';
import { CYCLE_ACTIVITY, GiftCycle } from '#rules/recharge/timedGifts';
import type {
  NewServerExclusiveWeekView as Fields,
  NewServerExclusiveWeekItem as ItemFields,
} from '#ui/fields/NewServerExclusive';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { rest } from '#ui/parts/lockWhile';
import { BaseTabView } from '#ui/views/BaseTabView';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';

/** After a press on a free gift, in milliseconds. */
const REST = 2000;

/** Claims a free gift, or starts the payment for another one. */
export function takeGift({ id, cycle, price }: TimedGiftRow): void {
  // The activity follows from the row's own cycle, so weekly and monthly gifts can share this
  // function.
  const activeId = ActiveTemplateConfig.getIdBy(CYCLE_ACTIVITY[cycle as GiftCycle]);
  // A price of 0 is what makes a gift free, and it decides which of the two requests is sent.
  if (price) GameProxy.recharge.buySuperDiscountGift(id, activeId);
  else GameProxy.NewServerExclusive.getFreeGift(id, activeId);
}
/**
 * The bought count is read at the moment of the call, so a caller has to ask again after the cache
 * has changed.
 */
export const limitOf = (row: TimedGiftRow): string =>
  Lang.get('限购:{0}/{1}', Cache.newServerExclusive.giftsBought(row), row.limit);

export class NewServerExclusiveWeekItem extends ListRenderer<TimedGiftRow, ItemFields> {
  override initOptUI(): void {
    const { btn_buy } = this.view;
    btn_buy.onClick(this, () => takeGift(this.getData()!));
    // however long somebody goes on tapping, he claims once
    btn_buy.on('click', this, () => !this.getData()!.price && rest(btn_buy, REST));
  }
  override setData(row: TimedGiftRow): void {
    super.setData(row);
    if (!row) return;
    const { view } = this;
    const isSoldOut = Cache.newServerExclusive.isSoldOut(row);
    view.giftIcon.url = URLManager.getImgUrl(`growUpGift${row.icon}.png`, PackNameEnum.Recharge);
    view.titleText.text = row.title;
    view.limitText.text = limitOf(row);
    // Prices are stored in a smaller unit, so they are divided by YUAN for display. A free gift
    // shows 0.
    view.btn_buy.title = row.price / YUAN + Lang.get('元');
    view.itemList.data = RewardUtil.parseConsumeToItemDatas(row.rewards);
    view.c_state.selectedPage = isSoldOut ? 'soldOut' : 'forSale';
    // Each cycle other than the monthly one gets the weekly page.
    view.c_week.selectedPage = row.cycle === GiftCycle.Monthly ? 'monthly' : 'weekly';
    // The red dot marks a gift that costs nothing and can still be taken. It goes out with the
    // redraw that finds the gift sold out.
    RedTipUtil.setCompRedTip(view.btn_buy, !row.price && !isSoldOut);
  }
}

/** Gifts that are offered anew each week, one of them free. */
export class NewServerExclusiveWeekView extends BaseTabView<Fields> {
  /**
   * A subclass changes the offer by overriding this field. Its value is set only after the base
   * constructor has run, so it must be read later, as updateAll does, and not during construction.
   */
  protected readonly cycle: GiftCycle = GiftCycle.Weekly;

  override initOptUI(): void {
    this.loadBg('topImg_week.png', 'topImg', PackNameEnum.NewServerExclusive);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.SuperDiscountGiftInfo, this, () => this.view.itemList.redraw());
  }
  override updateAll(): void {
    this.view.itemList.data = timedGiftTable.where({ cycle: this.cycle });
  }
}
/**
 * Only the cycle differs. The picture at the top, the redraw on SuperDiscountGiftInfo and the way
 * the list is filled are inherited, so a change to the weekly view changes this one too.
 */
export class NewServerExclusiveMonthView extends NewServerExclusiveWeekView {
  protected override readonly cycle = GiftCycle.Monthly;
}
