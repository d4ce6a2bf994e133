/*
 * Puts a price before the player and starts the draw once they accept it. updateAll looks up the
 * pool, keeps it with the kind of draw, and fills in the cost, the stock and what is bought;
 * confirm works from those two kept values. It computes the cost afresh, so the stock at the press
 * counts and not the number on screen.
 */
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { type SummonPoolRow, summonPoolTable } from '#core/tables/t_summon_pool';
import { Color } from '#core/values/Color';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { MoneyId } from '#rules/player/MoneyId';
import { type Draw, goodsOf, timesOf } from '#rules/summon/draws';
import { EvocationUtil } from '#rules/summon/EvocationUtil';
import type { EvocationUseTipView as Fields } from '#ui/fields/Evocation';
import { BaseWindow } from '#ui/views/BaseWindow';
import { agree, start, tellLack } from '../draw';

export interface Question {
  /** Of the pool. */
  id: number;
  evocationType: Draw;
}
const coloured = (color: string, text: string | number): string => `<font color='${color}'>${text}</font>`;

/** Asks whether to pay with something other than tickets: it buys an item, and the draws come as an extra. */
export class EvocationUseTipView extends BaseWindow<Fields> {
  private pool!: SummonPoolRow;
  private kind!: Draw;

  constructor() {
    super(PackNameEnum.Evocation, 'EvocationUseTipView');
  }
  override initOptUI(): void {
    this.view.btn_cancel.onClick(this, () => this.close());
    this.view.btn_ok.onClick(this, this.confirm);
  }
  override updateAll({ id, evocationType: kind }: Question): void {
    this.pool = summonPoolTable.where({ id })[0]!;
    this.kind = kind;
    const { view, pool } = this;
    const cost = EvocationUtil.getCostItemIdAndNum(pool, kind);
    const goods = goodsOf(pool, kind)[0];
    if (!cost) return;
    const owned = coloured(cost.enough ? Color.Green : Color.Red, ItemUtil.getItemCount(cost.itemId));
    view.loader_itemSpentIcon.url = new ItemData(cost.itemId).getIconRes();
    view.txt_amountOwnedCount.text = `${coloured(Color.Green, cost.num)}${Lang.get('（拥有')}${owned}）`;
    // Without goods the page has no purchase line, so its text is left unwritten below.
    view.c.selectedPage = goods ? 'purchaseLine' : 'noPurchase';
    if (!goods) return;
    const name = coloured(Color.Orange, new ItemData(goods.id).name);
    const draws = coloured(Color.Green, timesOf(kind));
    view.txt_purchase.text = `${Lang.get('购买')}${coloured(Color.Green, goods.count)}${name}${Lang.get('（同时附赠')}${draws}${Lang.get('次招募机会）')}`;
  }
  /**
   * When the stock covers the cost, a true answer from the limit check leaves the window open and
   * starts nothing. Otherwise the window closes first: a shortage then goes to tellLack, a missing
   * cost ends silently, and a covered cost leads on to the draw.
   */
  private confirm(): void {
    const { pool, kind } = this;
    const cost = EvocationUtil.getCostItemIdAndNum(pool, kind);
    if (cost?.enough && EvocationUtil.getLimitOperByTypeAndEvocationType(pool.id, kind, true)) return;
    this.close();
    if (!cost?.enough) {
      if (cost) tellLack(cost);
      return;
    }
    if (cost.itemId === MoneyId.diamond) agree();
    start(pool, kind);
  }
}
