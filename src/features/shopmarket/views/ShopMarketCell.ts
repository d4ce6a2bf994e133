import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import type { ShopSellRow } from '#core/tables/t_shop_sell';
import { StringUtil } from '#core/values/StringUtil';
import { SShopItem } from '#protocol/shop';
import { ItemData } from '#rules/items/ItemData';
import { piecesOf, ShopCode, ShopConfig } from '#rules/shops/ShopConfig';
import { type ShopGoods, ShopMarketUtil } from '#rules/shops/ShopMarketUtil';
import type { ShopMarketCell as Fields } from '#ui/fields/ShopMarket';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { limitText } from './limitText';

const rowOf = ({ info }: ShopGoods): ShopSellRow | undefined =>
  info instanceof SShopItem ? ShopConfig.getShopSellById(info.itemId) : info;

/** Something to buy: what, for how much, and how often yet. */
export class ShopMarketCell extends ListRenderer<ShopGoods, Fields> {
  private row?: ShopSellRow;

  override initOptUI(): void {
    this.view.btn_buy.onClick(this, this.onBuyView);
  }
  /** Sold out. */
  get isBuy(): boolean {
    return this.view.sell_out.visible;
  }
  override setData(goods: ShopGoods): void {
    super.setData(goods);
    const { view } = this;
    const row = goods && rowOf(goods);
    this.row = row;
    if (!row) return;
    const item = new ItemData(row.itemId, piecesOf(row));
    const isSoldOut = ShopMarketUtil.getLeft(row) === 0;
    view.baseItem.itemData = item;
    view.baseItem.setIconGray(isSoldOut);
    view.shopSellName.text = item.name;
    view.sell_icon.url = new ItemData(row.currency).getIconRes();
    view.sell_price.text = StringUtil.formatNumber3(row.price);
    const tenths = row.listPrice ? Math.floor((row.price / row.listPrice) * 10) : 10;
    view.discountBox.visible = tenths < 10;
    view.discount_num.text = tenths + Lang.get('折');
    view.sell_out.visible = isSoldOut;
    view.sell_limit.text = this.isForVip
      ? `VIP${row.vip}${Lang.get('专属')}`
      : isSoldOut
        ? Lang.get('已售罄')
        : limitText(row);
    if (view.c_show) view.c_show.selectedPage = row.shopCode === ShopCode.Heroes ? 'heroShop' : 'otherShop';
  }
  private get isForVip(): boolean {
    return Cache.role.vipLevel < (this.row?.vip || 0);
  }

  private onBuyView(): void {
    const { row } = this;
    if (!row) return;
    if (this.isForVip) notices.roll(`VIP${row.vip}${Lang.get('才可购买')}`);
    else if (this.isBuy) notices.roll(Lang.get('已售罄'));
    else
      ViewManager.showView(ModuleType.ShopMarket, PanelType.ShopMarketBuyView, {
        cfg: row,
        infoId: this.getData()!.id || null,
      });
  }
}
/** The lucky shop's, which the tutorial tells apart. */
export class ShopMarketCell1 extends ShopMarketCell {}
