import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { CopyRow } from '#core/tables/t_copy';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import { CopyConfig } from '#rules/copies/CopyConfig';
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
      if (this.offer) GameProxy.copy.buyCopyNum(this.offer.copy, this.offer.num);
      this.close();
    });
  }
  override updateAll(offer: { copy: CopyRow; num: number }): void {
    this.offer = offer;
    const { copy, num } = offer;
    const { txt_tip, txt_left, btn_2 } = this.view;
    const tier = CopyConfig.getBuyTier(copy, Cache.role.vipLevel);
    const left = (tier?.most ?? 0) - Cache.copy.getPlayerCopyDataByGroup(copy.group).payNum;
    btn_2.enabled = false;
    if (!tier) notices.roll(Lang.get('您的VIP等级不足'));
    else if (!Cache.role.enoughMoney(MoneyId.diamond, tier.price * num)) notices.roll(Lang.get('您的钻石不足'));
    else if (left < num) notices.roll(Lang.get('今日可购次数已用完，请明日再来'));
    else btn_2.enabled = true;
    txt_tip.text = `<font color='${Color.Blue}'>${(tier?.price ?? 0) * num}</font>${Lang.get('购买一次次数?')}`;
    txt_left.text = `${Lang.get('剩余可购买次数：')}${Math.max(0, left)}${Lang.get('次')}`;
  }
}
