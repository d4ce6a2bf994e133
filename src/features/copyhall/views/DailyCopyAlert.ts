/*
 * Offers further entries to a copy for diamonds. updateAll keeps the offer, asks the copy cache
 * for its price, the purchases left and a possible refusal, and turns the buying button off if
 * anything speaks against it. That button sends the kept offer to the server and closes the
 * window; the other one just closes it.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { CopyRow } from '#core/tables/t_copy';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import { MoneyId } from '#rules/player/MoneyId';
import type { DailyCopyAlert as Fields } from '#ui/fields/CopyHall';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { BaseWindow } from '#ui/views/BaseWindow';

/** Asks whether to buy further entries. */
export class DailyCopyAlert extends BaseWindow<Fields> {
  private offer?: [copy: CopyRow, num: number];

  constructor() {
    super(PackNameEnum.CopyHall, 'DailyCopyAlert');
  }
  override initOptUI(): void {
    this.view.btn_1.onClick(this, this.close);
    this.view.btn_2.onClick(this, () => {
      if (this.offer) GameProxy.copy.payCopyNum(...this.offer);
      this.close();
    });
  }
  override updateAll(offer: [copy: CopyRow, num: number]): void {
    // Kept for the click handler, which is set up once and must send the offer shown last.
    this.offer = offer;
    const { txt_tip, txt_left, btn_2 } = this.view;
    const { price, left, refusal } = Cache.copy.offerOf(...offer);
    // without a price the VIP level is too low
    const isShort = price > 0 && !Cache.role.enoughMoney(MoneyId.diamond, price);
    // A lack of diamonds is told before the cache's own refusal. At price 0 the money isn't
    // checked, so only the refusal can block the purchase.
    const reason = isShort ? Lang.get('您的钻石不足') : refusal;
    if (reason) notices.roll(reason);
    btn_2.enabled = !reason;
    txt_tip.text = `${HtmlUtil.color(price, Color.Blue)}${Lang.get('购买一次次数?')}`;
    txt_left.text = `${Lang.get('剩余可购买次数：')}${left}${Lang.get('次')}`;
  }
}
