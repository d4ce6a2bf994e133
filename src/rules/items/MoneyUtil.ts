/*
 * Compares balances with prices and builds the texts that show them. `checkEnough` does the
 * comparison for currencies, and `canPay` chooses between it and the general check for items, so
 * that each kind of shortage leads to its own notice.
 */
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { Color } from '#core/values/Color';
import { MathUtil } from '#core/values/MathUtil';
import { MoneyId } from '#rules/player/MoneyId';
import { ItemConfig } from './ItemConfig';
import { ItemData } from './ItemData';
import { ItemUtil } from './ItemUtil';
import { RewardUtil } from './RewardUtil';

/** Checks balances. */
export class MoneyUtil {
  static checkEnough(id: number, amount: number, alert = true, rechargeClosed?: () => void): boolean {
    // Reads the balance directly, so the id must be a currency's. Having exactly the amount is
    // enough.
    const isEnough = Cache.role.money.getMoney(id) >= amount;
    // `rechargeClosed` is handed on only when the balance is short and `alert` is set. Otherwise
    // it is dropped.
    if (!isEnough && alert) notices.short(id, rechargeClosed);
    return isEnough;
  }
  static checkDiamondEnough(amount: number, alert = true, rechargeClosed?: () => void): boolean {
    return MoneyUtil.checkEnough(MoneyId.diamond, amount, alert, rechargeClosed);
  }
  /** For goods of any currency: diamonds can be bought, others have their sources. */
  static canPay(id: number, price: number): boolean {
    return id === MoneyId.diamond ? MoneyUtil.checkDiamondEnough(price) : ItemUtil.isEnough(id, price, true);
  }
  /** Icon and amount inside a question. */
  static getPriceText(amount: number, id: number = MoneyId.diamond): string {
    return RewardUtil.getHtmlImgTag(new ItemData(id, amount));
  }
  static getMoneyName(id: number): string {
    return ItemConfig.getCfg(id)?.name ?? '';
  }
  /** "owned/needed", green where it suffices. */
  static getResourceText(owned?: number, cost?: number, prefix = '', suffix = '', isFormat = false): string {
    // 0 skips the formatting but still shows as "0", whereas a missing value shows as nothing.
    const shown = (value?: number): string => (isFormat && value ? MathUtil.formatNum(value) : String(value ?? ''));
    // Missing numbers count as 0 here: 5/5 is green, 4/5 is red, and a missing cost is green.
    const color = (owned ?? 0) >= (cost ?? 0) ? Color.Green : Color.Red;
    return `<font color='${color}'>${prefix}${shown(owned)}/${shown(cost)}${suffix}</font>`;
  }
}
