import { stage } from '../stage/Stage';
import type { Controller } from './Controller';
import { GComponent } from './GComponent';
import type { GObject } from './GObject';

export type ButtonMode = 'common' | 'check' | 'radio';
export type ButtonState = 'up' | 'down' | 'over' | 'selectedOver' | 'disabled';

/** Shows its state through the pages of a controller "button", and by shrinking a little under the finger. */
export class GButton extends GComponent {
  mode: ButtonMode = 'common';
  /** Size while pressed, as a share; 1 keeps it. */
  press = 0.94;
  override opaque = true;
  private chosen = false;
  private state: ButtonState = 'up';
  /** So much smaller it is under the finger. Whatever scales the button meanwhile needn't know. */
  private squeeze = 1;
  private page?: { controller: Controller; index: number };

  constructor() {
    super();
    this.on('down', this, this.onDown);
    this.on('click', this, this.onClicked);
    this.on('cancel', this, this.onReleased);
  }

  override get scaleX(): number {
    return super.scaleX / this.squeeze;
  }
  override set scaleX(value: number) {
    super.scaleX = value * this.squeeze;
  }
  override get scaleY(): number {
    return super.scaleY / this.squeeze;
  }
  override set scaleY(value: number) {
    super.scaleY = value * this.squeeze;
  }
  override setScale(x: number, y: number): void {
    super.setScale(x * this.squeeze, y * this.squeeze);
  }

  /** Selecting in code raises the change, but plays no click. */
  get selected(): boolean {
    return this.chosen;
  }
  set selected(value: boolean) {
    if (value === this.chosen) return;
    this.chosen = value;
    this.setState(this.state === 'disabled' ? 'disabled' : 'up');
    this.event('changed');
  }

  setState(state: ButtonState): void {
    this.state = state;
    const pages = this.getController('button');
    if (pages) {
      const wanted = this.chosen ? (state === 'down' ? 'selectedOver' : 'down') : state;
      const known = pages.pageNames.includes(wanted);
      pages.selectedPage = known ? wanted : this.chosen ? 'down' : 'up';
    }
    this.shrink(state === 'down');
  }

  /** Ties the button to a page of its panel: a click selects the page, and selecting the page selects the button. */
  bindPage(controller: Controller, index: number): void {
    this.page = { controller, index };
    this.mode = 'radio';
    const follow = (): void => {
      this.selected = controller.selectedIndex === index;
    };
    controller.on('changed', this, follow);
    follow();
  }

  /** The button's own part of a click; it runs before any listener. */
  protected onClicked(): void {
    if (this.mode === 'check') this.selected = !this.selected;
    else if (this.mode === 'radio') this.selected = true;
    if (this.page) this.page.controller.selectedIndex = this.page.index;
  }

  protected onDown(): void {
    this.setState('down');
    stage.once('up', this, this.onReleased);
  }
  protected onReleased(): void {
    if (this.state === 'down' && !this.isDisposed) this.setState('up');
  }

  /** It shrinks under the finger, but not away from it: a press at its edge counts, too. */
  protected override hitLocal(x: number, y: number): GObject | null {
    const [pivotX, pivotY] = [this.pivotX * this.width, this.pivotY * this.height];
    return super.hitLocal(pivotX + (x - pivotX) * this.squeeze, pivotY + (y - pivotY) * this.squeeze);
  }

  override dispose(): void {
    stage.off('up', this, this.onReleased);
    super.dispose();
  }

  private shrink(pressed: boolean): void {
    const squeeze = pressed ? this.press : 1;
    if (squeeze === this.squeeze) return;
    const hasPivot = this.pivotAsAnchor || this.pivotX || this.pivotY;
    if (!hasPivot) this.setPivot(0.5, 0.5);
    const { scaleX, scaleY } = this;
    this.squeeze = squeeze;
    this.setScale(scaleX, scaleY);
  }
}
