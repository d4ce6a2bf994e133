import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { CopyRow } from '#core/tables/t_copy';
import { GameProxy } from '#net/GameProxy';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { MoneyId } from '#rules/player/MoneyId';
import type { DailyCopyAlert as Fields } from '#ui/fields/CopyHall';
import { BaseWindow } from '#ui/views/BaseWindow';

/** Asks whether to buy further entries. */
export class DailyCopyAlert extends BaseWindow<Fields> {
  private offer?: { copy: CopyRow; num: number };

  constructor() {
    super(PackNameEnum.CopyHall, 'DailyCopyAlert');
  }
  override initOptUI(): void {
    this.view.btn_1.onClick(this, this.close);
    this.view.btn_2.onClick(this, () => {
      if (this.offer) GameProxy.copy.payCopyNum(this.offer.copy, this.offer.num);
      this.close();
    });
  }
  override updateAll(offer: { copy: CopyRow; num: number }): void {
    this.offer = offer;
    const { copy, num } = offer;
    const { txt_tip, txt_left, btn_2 } = this.view;
    const { price, left, refusal } = Cache.copy.offerOf(copy, num);
    if (refusal) notices.roll(refusal);
    btn_2.enabled = !refusal && Cache.role.enoughMoney(MoneyId.diamond, price);
    if (!refusal && !btn_2.enabled) notices.roll(Lang.get('您的钻石不足'));
    txt_tip.text = `${MoneyUtil.getPriceText(price)}${Lang.get('购买一次次数?')}`;
    txt_left.text = `${Lang.get('剩余可购买次数：')}${left}${Lang.get('次')}`;
  }
}
