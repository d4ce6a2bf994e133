import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { ShopSellRow } from '#core/tables/t_shop_sell';
import { GameProxy } from '#net/GameProxy';
import { ItemData } from '#rules/items/ItemData';
import { usedFrom } from '#rules/items/usedFrom';
import { piecesOf } from '#rules/shops/ShopConfig';
import { ShopMarketUtil } from '#rules/shops/ShopMarketUtil';
import type { ShopMarketBuyView as Fields } from '#ui/fields/ShopMarket';
import { ask } from '#ui/views/ask';
import { LayerManager } from '#ui/views/LayerManager';
import { AmountWindow } from '#widgets/shops/AmountWindow';
import { limitText } from '#widgets/shops/limitText';

const MOST = 99;

export interface Wanted {
  cfg: ShopSellRow;
  /** The slot of the goods, in shops whose goods change. */
  infoId?: number | null;
}

/** Why an item would lie about: the player can't use it yet, or has no use any more for anything that a box holds. */
function doubtAbout(item: ItemData): string {
  const from = usedFrom(item.id);
  if (Cache.role.level < from) return Lang.get('{0}{1}级才用得上', item.name, from);
  const contents = item.itemInfo?.contentsList ?? [];
  const isSpare = contents.length > 0 && contents.every(({ id }) => Cache.machineStory.isSpare(new ItemData(id)));
  return isSpare ? Lang.get('你已经用不上{0}', item.name) : '';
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
    const bought = (): void => {
      notices.roll(Lang.get('购买成功'));
      this.close();
    };
    const send = (): void => GameProxy.shopMarket.buyItem(slot, cfg.sellId, amount, bought);
    const doubt = doubtAbout(new ItemData(cfg.itemId));
    if (doubt) ask(doubt + Lang.get('，仍要购买吗？'), send);
    else send();
  }
}
