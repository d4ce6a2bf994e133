import { RewardUtil } from '#rules/items/RewardUtil';
import { BaseWindow } from '#ui/BaseWindow';
import type { RewardViewWindow as Fields } from '#ui/fields/Common';
import { PackNameEnum } from '#ui/PackNameEnum';
import { fitToList } from './fitToList';

const MOST = 568;
const LEAST = 220;

/** What can be won. */
export class RewardViewWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Common, 'RewardViewWindow');
  }
  override updateAll(rewards: string): void {
    this.view.rewardList.data = RewardUtil.parseToItemDatas(rewards).map((item) =>
      Object.assign(item, { itemAmount: 1 }),
    );
    fitToList(this, this.view.rewardList, MOST, LEAST);
  }
}
