/*
 * Draws the goods of one shop and the balance of its currency, as the base of the shop tabs.
 * updateAll draws everything; after that, shop and VIP events redraw the goods, and money and bag
 * events the balance. Subclasses set shopCode and override goods, currency or redraw. The getters
 * are read anew at each drawing, so shopCode must be set before it starts.
 */
import { LocalEventName } from '#core/events/LocalEventName';
import { type ShopRow, shopTable } from '#core/tables/t_shop';
import type { GTextField } from '#engine/interface/GTextField';
import { NetEventName } from '#net/NetEventName';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { ShopConfig } from '#rules/shops/ShopConfig';
import { type ShopGoods, ShopMarketUtil } from '#rules/shops/ShopMarketUtil';
import { type GList, ListAnimation } from '#ui/parts/GList';
import type { GLoader } from '#ui/parts/GLoader';
import { BaseTabView } from '#ui/views/BaseTabView';

/**
 * The two parts of the balance are optional; a page that lacks either shows none.
 */
export interface ShopFields {
  shop_list: GList;
  consumeItem?: GLoader;
  consumeNum?: GTextField;
}

/** A tab with the goods of one shop, and the player's balance of its currency. */
export class ShopPanel<Fields extends ShopFields = ShopFields> extends BaseTabView<Fields> {
  /**
   * With 0 no shop is found, currency is 0 too, and showBalance leaves the old balance standing.
   */
  protected shopCode = 0;
  /** Whether the goods slide in again after each purchase. */
  protected readonly comesAnew: boolean = false;

  override initOptUI(): void {
    this.view.shop_list.animateType = ListAnimation.FadeIn;
  }
  override addListenerOnShow(): void {
    // Only this event can make the goods slide in again; the initial data and a new VIP level just
    // redraw them.
    this.addAutoLocalEvent(LocalEventName.updateShopMarkInfo, this, this.onBought);
    this.addAutoLocalEvent(LocalEventName.initShopMarkInfo, this, this.redraw);
    this.addAutoNetEvent(NetEventName.PlayerVipUpdate, this, this.redraw);
    this.addAutoNetEvent(NetEventName.MoneyUpdate, this, this.showBalance);
    // A currency can also be an item in the bag, so the balance follows both events.
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, this.showBalance);
  }
  override updateAll(_data?: unknown): void {
    this.showBalance();
    this.redraw();
    // Comes after redraw, because it animates the goods that the list holds by then.
    this.comeIn();
  }
  /** Lets the goods slide in again. */
  protected comeIn(): void {
    const { shop_list: list } = this.view;
    // An empty list has no first row to scroll to.
    if (!list.data?.length) return;
    list.scrollToView(0);
    list.doAnimateShow();
  }
  private onBought(): void {
    this.redraw();
    if (this.comesAnew) this.comeIn();
  }
  protected redraw(): void {
    this.view.shop_list.data = this.goods;
  }
  protected get goods(): readonly ShopGoods[] {
    return ShopMarketUtil.getShopSellListBySeverOpenDay(ShopConfig.getSellsByCode(this.shopCode));
  }
  protected get shop(): ShopRow | undefined {
    return shopTable.get(this.shopCode);
  }

  /** What the balance at the top counts. */
  protected get currency(): number {
    return this.shop?.currency ?? 0;
  }
  private showBalance(): void {
    const { consumeItem, consumeNum } = this.view;
    const { currency } = this;
    if (!currency || !consumeItem || !consumeNum) return;
    consumeItem.url = new ItemData(currency).getIconRes();
    consumeNum.text = String(ItemUtil.getItemCount(currency));
  }
}
