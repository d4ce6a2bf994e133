import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { SummonPoolRow } from '#core/tables/t_summon_pool';
import { Color } from '#core/values/Color';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import { MoneyId } from '#rules/player/MoneyId';
import { type Draw, goodsOf, timesOf } from '#rules/summon/draws';
import type { EvocationUseTipView as Fields } from '#ui/fields/Evocation';
import { BaseWindow } from '#ui/views/BaseWindow';
import { agree, start } from '../draw';

export interface Question {
  pool: SummonPoolRow;
  kind: Draw;
}
const coloured = (color: string, text: string | number): string => `<font color='${color}'>${text}</font>`;

/** Asks whether to pay with something other than tickets: it buys an item, and the draws come as an extra. */
export class EvocationUseTipView extends BaseWindow<Fields> {
  private question!: Question;

  constructor() {
    super(PackNameEnum.Evocation, 'EvocationUseTipView');
  }
  override initOptUI(): void {
    this.view.btn_cancel.onClick(this, () => this.close());
    this.view.btn_ok.onClick(this, this.confirm);
  }
  override updateAll(question: Question): void {
    this.question = question;
    const { view } = this;
    const { pool, kind } = question;
    const cost = Cache.evocation.costOf(pool, kind);
    const goods = goodsOf(pool, kind)[0];
    if (!cost) return;
    const owned = ItemUtil.getItemCount(cost.id);
    const ownedText = coloured(owned >= cost.itemAmount ? Color.Green : Color.Red, owned);
    view.loader_itemSpentIcon.url = cost.getIconRes();
    view.txt_amountOwnedCount.text = `${coloured(Color.Green, cost.itemAmount)}${Lang.get('（拥有')}${ownedText}）`;
    view.c.selectedPage = goods ? 'purchaseLine' : 'noPurchase';
    if (!goods) return;
    const name = coloured(Color.Orange, new ItemData(goods.id).name);
    const draws = coloured(Color.Green, timesOf(kind));
    view.txt_purchase.text = `${Lang.get('购买')}${coloured(Color.Green, goods.count)}${name}${Lang.get('（同时附赠')}${draws}${Lang.get('次招募机会）')}`;
  }
  private confirm(): void {
    const { pool, kind } = this.question;
    const cost = Cache.evocation.costOf(pool, kind);
    this.close();
    if (!cost || !RewardUtil.isEnoughItem(cost, true)) return;
    if (cost.id === MoneyId.diamond) agree();
    start(pool, kind);
  }
}
