/*
 * Shows rewards for two kinds of input: the row of a chapter is turned into the rewards of all its
 * star targets, and a ready list of items is shown as it is.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { CopyTianJieRow } from '#core/tables/t_copy_tian_jie';
import { copyTianJieTargetTable } from '#core/tables/t_copy_tian_jie_target';
import type { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';
import type { TianJieChapterRewardWindow as Fields } from '#ui/fields/TianJie';
import { BaseWindow } from '#ui/views/BaseWindow';

/** The rewards for the stars of a chapter: of all targets, or of one. */
export class TianJieChapterRewardWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.TianJie, 'TianJieChapterRewardWindow');
  }
  override updateAll(given: CopyTianJieRow | ItemData[]): void {
    const { list_rewardItems } = this.view;
    // An array has no chapter property, so even an empty list is told apart from a row.
    if ('chapter' in given) {
      const targets = copyTianJieTargetTable.where({ chapter: given.chapter });
      // The rewards are strung together target by target; equal items are not added up here.
      list_rewardItems.data = targets.flatMap(({ rewards }) => RewardUtil.parseConsumeToItemDatas(rewards));
    } else list_rewardItems.data = given;
  }
}
