import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { ShopSellRow } from '#core/tables/t_shop_sell';
import { GameProxy } from '#net/GameProxy';
import { ItemData } from '#rules/items/ItemData';
import { piecesOf } from '#rules/shops/ShopConfig';
import { ShopMarketUtil } from '#rules/shops/ShopMarketUtil';
import type { ShopMarketBuyView as Fields } from '#ui/fields/ShopMarket';
import { LayerManager } from '#ui/views/LayerManager';
import { AmountWindow } from '#widgets/shops/AmountWindow';
import { limitText } from '#widgets/shops/limitText';

const MOST = 99;

export interface Wanted {
  cfg: ShopSellRow;
  /** The slot of the goods, in shops whose goods change. */
  infoId?: number | null;
}

/** Asks how many to buy; used by all shops that take items or points. */
export class ShopMarketBuyView extends AmountWindow<Fields> {
  private order!: Wanted;

  constructor() {
    super(PackNameEnum.ShopMarket, 'ShopMarketBuyView', null, LayerManager.UI_Tips);
  }
  protected get parts() {
    const { baseItem: item, itemName: name, money_icon: currency, itemPirece: price } = this.view;
    const { numberInput: input, buyNum: amount, buyPriece: total } = this.view;
    return { item, name, currency, price, input, amount, total };
  }
  override updateAll(wanted: Wanted): void {
    const { cfg, infoId } = wanted;
    const bought = infoId ? ShopMarketUtil.getShopSellBuyNumByShopCodeAndId(cfg.shopCode, infoId) : undefined;
    const left = ShopMarketUtil.getLeft(cfg, bought);
    this.order = wanted;
    this.view.baseItem.enableToolTip = false;
    this.view.limitNum.text = limitText(cfg, left, true);
    const item = new ItemData(cfg.itemId, piecesOf(cfg));
    this.offer(item, cfg.price, cfg.currency, left ?? MOST);
  }
  /** What leads to more takes the place of this window. */
  protected override tellShort(): void {
    this.close();
    super.tellShort();
  }
  protected buy(amount: number): void {
    const { cfg, infoId } = this.order;
    const slot = infoId || ShopMarketUtil.getShopSellTagIdByShopCpdeAndSellId(cfg.shopCode, cfg.sellId);
    GameProxy.shopMarket.buyItem(slot, cfg.sellId, amount, () => {
      notices.roll(Lang.get('购买成功'));
      this.close();
    });
  }
}
