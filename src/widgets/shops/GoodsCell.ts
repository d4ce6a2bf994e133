/*
 * Renders one thing on sale and starts its purchase. `setData` takes either a table row or a slot
 * of a shop, reduces both to a row and an optional count of purchases, and fills the panel from
 * them. The sold-out state, the limit text and the click all go by these two fields, so they
 * follow the data set last. A click opens the buying view only if something is left and the price
 * of one can be paid.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ShopSellRow } from '#core/tables/t_shop_sell';
import { StringUtil } from '#core/values/StringUtil';
import type { GObject } from '#engine/interface/GObject';
import type { GTextField } from '#engine/interface/GTextField';
import { ItemData } from '#rules/items/ItemData';
import { piecesOf, ShopConfig } from '#rules/shops/ShopConfig';
import { type ShopGoods, ShopMarketUtil } from '#rules/shops/ShopMarketUtil';
import type { GButton } from '#ui/parts/GButton';
import type { GLoader } from '#ui/parts/GLoader';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import type { BaseItem } from '../cells/BaseItem';
import { limitText } from './limitText';

/** Something to buy: what, for how much, and how often yet. Each shop has its panel for it, and a class of its name. */
export class GoodsCell<Fields extends object = object> extends ListRenderer<ShopGoods | ShopSellRow, Fields> {
  protected row?: ShopSellRow;
  /** Changing shops may lay out the same goods twice, and count each slot by itself. */
  private bought?: number;

  override initOptUI(): void {
    this.getChild<GButton>('btn_buy')!.onClick(this, this.onBuy);
  }
  private get left(): number | undefined {
    // Undefined without a row or, as `limitText` reads it, without a limit. `isSoldOut` compares
    // strictly with 0, so undefined never counts as sold out.
    return this.row && ShopMarketUtil.getLeft(this.row, this.bought);
  }
  get isSoldOut(): boolean {
    return this.left === 0;
  }
  override setData(goods: ShopGoods | ShopSellRow): void {
    super.setData(goods);
    // Three shapes arrive here: a row, a wrapper whose `info` is a row, and a wrapper whose `info`
    // has a count of its own. In the last case `info.itemId` is the id of a sell row, not of the
    // item that is sold.
    const info = goods instanceof ShopSellRow ? goods : goods?.info;
    const isRow = info instanceof ShopSellRow;
    const row = isRow ? info : info && ShopConfig.getShopSellById(info.itemId);
    this.row = row;
    this.bought = isRow ? undefined : info?.bought;
    // `row` is already cleared at this point, so a click on a cell without goods ends early in
    // `onBuy`.
    if (!row) return;
    const item = new ItemData(row.itemId, piecesOf(row));
    const icon = this.getChild<BaseItem>('baseItem')!;
    icon.itemData = item;
    icon.setIconGray(this.isSoldOut);
    this.part<GTextField>('txt_name', 'shopSellName').text = item.name;
    this.part<GTextField>('txt_price', 'sell_price').text = StringUtil.formatNumber3(row.price);
    this.part<GLoader>('sell_icon', 'loader_priceIcon').url = new ItemData(row.currency).getIconRes();
    this.part<GTextField>('sell_limit', 'txt_purchaseLimit').text = this.limit;
  }
  protected get limit(): string {
    return this.isSoldOut ? Lang.get('已售罄') : limitText(this.row!, this.left);
  }
  /** Panels have different names for some parts. */
  private part<T extends GObject>(name: string, other: string): T {
    // A panel must have a part by one of the two names; with neither, the assignment at the caller
    // throws.
    return (this.getChild<T>(name) ?? this.getChild<T>(other))!;
  }

  protected onBuy(): void {
    const { row } = this;
    if (!row) return;
    if (this.isSoldOut) notices.roll(Lang.get('已售罄'));
    else if (this.canPay(row)) {
      const goods = this.getData();
      // A table row belongs to no slot, hence null. Because of `||`, an id of 0 becomes null as
      // well.
      const infoId = goods instanceof ShopSellRow ? null : goods?.id || null;
      ViewManager.showView(ModuleType.ShopMarket, PanelType.ShopMarketBuyView, { cfg: row, infoId });
    }
  }
  /** Whether the player can pay for one. If not, shows where the currency comes from. */
  protected canPay({ currency, price }: ShopSellRow): boolean {
    return Cache.role.enoughMoney(currency, price);
  }
}
