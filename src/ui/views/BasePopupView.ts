/*
 * Shows a centred pop-up that is filled before it appears and can close on a press outside its
 * bounds. Subclasses wire their parts in `initOptUI`, which runs after the base's `initUI`, and
 * start `closeBeside` themselves.
 */
import type { PackNameEnum } from '#core/screens/PackNameEnum';
import type { GComponent as LibraryComponent } from '#engine/interface/GComponent';
import { type PointerEvent2D, stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { Animate, BaseGUIView } from './BaseGUIView';
import { LayerManager } from './LayerManager';

/** A small pop-up without a window's frame and shade. */
export class BasePopupView<Fields extends object = object> extends BaseGUIView<Fields> {
  constructor(pkg: PackNameEnum, component: string, parent: LibraryComponent = LayerManager.UI_Popup) {
    super(parent);
    this.packageName = pkg;
    this.viewName = component;
    this.isCenter = true;
    this.isPopup = true;
    this.isAnimateShow = true;
    this.animateType = Animate.Scale;
  }

  override initUI(): void {
    super.initUI();
    this.initOptUI();
  }
  initOptUI(): void {}

  override onShow(data?: unknown): void {
    this.updateAll(data);
    // `updateAll` may already have closed the pop-up; the base's show step must not run then.
    if (this.isShow) super.onShow();
  }

  /** Without a shade, presses beside it go to what lies below. From now on they close it, too. */
  protected closeBeside(): void {
    stage.on('press', this, this.onPressElsewhere);
  }
  private onPressElsewhere({ stageX, stageY }: PointerEvent2D): void {
    const { x, y } = this.globalToLocal(stageX, stageY);
    if (!this.contains(x, y)) this.dismiss();
  }
  override onHide(): void {
    // A `closeBeside` still waiting on the timer would otherwise start listening for presses after
    // the pop-up is hidden.
    timer.clear(this, this.closeBeside);
    stage.off('press', this, this.onPressElsewhere);
    super.onHide();
  }
}
