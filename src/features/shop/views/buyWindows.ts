/*
 * Offers an amount of one item in two windows that share a base class. Each updateAll finds the
 * row, then gives item, price, currency and upper bound to `offer`; the chosen amount comes back
 * through `buy`. One window buys through the shop's own request, the other through the function of
 * the activity's shop.
 */
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { ShopSellRow } from '#core/tables/t_shop_sell';
import { GameProxy } from '#net/GameProxy';
import { ItemData } from '#rules/items/ItemData';
import { readRewards } from '#rules/items/rewardText';
import { MoneyId } from '#rules/player/MoneyId';
import { MOST_AT_ONCE, ShopCode, ShopConfig, ShopSellActiveConfig } from '#rules/shops/ShopConfig';
import { ShopMarketUtil } from '#rules/shops/ShopMarketUtil';
import type { LimitExchangeBuyWindow as ExchangeFields, ShopBuyWindow as Fields } from '#ui/fields/Shop';
import { AmountWindow } from '#widgets/shops/AmountWindow';
import type { Exchange } from '../ExchangeShop';

/** The parts that both panels share. */
const partsOf = ({ baseItem, txt_name, txt_price, numberInput2, txt_num, txt_total }: Fields | ExchangeFields) => ({
  item: baseItem,
  name: txt_name,
  price: txt_price,
  input: numberInput2,
  amount: txt_num,
  total: txt_total,
});

/** Sells an item that the player lacks, over any screen. */
export class ShopBuyWindow extends AmountWindow<Fields> {
  private row?: ShopSellRow | null;

  constructor() {
    super(PackNameEnum.Shop, 'ShopBuyWindow');
  }
  protected get parts() {
    return partsOf(this.view);
  }
  override updateAll({ itemData, max }: { itemData: ItemData; max?: number }): void {
    this.row = ShopConfig.getShopSell(itemData.id, ShopCode.Direct);
    // Undefined means that no limit is known, while 0 means that nothing is left.
    const left = this.row ? ShopMarketUtil.getLeft(this.row) : undefined;
    const leftText = left === undefined ? '' : Lang.get('剩余可购：{0}', left);
    this.view.txt_limit.text = max ? Lang.get('限购：') + max : leftText;
    // A given max wins, then the number left, then MOST_AT_ONCE. With no max and 0 left, ?? keeps
    // the 0, where || would offer the full amount.
    this.offer(itemData, this.row?.price ?? 0, MoneyId.diamond, max || (left ?? MOST_AT_ONCE));
  }
  protected buy(amount: number): void {
    const { row } = this;
    // Without a row there is nothing to send. The window closes only when the callback runs.
    if (row) GameProxy.shopProxy.buy(row.sellId, row.itemId, row.price, amount, () => this.close());
  }
}

/** Exchanges goods for the currency of an activity. */
export class LimitExchangeBuyWindow extends AmountWindow<ExchangeFields> {
  private exchange!: Exchange;

  constructor() {
    super(PackNameEnum.Shop, 'LimitExchangeBuyWindow');
  }
  protected get parts() {
    // Adds the picture of the currency, which differs by activity here, whereas the other window
    // uses diamonds.
    return { ...partsOf(this.view), currency: this.view.loader_money };
  }
  override updateAll(exchange: Exchange): void {
    this.exchange = exchange;
    // The fallback of 1 must equal the one in LimitExchangeShopWindow, or the goods id would be
    // sought among the wrong rows.
    const row = ShopSellActiveConfig.getCfgByShopType(exchange.shop.shopType ?? 1).find(
      ({ id }) => id === exchange.goodsId,
    )!;
    const [goods] = readRewards(row.goods);
    const [cost] = readRewards(row.cost);
    this.view.txt_limit.text = Lang.get('剩余可购：{0}', exchange.max);
    this.offer(new ItemData(goods!.id, goods!.count), cost!.count, cost!.id, exchange.max);
  }
  protected buy(amount: number): void {
    const { shop, goodsId } = this.exchange;
    // The exchange returns nothing to wait for, so the window closes at once.
    shop.exchange(shop.activeId, goodsId, amount);
    this.close();
  }
  /**
   * Runs the base class's handling first, then closes the window as well.
   */
  protected override tellShort(): void {
    super.tellShort();
    this.close();
  }
}
