import { type PointerEvent2D, stage } from '#engine/stage/Stage';
import { BaseComponent } from './BaseComponent';

/** A part of a view that opens like a menu, and closes when the player presses elsewhere. */
export class PopupComponent<Fields extends object = object> extends BaseComponent<Fields> {
  updateAll(_data?: unknown): void {}

  show(data?: unknown): void {
    stage.on('up', this, this.onRelease);
    this.visible = true;
    this.touchable = true;
    this.updateAll(data);
  }
  hide(): void {
    stage.off('up', this, this.onRelease);
    this.visible = false;
    this.touchable = false;
  }
  override dispose(): void {
    stage.off('up', this, this.onRelease);
    super.dispose();
  }

  private onRelease({ stageX, stageY }: PointerEvent2D): void {
    const { x, y } = this.globalToLocal(stageX, stageY);
    if (!this.contains(x, y)) this.dismiss();
  }
  /** The player has pressed elsewhere. */
  protected dismiss(): void {
    this.hide();
  }
}
