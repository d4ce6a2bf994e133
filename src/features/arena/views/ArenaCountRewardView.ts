import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { ItemData } from '#rules/items/ItemData';
import type { ArenaCountRewardView as Fields } from '#ui/fields/Arena';
import { BasePopupView } from '#ui/views/BasePopupView';

/** A small window beside a chest that lists its contents. */
export class ArenaCountRewardView extends BasePopupView<Fields> {
  constructor() {
    super(PackNameEnum.Arena, 'ArenaCountRewardView');
    this.isCenter = false;
    this.isAnimateShow = false;
  }
  override updateAll({ x, y, rewards }: { x: number; y: number; rewards: readonly ItemData[] }): void {
    this.setXY(x, y);
    this.view.list_rewardItems.extData = { isShowOneNum: true };
    this.view.list_rewardItems.data = rewards;
  }
}
