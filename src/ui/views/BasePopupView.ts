import type { PackNameEnum } from '#core/screens/PackNameEnum';
import type { GComponent as LibraryComponent } from '#engine/interface/GComponent';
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
    if (this.isShow) super.onShow();
  }
}
