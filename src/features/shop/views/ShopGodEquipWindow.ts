/*
 * Sells mech pieces, with one tab for each suit. A press on a tab filters the goods of one shop
 * code down to that suit, and a press on a piece asks before the request is sent. Whether a piece
 * is locked depends on the chapter reached, which is compared when a row is filled and again for
 * the hint. The balance follows the money event on its own, without a redraw of the pieces.
 */
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { mechSuitTable } from '#core/tables/t_mech_suit';
import type { ShopSellRow } from '#core/tables/t_shop_sell';
import { StringUtil } from '#core/values/StringUtil';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { MECH_MATERIAL } from '#rules/heroes/mechPieces';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { piecesOf, ShopCode, ShopConfig, shopProgress } from '#rules/shops/ShopConfig';
import type { ShopGodEquipWindow as Fields, ShopGodEquipItem as ItemFields } from '#ui/fields/Shop';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ask } from '#ui/views/ask';
import { BaseWindow } from '#ui/views/BaseWindow';

/**
 * Item id of the money whose balance the window shows. The price of a piece names its own currency
 * in its row.
 */
const COIN = 110320001;

/**
 * A piece for chapter 5 is locked at progress 4 and open at 5. A chapter that is empty or no
 * number counts as 0.
 */
const isLocked = ({ chapter }: ShopSellRow): boolean => (Number(chapter) || 0) > shopProgress.chapter();

/** A piece of a suit; some are locked until a chapter of TianJie is passed. */
export class ShopGodEquipItem extends ListRenderer<ShopSellRow, ItemFields> {
  override initOptUI(): void {
    // a press on the picture tells about the piece, and doesn't buy it
    this.view.baseItem.isStopBubble = true;
    this.onClick(this, this.ask);
  }
  override setData(row: ShopSellRow): void {
    super.setData(row);
    const { view } = this;
    const isOpen = !isLocked(row);
    const item = new ItemData(row.itemId, piecesOf(row));
    view.baseItem.itemData = item;
    view.txt_name.text = item.name;
    view.txt_num.text = String(row.listPrice);
    view.loader_money.url = new ItemData(row.currency).getIconRes();
    // A locked piece takes no presses, so ask is reached only for open ones.
    this.touchable = isOpen;
    view.c_lock.selectedPage = isOpen ? 'open' : 'locked';
    view.txt_tip.text = isOpen ? '' : Lang.get('到达第{0}章', StringUtil.getChineseNum(Number(row.chapter)));
  }
  /**
   * The bare `ask` in here is the imported dialog and not this method, which would be `this.ask`.
   */
  private ask(): void {
    const { sellId, itemId, listPrice: price, currency } = this.getData()!;
    const icon = HtmlUtil.addImg(new ItemData(currency).getIconRes());
    // The balance is checked on confirming, not on asking, and the request for one piece goes out
    // only if the check succeeds.
    ask(
      Lang.get('是否消耗{0}{1}购买商品？', icon, price),
      () => MoneyUtil.checkEnough(currency, price) && GameProxy.shopProxy.buy(sellId, itemId, price, 1),
    );
  }
}

/** Sells god equipment, by suits. */
export class ShopGodEquipWindow extends BaseWindow<Fields> {
  /**
   * The map keeps one key for each suit type, in the order in which the table first names it. A
   * tab's index is therefore an index into this array.
   */
  private readonly suits = [...new Map(mechSuitTable.all().map((row) => [row.suitType, row])).keys()];

  constructor() {
    super(PackNameEnum.Shop, 'ShopGodEquipWindow');
  }
  override initOptUI(): void {
    const { list_tab } = this.view;
    // The tab's label is the first three characters of the text in the suit's first row.
    list_tab.data = this.suits.map((type) => ({
      text: mechSuitTable.where({ suitType: type })[0]!.text.slice(0, 3),
    }));
    list_tab.on('clickItem', this, this.showSuit);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.MoneyUpdate, this, this.showBalance);
  }
  override updateAll(): void {
    this.showBalance();
    this.view.list_tab.selectedIndex = 0;
    // Looks at the pieces of all suits, so the hint can show although the chosen suit is fully
    // open.
    this.view.txt_hint.visible = ShopConfig.getSellsByCode(ShopCode.GodEquip).some(isLocked);
  }
  private showBalance(): void {
    this.view.loader_money.url = new ItemData(COIN).getIconRes();
    this.view.txt_num.text = String(ItemUtil.getItemCount(COIN));
  }
  private showSuit(): void {
    const { list_item, list_tab } = this.view;
    const suit = this.suits[list_tab.selectedIndex];
    // the material is listed with the first suit
    list_item.data = ShopConfig.getSellsByCode(ShopCode.GodEquip).filter(
      ({ itemId }) => (itemId === MECH_MATERIAL ? 1 : new ItemData(itemId).suit) === suit,
    );
    // A shorter suit chosen after scrolling down should start at its top.
    list_item.scrollToView(0);
  }
}
