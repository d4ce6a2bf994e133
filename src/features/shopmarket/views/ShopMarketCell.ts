import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import type { ShopSellRow } from '#core/tables/t_shop_sell';
import { ShopCode } from '#rules/shops/ShopConfig';
import type { ShopGoods } from '#rules/shops/ShopMarketUtil';
import type { ShopMarketCell as Fields } from '#ui/fields/ShopMarket';
import { GoodsCell } from '#widgets/shops/GoodsCell';

/** Goods of the main shops; some have a discount or need a VIP level. */
export class ShopMarketCell extends GoodsCell<Fields> {
  get isBuy(): boolean {
    return this.isSoldOut;
  }
  override setData(goods: ShopGoods): void {
    super.setData(goods);
    const { view, row } = this;
    if (!row) return;
    const tenths = row.listPrice ? Math.floor((row.price / row.listPrice) * 10) : 10;
    view.discountBox.visible = tenths < 10;
    view.discount_num.text = tenths + Lang.get('折');
    view.sell_out.visible = this.isSoldOut;
    if (view.c_show) view.c_show.selectedPage = row.shopCode === ShopCode.Heroes ? 'heroShop' : 'otherShop';
  }
  private get isForVip(): boolean {
    return Cache.role.vipLevel < (this.row?.vip || 0);
  }
  protected override get limit(): string {
    return this.isForVip ? `VIP${this.row!.vip}${Lang.get('专属')}` : super.limit;
  }
  protected override onBuy(): void {
    if (this.isForVip) notices.roll(`VIP${this.row!.vip}${Lang.get('才可购买')}`);
    else super.onBuy();
  }
  /** Always true: the buy window checks the price, and offers diamonds if they are missing. */
  protected override canPay(_row: ShopSellRow): boolean {
    return true;
  }
}
/** A cell of the lucky shop; the tutorial finds it by this class. */
export class ShopMarketCell1 extends ShopMarketCell {}
