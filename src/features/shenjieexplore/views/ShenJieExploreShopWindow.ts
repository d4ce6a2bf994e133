/*
 * Fills the run's shop window with one row per piece of goods, first the unsold and then the sold
 * ones, as read from the cache. The window expands the cached counts per content id into wares; a
 * row draws its ware and, when clicked, starts the purchase. The window's list and its rows share
 * the same ware objects, so a purchase changes the object and the row redraws from it.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { DateUtil } from '#core/time/DateUtil';
import { contentRow } from '#rules/copies/shenjie';
import type {
  ShenJieExploreShopWindow as Fields,
  ShenJieExploreShopItem as RowFields,
} from '#ui/fields/ShenJieExplore';
import { countDown } from '#ui/parts/countDown';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { buy, itemOf, priceOf, type Ware } from './merchantWindow';

export class ShenJieExploreShopItem extends ListRenderer<Ware, RowFields> {
  override initOptUI(): void {
    this.view.baseItem.isStopBubble = true;
    this.on('click', this, () => {
      const ware = this.getData()!;
      if (!ware.isSold)
        buy(ware.row, 0, () => {
          // The flag is set on the ware even if its row has moved on, so the goods appear sold
          // when the list draws them again. A row may show other goods by the time the purchase
          // goes through, hence the check before redrawing.
          ware.isSold = true;
          if (this.getData() === ware) this.refresh();
        });
    });
  }
  override setData(ware: Ware): void {
    super.setData(ware);
    const { txt_goodsName, baseItem, loader_priceItemIcon, txt_price, txt_discount, c_state } = this.view;
    const { icon, count } = priceOf(ware.row);
    const item = itemOf(ware.row);
    txt_goodsName.text = item.name;
    baseItem.itemData = item;
    loader_priceItemIcon.url = icon;
    txt_price.text = count;
    txt_discount.text = `${ware.row.discountOrAnswer}${Lang.get('折')}`;
    c_state.selectedPage = ware.isSold ? 'sold' : 'onSale';
  }
}

/** The run's shop: goods that called merchants have left, until the run ends. */
export class ShenJieExploreShopWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.ShenJieExplore, 'ShenJieExploreShopWindow');
  }
  override updateAll(): void {
    const { unsoldItems = {}, soldItems = {} } = Cache.shenjieExplore.shenjieShopInfo ?? {};
    const { list_goods, c_empty, txt_countdown } = this.view;
    // equal goods are listed one by one
    const waresOf = (counts: Record<number, number>, isSold: boolean): Ware[] =>
      Object.entries(counts).flatMap(([id, count]) => {
        const row = contentRow(Number(id));
        // Counts of { 7: 2 } give two wares of row 7, each an object of its own, so that selling
        // one leaves the other on sale. Ids without a content row are left out.
        return row ? Array.from({ length: count }, () => ({ row, isSold })) : [];
      });
    const wares = [...waresOf(unsoldItems, false), ...waresOf(soldItems, true)];
    c_empty.selectedPage = wares.length ? 'goods' : 'empty';
    list_goods.setVirtualData(wares);
    list_goods.animateType = ListAnimation.ScaleIn;
    list_goods.doAnimateShow();
    countDown(txt_countdown, Cache.shenjieExplore.endsAt, (left) => {
      txt_countdown.text = DateUtil.formatTime(left);
    });
  }
}
