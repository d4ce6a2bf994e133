/*
 * Shows the fragments on sale for one race at a time, and the player's coins. Changing the race
 * fills the list anew, while a change of money touches only the balance. An entry doesn't buy
 * anything itself: it checks the money and hands its row to the shop's purchase window.
 */
import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { ShopSellRow } from '#core/tables/t_shop_sell';
import { MathUitl } from '#core/values/MathUitl';
import { NetEventName } from '#net/NetEventName';
import { ItemData } from '#rules/items/ItemData';
import { piecesOf } from '#rules/shops/ShopConfig';
import type { ProphetShopWindow as Fields, ProphetShopItem as ItemFields } from '#ui/fields/ProphetPalace';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';

export class ProphetShopItem extends ListRenderer<ShopSellRow, ItemFields> {
  override initOptUI(): void {
    // Keeps a press on the item's picture from also counting as a click on the entry, which would
    // open the purchase.
    this.view.baseItem.isStopBubble = true;
    this.on('click', this, this.onBuy);
  }
  private onBuy(): void {
    const cfg = this.getData();
    // Checks the price of a single purchase in the row's own currency.
    if (cfg && Cache.role.enoughMoney(cfg.currency, cfg.price))
      ViewManager.showView(ModuleType.ShopMarket, PanelType.ShopMarketBuyView, { cfg });
  }
  override setData(row: ShopSellRow): void {
    super.setData(row);
    const { view } = this;
    // The count on the picture is the number of pieces that one purchase brings.
    const item = new ItemData(row.itemId, piecesOf(row));
    view.baseItem.itemData = item;
    view.txt_itemName.text = item.name;
    // The icon is always the prophet's coin, whatever the row's currency, so rows listed here are
    // expected to be priced in it.
    view.loader_money.url = new ItemData(Cache.prophe.money).getIconRes();
    view.txt_money.text = String(row.price);
  }
}

/** Sells hero fragments for the prophet's coins, by race. */
export class ProphetShopWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.ProphetPalace, 'ProphetShopWindow');
  }
  override initOptUI(): void {
    const { view } = this;
    view.list_item.animateType = ListAnimation.FadeIn;
    view.loader_money.url = new ItemData(Cache.prophe.money).getIconRes();
    view.c_phyle.on('changed', this, this.updateItems);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.MoneyUpdate, this, this.updateMoney);
  }
  override updateAll(): void {
    this.view.c_phyle.selectedIndex = 0;
    // Called directly, because the index may already be 0 and then nothing has changed to trigger
    // it.
    this.updateItems();
    this.updateMoney();
  }
  private updateItems(): void {
    const { list_item: list, c_phyle } = this.view;
    // The index goes to the cache as it is, so the order of the controller's pages has to match
    // what getShopItems expects.
    list.data = Cache.prophe.getShopItems(c_phyle.selectedIndex);
    list.doAnimateShow();
  }
  private updateMoney(): void {
    this.view.txt_money.text = MathUitl.formatNum(Cache.role.money.getMoney(Cache.prophe.money));
  }
}
