/*
 * Runs a shop on the map with one window for both looking in from outside and buying inside. Which
 * of the two applies is read from the place's status in Cache.thunder, and it sets the button's
 * title and action as well as whether goods can be bought. Each opening asks for skills and goods
 * again, and an item works out its price from the skills of the run. After a purchase the item
 * marks its good as sold and redraws itself.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { ShopSellRow } from '#core/tables/t_shop_sell';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import type { SThunderPoint, SThunderShop } from '#protocol/thunder';
import { shopPrice } from '#rules/copies/thunder';
import { ItemData } from '#rules/items/ItemData';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { MoneyId } from '#rules/player/MoneyId';
import { ShopConfig } from '#rules/shops/ShopConfig';
import type { ThunderShopWindow as Fields, ThunderShopItem as ItemFields } from '#ui/fields/Thunder';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseWindow } from '#ui/views/BaseWindow';

export class ThunderShopItem extends ListRenderer<SThunderShop, ItemFields> {
  /**
   * Undefined if the good has no row in the shop table; the item then stops drawing early and buy
   * does nothing.
   */
  private row?: ShopSellRow;
  /** The price, with the discount of a skill of the run. */
  private get price(): number {
    return shopPrice(this.row?.price ?? 0, Cache.thunder.skills);
  }

  override initOptUI(): void {
    this.view.btn_buy.onClick(this, this.buy);
  }
  override setData(good: SThunderShop, _index?: number, _length?: number, isInside?: unknown): void {
    super.setData(good);
    const { baseItem, btn_buy, c_discount, txt_discount } = this.view;
    this.row = ShopConfig.getShopSellById(good.shopSellId);
    if (!this.row) return;
    const { price } = this;
    const { listPrice, itemId, count } = this.row;
    baseItem.itemData = new ItemData(itemId, Math.max(1, count));
    c_discount.selectedPage = price === listPrice ? 'no' : 'yes';
    // Tenths of the list price, rounded down: 150 of 200 is 7.5 and shows as 7.
    txt_discount.text = `${Math.floor((price / listPrice) * 10)}${Lang.get('折')}`;
    btn_buy.icon = good.buy ? '' : URLManager.getIconUrl(MoneyId.diamond);
    btn_buy.title = good.buy ? Lang.get('已售完') : String(price);
    // From outside the goods can be seen but not bought, and a sold one stays disabled.
    btn_buy.enabled = !!isInside && !good.buy;
  }
  private buy(): void {
    const good = this.getData();
    const { row } = this;
    if (!good || !row) return;
    // Checked with the price at the moment of the press. If the diamonds don't suffice, the shop
    // window is hidden and no question follows.
    if (!MoneyUtil.checkDiamondEnough(this.price)) {
      ViewManager.hideView(ModuleType.Thunder, PanelType.ThunderShopWindow);
      return;
    }
    const item = new ItemData(row.itemId);
    const owned = HtmlUtil.color(String(Cache.pack.itemPack.getItemCountById(row.itemId)), Color.Green);
    // Goods are counted from 1 in the request but from 0 in the list, hence the added one.
    ask(`${Lang.get('是否购买')}${item.getName(true)}(${Lang.get('拥有')}：${owned})？`, () =>
      GameProxy.thunder.shopBuy(this.itemIndex + 1, () => {
        // The good is the same object as in the window's list, so it still counts as sold when
        // showGoods draws the list again.
        good.buy = 1;
        this.setData(good, this.itemIndex, 0, true);
      }),
    );
  }
}

/** A shop on the map: when the player leaves it, it is gone. */
export class ThunderShopWindow extends BaseWindow<Fields> {
  private point!: SThunderPoint;
  private goods: SThunderShop[] = [];

  constructor() {
    super(PackNameEnum.Thunder, 'ThunderShopWindow');
  }
  override initOptUI(): void {
    this.view.loader_icon.url = URLManager.getImgUrl('type_5.png', PackNameEnum.Thunder);
    this.view.btn_ok.onClick(this, () => {
      // The same button gives up the shop when inside and enters it when outside, so the state is
      // read at the press.
      if (this.isInside) {
        GameProxy.thunder.shopEnd();
        this.close();
        return;
      }
      const { point } = this;
      GameProxy.thunder.goToShop(point, () => {
        // Must come before showGoods, which reads the status to decide whether the player is
        // inside.
        Cache.thunder.updateCurrentPointStatus(point, 1);
        this.showGoods();
        GameProxy.thunder.getThunderInfo();
      });
    });
  }
  override updateAll(place: SThunderPoint): void {
    this.point = place;
    // Emptied first, so the goods of another shop are not seen until the answer arrives.
    this.goods = [];
    this.showGoods();
    // the price depends on the skills, so they are asked for first
    GameProxy.thunder.getSkills(() => {});
    GameProxy.thunder.getShopInfo(place, (goods) => {
      this.goods = goods;
      if (this.isShow) this.showGoods();
    });
  }
  private get isInside(): boolean {
    // Worked out on each use and not stored, so it follows the status in the cache.
    return Cache.thunder.getPointStatus(this.point) === 1;
  }
  private showGoods(): void {
    const { isInside } = this;
    const { c_ok, btn_ok, list_item } = this.view;
    c_ok.selectedPage = isInside || Cache.thunder.isCanSelect(this.point) ? 'yes' : 'no';
    btn_ok.title = Lang.get(isInside ? '放 弃' : '前 往');
    // Set before the data, so that items drawn from it know whether they may be bought.
    list_item.extData = isInside;
    list_item.data = this.goods;
  }
}
