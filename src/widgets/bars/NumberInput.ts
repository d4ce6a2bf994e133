/*
 * Holds a number between two bounds and keeps the text field in step with it. Typing, the step
 * buttons and the maximum button all go through take, which sets the value and then tells the
 * listener; code that assigns value directly changes the same number without telling it. The
 * slider variant joins in through two empty hooks that the setters call.
 */
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import type { NumberInput as Fields, NumberInput2 as Fields2 } from '#ui/fields/Common';
import { BaseComponent } from '#ui/parts/BaseComponent';

type Changed = (value: number) => void;

/** Lets the player choose a number by typing, in steps, or the maximum at once. */
export class NumberInput<More extends object = object> extends BaseComponent<Fields & More> {
  minTip = Lang.get('已经是最小数量');
  maxTip = Lang.get('已经是最大数量');
  min = 1;
  minusStep = 1;
  addStep = 10;
  /**
   * Set here without the setter, whose hook needs the view's slider in the subclass.
   */
  private most = 999;
  private count = 1;
  private changed?: Changed;

  override initOptUI(): void {
    const { txt_num, btn_minus, btn_add, btn_max } = this.view;
    txt_num.isReplaced = true;
    txt_num.on('input', this, this.typed);
    btn_minus.onClick(this, () => this.step(-this.minusStep));
    btn_add.onClick(this, () => this.step(this.addStep));
    btn_max.onClick(this, () => this.take(this.most));
  }

  get max(): number {
    return this.most;
  }
  set max(max: number) {
    this.most = max;
    this.onUpdateMax();
  }
  get value(): number {
    return this.count;
  }
  set value(value: number) {
    const [least, most] = this.bounds;
    // The upper bound is applied last and so wins when the two contradict each other.
    this.count = Math.min(most, Math.max(least, value));
    this.view.txt_num.text = String(this.count);
    this.onUpdateValue();
  }
  set showMaxButton(shown: boolean) {
    this.view.btn_max.visible = shown;
  }
  /** Sets the function that is called when the player changes the number. */
  setChangeFun(caller: unknown, changed: Changed): void {
    this.changed = changed.bind(caller);
  }
  protected onUpdateMax(): void {}
  protected onUpdateValue(): void {}

  /** One step below 0 stands for no limit. */
  private get bounds(): [least: number, most: number] {
    const off = -this.minusStep;
    // With a minusStep of 1, a min or max of -1 means no limit; changing the step moves this mark
    // too.
    return [this.min === off ? -Infinity : this.min, this.most === off ? Infinity : this.most];
  }
  protected take(value: number): void {
    this.value = value;
    this.changed?.(this.count);
  }
  private typed(): void {
    const typed = Number(this.view.txt_num.text);
    // Text that is no number keeps the old value; an empty field is 0 to Number and, like a typed
    // 0, becomes min.
    this.take(Number.isNaN(typed) ? this.count : typed || this.min);
  }
  private step(by: number): void {
    const next = this.count + by;
    const [least, most] = this.bounds;
    if (next < least) notices.roll(this.minTip);
    if (next > most) notices.roll(this.maxTip);
    // Called past a bound too: from 995, a step of 10 asks for 1005 and the setter leaves 999.
    this.take(next);
  }
}

/** The same with a slider. */
export class NumberInput2 extends NumberInput<Fields2> {
  override initOptUI(): void {
    super.initOptUI();
    const { slider } = this.view;
    slider.max = this.max;
    slider.value = 1;
    // The floored value is written back to the slider through the value's hook, so 4.7 settles at
    // 4.
    slider.on('changed', this, () => this.take(Math.floor(slider.value)));
  }
  protected override onUpdateMax(): void {
    this.view.slider.max = this.max;
    this.view.slider.touchable = this.max > 1;
  }
  protected override onUpdateValue(): void {
    this.view.slider.value = this.value;
  }
}
