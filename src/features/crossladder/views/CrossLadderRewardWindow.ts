/*
 * Shows which reward belongs to which range of ladder places, and what the player's own place
 * earns. The ranges come from configuration and appear at once; the own row follows when the
 * toplist request is answered. An hour change runs the same update again while the window is open.
 */
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { ToplistRewardRow } from '#core/tables/t_toplist_reward';
import { GameProxy } from '#net/GameProxy';
import { RewardUtil } from '#rules/items/RewardUtil';
import { isOwnRow } from '#rules/ranks/ownRow';
import { Toplist } from '#rules/ranks/Toplist';
import { ToplistConfig } from '#rules/ranks/ToplistConfig';
import type { CrossLadderRewardWindow as Fields, CrossLadderRewardItem as RowFields } from '#ui/fields/CrossLadder';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { showBand, showRank } from '#widgets/cells/showRank';

/** A range of places and its reward. */
export class CrossLadderRewardItem extends ListRenderer<ToplistRewardRow, RowFields> {
  override setData(row: ToplistRewardRow): void {
    super.setData(row);
    showBand(this, row);
    this.view.itemList.data = RewardUtil.parseConsumeToItemDatas(row.rewards);
  }
  /**
   * A rank that falls into no band is shown as 0 with no rewards, even if the player does have a
   * place.
   */
  showOwn(rank: number): void {
    const band = ToplistConfig.getRankRewardCfg(rank, Toplist.SkyLadder);
    showRank(this, band ? rank : 0, true);
    this.view.itemList.data = RewardUtil.parseConsumeToItemDatas(band?.rewards);
  }
}

/** The rewards of the weekend by place, with that of the player's own place. */
export class CrossLadderRewardWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.CrossLadder, 'CrossLadderRewardWindow');
  }
  override addListenerOnShow(): void {
    // nobody keeps his place when the next weekend begins
    this.addAutoLocalEvent(LocalEventName.HourUpdate, this, this.updateAll);
  }
  override updateAll(): void {
    this.view.reworldList.data = ToplistConfig.getRewardCfgs(Toplist.SkyLadder);
    // A player missing from the records is passed on as rank 0.
    GameProxy.toplist.getTopList(Toplist.SkyLadder, this, ({ records }) =>
      this.view.myRankItem.showOwn(records.find(isOwnRow)?.rank ?? 0),
    );
  }
}
