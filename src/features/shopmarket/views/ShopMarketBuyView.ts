import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { ShopSellRow } from '#core/tables/t_shop_sell';
import { StringUtil } from '#core/values/StringUtil';
import { GameProxy } from '#net/GameProxy';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { piecesOf } from '#rules/shops/ShopConfig';
import { ShopMarketUtil } from '#rules/shops/ShopMarketUtil';
import type { ShopMarketBuyView as Fields } from '#ui/fields/ShopMarket';
import { BaseWindow } from '#ui/views/BaseWindow';
import { LayerManager } from '#ui/views/LayerManager';
import { limitText } from '#widgets/shops/limitText';

const MOST = 99;

export interface Wanted {
  cfg: ShopSellRow;
  /** The slot of the goods, in shops whose goods change. */
  infoId?: number | null;
}

/** Asks how many to buy; used by all shops that take items or points. */
export class ShopMarketBuyView extends BaseWindow<Fields> {
  private order!: Wanted;

  constructor() {
    super(PackNameEnum.ShopMarket, 'ShopMarketBuyView', null, LayerManager.UI_Tips);
  }
  override initOptUI(): void {
    const { numberInput, btn_ok, btn_cancel } = this.view;
    numberInput.addStep = 1;
    numberInput.setChangeFun(this, this.showTotal);
    btn_ok.onClick(this, this.buy);
    btn_cancel.onClick(this, () => this.close());
  }
  override updateAll(wanted: Wanted): void {
    const { view } = this;
    const { cfg } = wanted;
    const item = new ItemData(cfg.itemId, piecesOf(cfg));
    this.order = wanted;
    view.baseItem.enableToolTip = false;
    view.baseItem.itemData = item;
    view.itemName.text = item.name;
    view.money_icon.url = new ItemData(cfg.currency).getIconRes();
    view.itemPirece.text = StringUtil.formatNumber(cfg.price);
    view.limitNum.text = limitText(cfg);
    view.numberInput.max = ShopMarketUtil.getLeft(cfg) ?? MOST;
    view.numberInput.value = 1;
    this.showTotal();
  }
  private get total(): number {
    return this.order.cfg.price * this.view.numberInput.value;
  }
  private showTotal(): void {
    this.view.buyNum.text = String(this.view.numberInput.value);
    this.view.buyPriece.text = StringUtil.formatNumber(this.total);
  }

  private buy(): void {
    const { total } = this;
    const { cfg, infoId } = this.order;
    if (!ItemUtil.isEnough(cfg.currency, total, true)) return;
    const slot = infoId || ShopMarketUtil.getShopSellTagIdByShopCpdeAndSellId(cfg.shopCode, cfg.sellId);
    GameProxy.shopMarket.buyItem(slot, cfg.sellId, this.view.numberInput.value, () => {
      notices.roll(Lang.get('购买成功'));
      this.close();
    });
  }
}
