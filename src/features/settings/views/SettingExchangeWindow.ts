/*
 * Sends the gift code that the player typed to the server. Spaces around it are cut off, and if
 * nothing is left, a notice appears and no request is made. The field is emptied on `updateAll`,
 * not after a claim.
 */
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { GameProxy } from '#net/GameProxy';
import type { SettingExchangeWindow as Fields } from '#ui/fields/Setting';
import { BaseWindow } from '#ui/views/BaseWindow';

/** Turns a gift code into its reward. */
export class SettingExchangeWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Setting, 'SettingExchangeWindow');
  }
  override initOptUI(): void {
    this.view.btn_ok.onClick(this, this.claim);
  }
  override updateAll(): void {
    this.view.input_exchangeCode.text = '';
  }
  private claim(): void {
    const code = this.view.input_exchangeCode.text.trim();
    if (code) GameProxy.setting.getActiveCodeReward(code, () => notices.roll(Lang.get('提交成功')));
    else notices.roll(Lang.get('请输入正确的兑换码'));
  }
}
