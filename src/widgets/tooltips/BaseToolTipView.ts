/*
 * Keeps a press listener on the whole stage for as long as the note is shown, so that presses
 * outside the note reach it too. A press outside its rectangle goes through close(), which a
 * subclass can override to do something else. onHide must remove the listener with the same owner
 * and method that onShow registered.
 */
import type { PackNameEnum } from '#core/screens/PackNameEnum';
import { root } from '#engine/interface/GRoot';
import { type PointerEvent2D, stage } from '#engine/stage/Stage';
import { BasePopupView } from '#ui/views/BasePopupView';

/** A small note beside the pointer. It closes when the player presses elsewhere. */
export class BaseToolTipView<Fields extends object = object> extends BasePopupView<Fields> {
  constructor(pkg: PackNameEnum, component: string) {
    super(pkg, component);
    this.isAnimateShow = false;
    this.isCenter = false;
  }
  /** What a press elsewhere does. */
  close(): void {
    this.dismiss();
  }

  override onShow(data?: unknown): void {
    super.onShow(data);
    stage.on('press', this, this.onRelease);
  }
  override onHide(): void {
    stage.off('press', this, this.onRelease);
    super.onHide();
  }
  private onRelease({ stageX, stageY }: PointerEvent2D): void {
    const { x, y, width, height } = this;
    const isInside = stageX >= x && stageX <= x + width && stageY >= y && stageY <= y + height;
    if (this.isShow && !isInside) this.close();
    // Keeps the right and bottom edges on the screen: with a root 1000 wide and a note 200 wide, a
    // press at 900 puts it at 800.
    this.setXY(Math.min(stageX, root.width - width), Math.min(stageY, root.height - height));
  }
}
