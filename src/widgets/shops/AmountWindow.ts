/*
 * Runs a purchase dialog whose layout comes from subclasses through `parts`. A subclass calls
 * `offer` to fill in the item, price, currency and maximum; after that, each change of the input
 * recomputes the total and its colour. Confirming goes one of three ways: a notice at amount zero,
 * `buy` if the balance covers the total, `tellShort` if not. Price and currency are kept in
 * fields, while the amount is read from the input each time.
 */
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Color } from '#core/values/Color';
import { StringUtil } from '#core/values/StringUtil';
import type { GTextField } from '#engine/interface/GTextField';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import type { GButton } from '#ui/parts/GButton';
import type { GLoader } from '#ui/parts/GLoader';
import { BaseWindow } from '#ui/views/BaseWindow';
import type { NumberInput } from '../bars/NumberInput';
import type { BaseItem } from '../cells/BaseItem';

interface Buttons {
  btn_ok: GButton;
  btn_cancel: GButton;
}
/** What such a window consists of. Each panel has names of its own for it. */
interface Parts {
  item: BaseItem;
  name: GTextField;
  currency?: GLoader;
  price: GTextField;
  input: NumberInput;
  amount?: GTextField;
  total: GTextField;
}

/** Asks how many of a thing to buy, and shows the total price: green if the player can pay it. */
export abstract class AmountWindow<Fields extends Buttons> extends BaseWindow<Fields> {
  /**
   * Price and currency stay 0 until `offer` runs, and so does the total.
   */
  private price = 0;
  private currency = 0;

  protected abstract get parts(): Parts;
  protected abstract buy(amount: number): void;
  /** Says what is missing, and leads to where there is more. */
  protected tellShort(): void {
    // The result is dropped: `isPayable` has already said no, and the call is made for what it
    // shows.
    MoneyUtil.canPay(this.currency, this.total);
  }

  override initOptUI(): void {
    const { btn_ok, btn_cancel } = this.view;
    const { input } = this.parts;
    input.addStep = 1;
    input.setChangeFun(this, this.showTotal);
    btn_ok.onClick(this, () => {
      if (!input.value) notices.roll(Lang.get('已售罄'));
      else if (this.isPayable) this.buy(input.value);
      else this.tellShort();
    });
    btn_cancel.onClick(this, () => this.close());
  }
  protected offer(item: ItemData, price: number, currency: number, max: number): void {
    const { parts } = this;
    this.price = price;
    this.currency = currency;
    parts.item.itemData = item;
    parts.name.text = item.name;
    parts.price.text = StringUtil.formatNumber(price);
    if (parts.currency) parts.currency.url = new ItemData(currency).getIconRes();
    parts.input.max = max;
    parts.input.value = 1;
    // Called directly, so the total is right even if setting the value reports no change.
    this.showTotal();
  }
  private get total(): number {
    // Always computed afresh: a price of 30 and an input of 4 give 120.
    return this.price * this.parts.input.value;
  }
  private get isPayable(): boolean {
    return ItemUtil.isEnough(this.currency, this.total);
  }
  private showTotal(): void {
    const { input, amount, total } = this.parts;
    if (amount) amount.text = String(input.value);
    total.text = StringUtil.formatNumber(this.total);
    total.color = this.isPayable ? Color.Green : Color.Red;
  }
}
