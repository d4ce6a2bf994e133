import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { ToplistRewardRow } from '#core/tables/t_toplist_reward';
import { GameProxy } from '#net/GameProxy';
import { RewardUtil } from '#rules/items/RewardUtil';
import { Toplist } from '#rules/ranks/Toplist';
import { ToplistConfig } from '#rules/ranks/ToplistConfig';
import type { CrossLadderRewardWindow as Fields, CrossLadderRewardItem as RowFields } from '#ui/fields/CrossLadder';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { bandText, showRank } from '#widgets/cells/showRank';

/** A range of places and its reward. */
export class CrossLadderRewardItem extends ListRenderer<ToplistRewardRow, RowFields> {
  override setData(row: ToplistRewardRow): void {
    super.setData(row);
    const { firstRank, lastRank, rewards } = row;
    const isBand = firstRank < lastRank;
    showRank(this, isBand ? 4 : firstRank, false, isBand ? bandText(row) : undefined);
    this.view.itemList.data = RewardUtil.parseConsumeToItemDatas(rewards);
  }
  showOwn(rank: number): void {
    showRank(this, rank, true);
    const rewards = rank > 0 ? ToplistConfig.getRewardCfg(Toplist.SkyLadder, rank)?.rewards : '';
    this.view.itemList.data = RewardUtil.parseConsumeToItemDatas(rewards);
  }
}

/** The rewards of the weekend by place, with that of the player's own place. */
export class CrossLadderRewardWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.CrossLadder, 'CrossLadderRewardWindow');
  }
  override updateAll(): void {
    this.view.reworldList.data = ToplistConfig.getRewardCfgs(Toplist.SkyLadder);
    // somebody may have taken the player's place meanwhile, so it is asked for again
    GameProxy.crossLadder.getSkyLadderInfo(({ rank }) => this.view.myRankItem.showOwn(Math.max(0, rank)));
  }
}
