/*
 * Runs the holy feather shop, from the goods list to the purchase. The page splits the shop's rows
 * between two tabs, a press on a row checks the balance and opens the amount window with the row
 * and the number the player can afford, and the window narrows that number by the purchase limit
 * before it sends the order. A change of money refreshes only the balance, so the affordable
 * number is worked out at each press.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { OpenConfig } from '#core/config/OpenConfig';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { ShopSellRow } from '#core/tables/t_shop_sell';
import type { PointerEvent2D } from '#engine/stage/Stage';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil, ToolTipTypeEnum } from '#rules/items/ItemUtil';
import { piecesOf, ShopCode, ShopConfig } from '#rules/shops/ShopConfig';
import { ShopMarketUtil } from '#rules/shops/ShopMarketUtil';
import type {
  HolyFeatherShopBuyWindow as BuyFields,
  HolyFeatherShop as Fields,
  HolyFeatherShopItem as ItemFields,
} from '#ui/fields/Welfare';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { AmountWindow } from '#widgets/shops/AmountWindow';
import { limitText } from '#widgets/shops/limitText';
import { ToolTipManager } from '#widgets/tooltips/ToolTipManager';

const FEATHERS = 110420001;
const HERO = 1;
const SHOWN_HERO = 10101;
/**
 * Ceiling for one purchase when the balance or the purchase limit gives no number of its own.
 */
const MOST = 99;

/**
 * One cell serves both kinds of goods: a controller page switches between the hero picture and the
 * equipment picture, and only the one in use gets the item.
 */
export class HolyFeatherShopItem extends ListRenderer<ShopSellRow, ItemFields> {
  override initOptUI(): void {
    const { baseItem, equipItem } = this.view;
    this.onClick(this, this.open);
    // a press on the picture tells about the goods, and doesn't buy them
    baseItem.isStopBubble = true;
    equipItem.on('click', this, (event: PointerEvent2D) => {
      event.stopped = true;
      ToolTipManager.show({ type: ToolTipTypeEnum.GodEquipItem, data: equipItem.itemData });
    });
  }
  override setData(row: ShopSellRow): void {
    super.setData(row);
    if (!row) return;
    const { view } = this;
    // The item is built with the number of pieces in one purchase, so the price beside it is for
    // the whole bundle.
    const item = new ItemData(row.itemId, piecesOf(row));
    const isHero = row.kind === HERO;
    view.c_isGodEquip.selectedPage = isHero ? 'no' : 'yes';
    if (isHero) view.baseItem.itemData = item;
    else view.equipItem.itemData = item;
    view.txt_name.text = item.name;
    view.loader_moneyIcon.url = new ItemData(row.currency).getIconRes();
    view.txt_price.text = String(row.price);
  }
  /**
   * Stops when the balance doesn't cover one purchase, so the window opens only for goods the
   * player can pay for.
   */
  private open(): void {
    const cfg = this.getData()!;
    const { currency, price } = cfg;
    if (!ItemUtil.isEnough(currency, price, true)) return;
    // Rounded down to whole purchases: a balance of 250 at a price of 60 gives 4.
    const max = Math.floor(ItemUtil.getItemCount(currency) / price);
    ViewManager.showView(ModuleType.Welfare, PanelType.HolyFeatherShopBuyWindow, { cfg, max });
  }
}

/** Sells hero fragments and god equipment for holy feathers. */
export class HolyFeatherShop extends BaseTabView<Fields> {
  /**
   * Read once when the page is created; the tabs only filter this list.
   */
  private readonly rows = ShopConfig.getSellsByCode(ShopCode.HolyFeather);

  override initOptUI(): void {
    const { heroModel, list_tab, list_goods } = this.view;
    this.loadBg('holyFeatherShopTopBg.jpg');
    this.loadBg('holyFeatherShopItemBg.jpg', 'loader_bg2');
    heroModel.heroId = SHOWN_HERO;
    list_goods.animateType = ListAnimation.ScaleIn;
    list_tab.data = ['英 雄', '神 装'].map((text) => ({ text: Lang.get(text) }));
    list_tab.on('clickItem', this, this.showGoods);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.MoneyUpdate, this, this.showBalance);
  }
  /**
   * The tab is reset before the goods are drawn, because showGoods reads the selected index to
   * choose the kind.
   */
  override updateAll(): void {
    this.view.list_tab.setSelectedIndex(0);
    this.showBalance();
    this.showGoods();
  }
  private showBalance(): void {
    this.view.moneyItem.setData({ id: FEATHERS, text: String(Cache.role.money.getMoney(FEATHERS)) });
  }
  /**
   * Serves tab presses as well as the opening of the page. Index 0 stands for heroes and any other
   * index for the rest.
   */
  private showGoods(): void {
    const { list_tab, list_goods } = this.view;
    // until god equipment is unlocked, its tab can't be opened
    if (list_tab.selectedIndex && !OpenConfig.isOpen('HeroGodEquip')) list_tab.setSelectedIndex(0);
    const isHero = !list_tab.selectedIndex;
    // The comparison keeps rows whose kind agrees with the tab: hero rows on the first, all other
    // kinds on the second.
    list_goods.setVirtualData(this.rows.filter(({ kind }) => (kind === HERO) === isHero));
    list_goods.scrollToView(0);
    list_goods.doAnimateShow();
  }
}

/** Asks how many to buy. */
export class HolyFeatherShopBuyWindow extends AmountWindow<BuyFields> {
  private row!: ShopSellRow;

  constructor() {
    super(PackNameEnum.Welfare, 'HolyFeatherShopBuyWindow');
  }
  /**
   * Hands this window's fields to AmountWindow under the names it works with, so the layout may
   * name them differently.
   */
  protected get parts() {
    const { baseItem: item, txt_itemName: name, loader_moneyIcon: currency, txt_price: price } = this.view;
    const { numberInput: input, txt_total: total } = this.view;
    return { item, name, currency, price, input, total };
  }
  override updateAll({ cfg, max }: { cfg: ShopSellRow; max: number }): void {
    const left = ShopMarketUtil.getLeft(cfg);
    // The smaller of what can be paid and what may still be bought: max 4 with 2 left gives 2.
    // Without a limit, 99 takes its place, so max 250 gives 99. A max of 0 also becomes 99, while
    // a left of 0 stays 0, which is why the two operators differ.
    const most = Math.min(max || MOST, left ?? MOST);
    // Kept for buy, which receives nothing but the amount.
    this.row = cfg;
    this.view.baseItem.enableToolTip = false;
    this.view.txt_purchaseLimit.text = limitText(cfg, left);
    this.offer(new ItemData(cfg.itemId, piecesOf(cfg)), cfg.price, cfg.currency, most);
  }
  /**
   * The window closes in the callback of the order and not at the press.
   */
  protected buy(amount: number): void {
    const { sellId, itemId, price } = this.row;
    GameProxy.shopProxy.buy(sellId, itemId, price, amount, () => this.close());
  }
}
