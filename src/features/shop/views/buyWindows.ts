import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { ShopSellRow } from '#core/tables/t_shop_sell';
import { Color } from '#core/values/Color';
import type { GTextField } from '#engine/interface/GTextField';
import { GameProxy } from '#net/GameProxy';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { readRewards } from '#rules/items/rewardText';
import { MoneyId } from '#rules/player/MoneyId';
import { ShopCode, ShopConfig, ShopSellActiveConfig } from '#rules/shops/ShopConfig';
import type { LimitExchangeBuyWindow as ExchangeFields, ShopBuyWindow as Fields } from '#ui/fields/Shop';
import type { GButton } from '#ui/parts/GButton';
import { BaseWindow } from '#ui/views/BaseWindow';
import type { NumberInput } from '#widgets/bars/NumberInput';
import type { BaseItem } from '#widgets/cells/BaseItem';
import type { Exchange } from '../ExchangeShop';

const USUAL_MOST = 999;

interface Common {
  baseItem: BaseItem;
  numberInput2: NumberInput;
  txt_name: GTextField;
  txt_price: GTextField;
  txt_num: GTextField;
  txt_total: GTextField;
  txt_limit: GTextField;
  btn_ok: GButton;
  btn_cancel: GButton;
}

/** Chooses a number and shows the total price: green if the player can pay it. */
class AmountWindow<F extends Common> extends BaseWindow<F> {
  protected price = 0;
  protected currency: number = MoneyId.diamond;

  override initOptUI(): void {
    const { numberInput2, btn_ok, btn_cancel } = this.view;
    numberInput2.addStep = 1;
    numberInput2.setChangeFun(this, this.showTotal);
    btn_ok.onClick(this, () => this.buy());
    btn_cancel.onClick(this, () => this.close());
  }
  protected offer(item: ItemData, price: number, max: number): void {
    const { view } = this;
    this.price = price;
    view.baseItem.itemData = item;
    view.txt_name.text = item.name;
    view.txt_price.text = String(price);
    view.numberInput2.max = max;
    view.numberInput2.value = 1;
    this.showTotal();
  }
  protected get total(): number {
    return this.price * this.view.numberInput2.value;
  }
  private showTotal(): void {
    const { txt_num, txt_total, numberInput2 } = this.view;
    txt_num.text = String(numberInput2.value);
    txt_total.text = String(this.total);
    txt_total.color = ItemUtil.getItemCount(this.currency) >= this.total ? Color.Green : Color.Red;
  }
  protected buy(): void {}
}

/** Sells an item that the player lacks, over any screen. */
export class ShopBuyWindow extends AmountWindow<Fields> {
  private row?: ShopSellRow | null;

  constructor() {
    super(PackNameEnum.Shop, 'ShopBuyWindow');
  }
  override updateAll({ itemData, max }: { itemData: ItemData; max?: number }): void {
    this.row = ShopConfig.getShopSell(itemData.id, ShopCode.Direct);
    this.view.txt_limit.text = max ? Lang.get('限购：') + max : '';
    this.offer(itemData, this.row?.price ?? 0, max || this.row?.limit || USUAL_MOST);
  }
  protected override buy(): void {
    const { row, price } = this;
    if (row && MoneyUtil.checkDiamondEnough(this.total))
      GameProxy.shopProxy.buy(row.sellId, row.itemId, price, this.view.numberInput2.value, () => this.close());
  }
}

/** Exchanges goods for the currency of an activity. */
export class LimitExchangeBuyWindow extends AmountWindow<ExchangeFields> {
  private exchange!: Exchange;

  constructor() {
    super(PackNameEnum.Shop, 'LimitExchangeBuyWindow');
  }
  override updateAll(exchange: Exchange): void {
    this.exchange = exchange;
    const row = ShopSellActiveConfig.getCfgByShopType(exchange.shop.shopType ?? 1).find(
      ({ id }) => id === exchange.goodsId,
    )!;
    const [goods] = readRewards(row.goods);
    const [cost] = readRewards(row.cost);
    this.currency = cost!.id;
    this.view.loader_money.url = new ItemData(cost!.id).getIconRes();
    this.view.txt_limit.text = Lang.get('剩余可购：{0}', exchange.max);
    this.offer(new ItemData(goods!.id, goods!.count), cost!.count, exchange.max);
  }
  protected override buy(): void {
    const { shop, goodsId } = this.exchange;
    if (ItemUtil.isEnough(this.currency, this.total, true))
      shop.exchange(shop.activeId, goodsId, this.view.numberInput2.value, () => this.close());
    else this.close();
  }
}
