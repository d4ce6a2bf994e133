/*
 * Fills a window with a shop's goods, the balance of its currency and, if the panel has them,
 * refresh buttons. `initOptUI` has to run before the goods are read, because it decides where they
 * come from: with a free refresh button they are the slots laid out for the player, without one
 * the rows of the table. `updateAll` draws everything, and later events redraw just the balance or
 * the goods.
 */
import { LocalEventName } from '#core/events/LocalEventName';
import type { PackNameEnum } from '#core/screens/PackNameEnum';
import { shopTable } from '#core/tables/t_shop';
import type { GTextField } from '#engine/interface/GTextField';
import { NetEventName } from '#net/NetEventName';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { ShopConfig } from '#rules/shops/ShopConfig';
import { type ShopGoods, ShopMarketUtil } from '#rules/shops/ShopMarketUtil';
import type { GButton } from '#ui/parts/GButton';
import { type GList, ListAnimation } from '#ui/parts/GList';
import type { GLoader } from '#ui/parts/GLoader';
import { BaseWindow } from '#ui/views/BaseWindow';
import { ShopRefresh } from './ShopRefresh';

/**
 * A feature's own shop in a window: its goods as `GoodsCell`s, the balance of its currency and, where its panel has
 * buttons for them, refreshes.
 */
export class ShopWindow<Fields extends object = object> extends BaseWindow<Fields> {
  private refreshes?: ShopRefresh;

  constructor(
    pkg: PackNameEnum,
    component: string,
    readonly shopCode: number,
  ) {
    super(pkg, component);
  }
  private get list(): GList {
    // Takes the first list of the view whatever its name, so a panel needs at least one.
    return this.view.glists![0]!;
  }

  override initOptUI(): void {
    // A panel without this button is a normal case: `refreshes` then stays undefined, which also
    // switches the source of `goods`. With it, the other three parts are expected too.
    const free = this.getGObject<GButton>('btn_freeRefresh', false);
    this.list.animateType = ListAnimation.ScaleIn;
    if (!free) return;
    this.refreshes = new ShopRefresh(
      this.shopCode,
      {
        free,
        paid: this.getGObject<GButton>('btn_paidRefresh')!,
        used: this.getGObject<GTextField>('txt_refreshesUsed')!,
        time: this.getGObject<GTextField>('txt_freeTime')!,
      },
      () => this.comeIn(),
      { used: '刷新次数: ', time: '免费刷新：' },
    );
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.MoneyUpdate, this, this.showBalance);
    // Changes of the shop call `showGoods` alone, which doesn't replay the entrance; that is left
    // to opening and to a finished refresh.
    this.addAutoLocalEvent(LocalEventName.updateShopMarkInfo, this, this.showGoods);
    this.addAutoLocalEvent(LocalEventName.initShopMarkInfo, this, this.showGoods);
  }
  override updateAll(_data?: unknown): void {
    this.showBalance();
    this.showGoods();
    // Comes after `showGoods`, because `comeIn` does nothing while the list has no data.
    this.comeIn();
  }
  protected get goods(): readonly ShopGoods[] {
    return this.refreshes
      ? ShopMarketUtil.getShopCellByShopCode(this.shopCode)
      : ShopMarketUtil.getShopSellListBySeverOpenDay(ShopConfig.getSellsByCode(this.shopCode));
  }
  private showGoods(): void {
    this.list.data = this.goods;
    this.refreshes?.show();
  }
  private comeIn(): void {
    if (!this.list.data?.length) return;
    this.list.scrollToView(0);
    this.list.doAnimateShow();
  }
  private showBalance(): void {
    const currency = shopTable.get(this.shopCode)?.currency;
    if (!currency) return;
    // Panels name these parts differently, and the first name found wins. If the shop has a
    // currency, its panel must have one icon and one text from these lists, or the assignments
    // below throw.
    const icon = ['moneyIcon', 'loader_money', 'loader_moneyIcon'].map((name) => this.getGObject<GLoader>(name, false));
    const text = ['txt_num', 'txt_money'].map((name) => this.getGObject<GTextField>(name, false));
    icon.find(Boolean)!.url = new ItemData(currency).getIconRes();
    text.find(Boolean)!.text = String(ItemUtil.getItemCount(currency));
  }
}
