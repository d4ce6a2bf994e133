import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { ViewIndex } from '#core/screens/ViewIndex';
import { timer } from '#engine/stage/Timer';
import type { ItemData } from '#rules/items/ItemData';
import type { ArenaCountRewardView as Fields } from '#ui/fields/Arena';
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
  override addListenerOnShow(): void {
    // a double tap on the chest would close it again
    timer.once(DOUBLE_TAP, this, this.closeBeside);
    // a battle may have been on its way
    this.addAutoLocalEvent(LocalEventName.ModuleShowed, this, (_key, index) => {
      if (index === ViewIndex.One) this.dismiss();
    });
  }
  override updateAll({ x, y, rewards }: { x: number; y: number; rewards: readonly ItemData[] }): void {
    this.setXY(x, y);
    this.view.list_rewardItems.extData = { isShowOneNum: true };
    this.view.list_rewardItems.data = rewards;
  }
}
