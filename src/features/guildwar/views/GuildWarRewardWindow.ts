/*
 * Lists what the guild war gives: the fixed and random items of one drop entry, and the rewards by
 * rank. All of it comes from configuration tables, so the lists are filled once when the window is
 * set up. Later updates only play the fade-in of the rank list again and request nothing.
 */
import { ConstConfig } from '#core/config/ConstConfig';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { dropTable } from '#core/tables/t_drop';
import type { ToplistRewardRow } from '#core/tables/t_toplist_reward';
import { RewardUtil } from '#rules/items/RewardUtil';
import { Toplist } from '#rules/ranks/Toplist';
import { ToplistConfig } from '#rules/ranks/ToplistConfig';
import type { GuildWarRewardWindow as Fields, GuildWarRewardItem as ItemFields } from '#ui/fields/GuildWar';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { showBand } from '#widgets/cells/showRank';

export class GuildWarRewardItem extends ListRenderer<ToplistRewardRow, ItemFields> {
  override setData(row: ToplistRewardRow): void {
    super.setData(row);
    showBand(this, row);
    this.view.list_item.data = RewardUtil.parseConsumeToItemDatas(row.rewards);
  }
}

/** The rewards for taking part in the war, and for the best. */
export class GuildWarRewardWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.GuildWar, 'GuildWarRewardWindow');
  }
  override initOptUI(): void {
    const { list_fixedItem, list_randomItem, list_reward } = this.view;
    const drop = dropTable.get(ConstConfig.getMapValue('GuildBattle', 3));
    // If the table has no such drop, undefined is passed on to the parser here and for the random
    // items.
    list_fixedItem.data = RewardUtil.parseConsumeToItemDatas(drop?.rewards);
    list_randomItem.data = RewardUtil.parseConsumeToItemDatas(drop?.randomItems);
    // The animation is only chosen here; updateAll starts it.
    list_reward.animateType = ListAnimation.FadeIn;
    list_reward.data = ToplistConfig.getRewardCfgs(Toplist.GuildWar);
  }
  override updateAll(): void {
    this.view.list_reward.doAnimateShow();
  }
}
