/*
 * Turns a reward string into item cells and fits the window's height to their list.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { RewardUtil } from '#rules/items/RewardUtil';
import type { RewardViewWindow as Fields } from '#ui/fields/Common';
import { BaseWindow } from '#ui/views/BaseWindow';
import { fitToList } from '#ui/views/fitToList';

const MOST = 568;
const LEAST = 220;

/** What can be won. */
export class RewardViewWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Common, 'RewardViewWindow');
  }
  override updateAll(rewards: string): void {
    // Whatever amount the string gives, itemAmount is overwritten with 1. The items were parsed
    // just now for this list, and the same objects are changed and handed on.
    this.view.rewardList.data = RewardUtil.parseToItemDatas(rewards).map((item) =>
      Object.assign(item, { itemAmount: 1 }),
    );
    fitToList(this, this.view.rewardList, MOST, LEAST);
  }
}
