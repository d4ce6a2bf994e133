/*
 * Sells the goods of a merchant, who either stands on a cell or was called, and supplies the
 * price, item and purchase helpers for wares. The window turns the merchant into wares and gives
 * its rows a buy function through the list's extra data. A press leads to a check of the player's
 * means, a question and then the request. When the purchase is through, the window raises the buy
 * event, which it also listens to in order to redraw its list.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { CopyShenjieExploreEventContentRow } from '#core/tables/t_copy_shenjie_explore_event_content';
import { Color } from '#core/values/Color';
import { StringUtil } from '#core/values/StringUtil';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { contentRow } from '#rules/copies/shenjie';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import { readRewards } from '#rules/items/rewardText';
import type {
  ShenJieExploreCallWindow as Fields,
  ShenJieExploreCallItem as RowFields,
} from '#ui/fields/ShenJieExplore';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ask } from '#ui/views/ask';
import { BaseWindow } from '#ui/views/BaseWindow';
import type { Merchant } from '../shenjieexplore';

export interface Ware {
  row: CopyShenjieExploreEventContentRow;
  /**
   * Can change after creation: a row may set it once its ware is bought.
   */
  isSold: boolean;
}
export const itemOf = ({ items }: CopyShenjieExploreEventContentRow): ItemData =>
  RewardUtil.parseConsumeToItemDatas(items)[0]!;
export const priceOf = ({ cost }: CopyShenjieExploreEventContentRow): { icon: string; count: string } => {
  const [{ id = 0, count = 0 } = {}] = readRewards(cost);
  return { icon: new ItemData(id).getIconRes(), count: StringUtil.formatNumber3(count) };
};
/** Buys after a question. `pos` is the merchant's cell, 0 for the run's shop. */
export function buy(row: CopyShenjieExploreEventContentRow, pos: number, bought: () => void): void {
  const [{ id = 0, count = 0 } = {}] = readRewards(row.cost);
  // Checked before the question, so the player is asked to confirm only what they can pay.
  if (!ItemUtil.isEnough(id, count, true)) return;
  const item = itemOf(row);
  const black = (text: string): string => HtmlUtil.color(text, Color.Black);
  const price = `${black(Lang.get('是否消耗'))}${HtmlUtil.addItemImg(id)}${black(`${count}${Lang.get('购买')}`)}`;
  ask(`${price}${item.getName(true)}${black(`x${item.itemAmount}？`)}`, () =>
    GameProxy.shenJieExplore.buyShopItem(row.id, pos, bought),
  );
}

export class ShenJieExploreCallItem extends ListRenderer<Ware, RowFields> {
  /** Called when the row's button is pressed; set by the window. */
  onBuy?: (ware: Ware) => void;

  override initOptUI(): void {
    this.view.btn_buy.onClick(this, () => this.onBuy?.(this.getData()!));
  }
  override setData(ware: Ware, _index?: number, _length?: number, onBuy?: unknown): void {
    super.setData(ware);
    // The window's buy function arrives here as the list's extra data. It is stored anew each
    // time, as it is bound to the merchant shown.
    this.onBuy = onBuy as (ware: Ware) => void;
    const { baseItem, txt_goodsName, txt_discount, btn_buy } = this.view;
    const { row, isSold } = ware;
    const { icon, count } = priceOf(row);
    baseItem.itemData = itemOf(row);
    txt_goodsName.text = itemOf(row).name;
    txt_discount.text = `${row.discountOrAnswer}${Lang.get('折')}`;
    btn_buy.icon = icon;
    btn_buy.title = count;
    btn_buy.enabled = !isSold;
  }
}

/** A merchant on a cell, or a called one, who only offers a single thing. */
export class ShenJieExploreCallWindow extends BaseWindow<Fields> {
  private merchant!: Merchant;

  constructor() {
    super(PackNameEnum.ShenJieExplore, 'ShenJieExploreCallWindow');
  }
  override initOptUI(): void {
    this.loadBg('callShopBg.jpg');
  }
  private get wares(): Ware[] {
    const { merchant } = this;
    // Only a merchant on a cell has a pos. Their wares come from the cache with each read, and a
    // content without a state counts as sold; a called merchant has one ware, made from the id and
    // always on sale.
    if ('pos' in merchant)
      return Cache.shenjieExplore.contentsAt(merchant.pos).map(({ row, state }) => ({ row, isSold: !state }));
    const row = contentRow(merchant.id);
    return row ? [{ row, isSold: false }] : [];
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.ShenJieExploreBuyItem, this, this.showRest);
  }
  override updateAll(merchant: Merchant): void {
    this.merchant = merchant;
    const { list_goods } = this.view;
    // Set before the data, so that rows find the buy function when they are filled. A called
    // merchant has no cell, so 0 is sent.
    list_goods.extData = ({ row }: Ware) => buy(row, 'pos' in merchant ? merchant.pos : 0, () => this.sold());
    list_goods.data = this.wares;
  }
  private sold(): void {
    const { merchant } = this;
    // Raised before the check for closing, so the list redraws even if goods remain. The window
    // closes once a cell's merchant has sold everything; for a called one it stays open with an
    // empty list.
    Dispatcher.event(NetEventName.ShenJieExploreBuyItem);
    if ('pos' in merchant && Cache.shenjieExplore.isBuyAllMysteryItem(merchant.pos)) this.close();
  }
  private showRest(): void {
    // a called merchant only offers a single thing
    this.view.list_goods.data = 'pos' in this.merchant ? this.wares : [];
  }
}
