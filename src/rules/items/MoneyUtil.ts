import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Color } from '#core/values/Color';
import { MathUitl } from '#core/values/MathUitl';
import { MoneyId } from '#rules/player/MoneyId';
import { toRecharge } from '../recharge/toRecharge';
import { ItemConfig } from './ItemConfig';

/** Checks balances; who lacks diamonds is asked to the recharge screen. */
export class MoneyUtil {
  static checkEnough(id: number, amount: number, alert = true, rechargeClosed?: () => void): boolean {
    if (Cache.role.money.getMoney(id) >= amount) return true;
    if (!alert) return false;
    const name = MoneyUtil.getMoneyName(id);
    if (id !== MoneyId.diamond) {
      notices.roll(Lang.get('你的{0}不足', name));
      return false;
    }
    notices.ask(Lang.get('您的{0}不足，是否前往充值?', name), Lang.get('前往'), () => toRecharge(rechargeClosed));
    return false;
  }
  static checkDiamondEnough(amount: number, alert = true, rechargeClosed?: () => void): boolean {
    return MoneyUtil.checkEnough(MoneyId.diamond, amount, alert, rechargeClosed);
  }
  static getMoneyName(id: number): string {
    return ItemConfig.getCfg(id)?.name ?? '';
  }
  /** "owned/needed", green where it suffices. */
  static getResourceText(owned: number, cost: number, prefix = '', suffix = '', isFormat = false): string {
    const shown = (value: number): string => (isFormat ? MathUitl.formatNum(value) : String(value));
    const color = owned >= cost ? Color.Green : Color.Red;
    return `<font color='${color}'>${prefix}${shown(owned)}/${shown(cost)}${suffix}</font>`;
  }
}
