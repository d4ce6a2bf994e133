/*
 * Shows the daily gifts on two pages, each with single gifts, a bundle of them and a free gift.
 * The selected tab button determines the page, and the other handlers read the page from it rather
 * than keep their own copy. What is sold out or claimed comes from the cache, so the view
 * refreshes itself when the server sends new gift counts. Buying and claiming both go through
 * takeGift.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { TimedGiftRow } from '#core/tables/t_timed_gift';
import { NetEventName } from '#net/NetEventName';
import { RewardUtil } from '#rules/items/RewardUtil';
import { YUAN } from '#rules/recharge/PayType';
import { type DailyGifts, dailyPages } from '#rules/recharge/timedGifts';
import type {
  NewServerExclusiveDailyView as Fields,
  NewServerExclusiveDailyItem as ItemFields,
} from '#ui/fields/NewServerExclusive';
import { redDots } from '#ui/hooks/redDots';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseTabView } from '#ui/views/BaseTabView';
import { RedTip } from '#widgets/reddots/RedTip';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { limitOf, takeGift } from './periodGifts';

/** Between two presses on the free gift, in milliseconds. */
const PAUSE = 500;

export class NewServerExclusiveDailyItem extends ListRenderer<TimedGiftRow, ItemFields> {
  override initOptUI(): void {
    this.view.btn_buy.onClick(this, () => takeGift(this.getData()!));
  }
  override setData(row: TimedGiftRow): void {
    super.setData(row);
    if (!row) return;
    const { view } = this;
    view.titleText.text = row.title;
    view.discountTxt.text = `${row.discount}%`;
    view.limitText.text = limitOf(row);
    // Prices of timed gifts are divided by YUAN for display, here and on the bundle's button.
    view.btn_buy.title = Lang.get('￥{0}', row.price / YUAN);
    view.itemList.data = RewardUtil.parseConsumeToItemDatas(row.rewards);
    view.c_state.selectedPage = Cache.newServerExclusive.isSoldOut(row) ? 'soldOut' : 'forSale';
  }
}

/** The daily gifts on two pages, each with a free one. */
export class NewServerExclusiveDailyView extends BaseTabView<Fields> {
  private readonly pages = dailyPages();
  /**
   * Makes the first press count at any time, since its distance to minus infinity is greater than
   * any pause.
   */
  private lastTap = Number.NEGATIVE_INFINITY;

  private get page(): DailyGifts {
    // Falls back to the first page while no button is selected, as an index of -1 finds no page.
    return this.pages[this.view.tabBtnList.selectedIndex] ?? this.pages[0]!;
  }
  /** Whether this page's free gift was claimed today. */
  get isGet(): boolean {
    // Nothing is remembered here: with a limit of 1 and 0 left, 1 was bought and the gift counts
    // as claimed. Until the server has sent its counts the full limit counts as left, so the gift
    // appears unclaimed.
    return Cache.newServerExclusive.isSoldOut(this.page.free);
  }
  override initOptUI(): void {
    this.loadBg('topImg_daily.png', 'topImg', PackNameEnum.NewServerExclusive);
    const { view } = this;
    // The list must have its data before the dots are attached, because the two buttons are
    // fetched from it by index.
    view.tabBtnList.data = [{ text: Lang.get('超值豪礼') }, { text: Lang.get('至尊礼包') }];
    redDots.attach(RedTip.NewServerExclusiveDaily1, view.tabBtnList.getChildAt(0)!);
    redDots.attach(RedTip.NewServerExclusiveDaily2, view.tabBtnList.getChildAt(1)!);
    view.tabBtnList.on('clickItem', this, this.onClickTab);
    view.buyBtn.onClick(this, () => takeGift(this.page.whole));
    view.dailyGiftBtn.onClick(this, this.takeFree);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.SuperDiscountGiftInfo, this, this.updateListItem);
  }
  override updateAll(): void {
    this.view.tabBtnList.selectedIndex = 0;
  }
  private onClickTab(): void {
    const { view, page } = this;
    view.c_tab.selectedIndex = view.tabBtnList.selectedIndex;
    view.buyBtn.title = Lang.get('￥{0}', page.whole.price / YUAN);
    view.itemList.data = page.single;
    this.updateListItem();
  }
  private takeFree(): void {
    if (this.isGet) {
      notices.roll(Lang.get('今日已领取'));
      return;
    }
    const now = performance.now();
    const isTooSoon = now - this.lastTap <= PAUSE;
    // Presses that come too soon are remembered as well, so quick tapping prolongs the pause: of
    // presses at 0, 400 and 800 ms only the first counts, and the next has to come after 1300 ms.
    this.lastTap = now;
    if (!isTooSoon) takeGift(this.page.free);
  }
  private updateListItem(): void {
    const { view, page } = this;
    view.itemList.redraw();
    // One sold out single gift is enough to close the bundle for this page.
    view.buyBtn.enabled = !page.single.some((row) => Cache.newServerExclusive.isSoldOut(row));
    RedTipUtil.setCompRedTip(view.dailyGiftBtn, !this.isGet);
  }
}
