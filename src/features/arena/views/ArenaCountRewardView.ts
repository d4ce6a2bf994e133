import { PackNameEnum } from '#core/screens/PackNameEnum';
import { type PointerEvent2D, stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import type { ItemData } from '#rules/items/ItemData';
import type { ArenaCountRewardView as Fields } from '#ui/fields/Arena';
import { ViewManager } from '#ui/ViewManager';
import { BasePopupView } from '#ui/views/BasePopupView';

const DOUBLE_TAP = 200;

/** A small window beside a chest that lists its contents. */
export class ArenaCountRewardView extends BasePopupView<Fields> {
  constructor() {
    super(PackNameEnum.Arena, 'ArenaCountRewardView');
    this.isCenter = false;
    this.isAnimateShow = false;
  }
  override initOptUI(): void {
    // it may lie over buttons of the arena
    this.view.opaque = true;
  }
  /** Without a shade, presses beside it go to the screen below. */
  override addListenerOnShow(): void {
    // a double tap on the chest would close it again
    timer.once(DOUBLE_TAP, this, this.listen);
  }
  private listen(): void {
    stage.on('up', this, this.onRelease);
  }
  private onRelease({ stageX, stageY }: PointerEvent2D): void {
    const { x, y } = this.globalToLocal(stageX, stageY);
    if (x < 0 || y < 0 || x > this.width || y > this.height) ViewManager.hide(this.uuid!);
  }
  override onHide(): void {
    timer.clear(this, this.listen);
    stage.off('up', this, this.onRelease);
    super.onHide();
  }
  override updateAll({ x, y, rewards }: { x: number; y: number; rewards: readonly ItemData[] }): void {
    this.setXY(x, y);
    this.view.list_rewardItems.extData = { isShowOneNum: true };
    this.view.list_rewardItems.data = rewards;
  }
}
