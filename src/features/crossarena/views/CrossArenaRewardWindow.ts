/*
 * Lists the reward bands of the ranking and shows the player's own place with its reward. The
 * bands come from the config and are drawn at once, while the own place is known only when the
 * server's ranking arrives, so that row is filled later from the callback. One row class serves
 * both: setData draws a band, showOwn a single rank.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { ToplistRewardRow } from '#core/tables/t_toplist_reward';
import { EntityUtils } from '#core/values/EntityUtils';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { RewardUtil } from '#rules/items/RewardUtil';
import { Toplist } from '#rules/ranks/Toplist';
import { ToplistConfig } from '#rules/ranks/ToplistConfig';
import type { CrossArenaRewardWindow as Fields, CrossArenaRewardItem as RowFields } from '#ui/fields/CrossArena';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { showBand, showRank } from '#widgets/cells/showRank';

/** A range of places and its reward. */
export class CrossArenaRewardItem extends ListRenderer<ToplistRewardRow, RowFields> {
  override setData(row: ToplistRewardRow): void {
    super.setData(row);
    showBand(this, row);
    this.view.list_rewardItems.data = RewardUtil.parseConsumeToItemDatas(row.rewards);
  }
  showOwn(rank: number): void {
    const band = ToplistConfig.getRankRewardCfg(rank, Toplist.CrossArena);
    // A rank that no band covers is shown as 0, even if the player has a place.
    showRank(this, band ? rank : 0, true);
    this.view.list_rewardItems.data = RewardUtil.parseConsumeToItemDatas(band?.rewards);
  }
}

/** The rewards of the season by place, with that of the player's own place. */
export class CrossArenaRewardWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.CrossArena, 'CrossArenaRewardWindow');
  }
  override addListenerOnShow(): void {
    // The settled week changes the ranking, so the own place is asked for again.
    this.addAutoNetEvent(NetEventName.CrossArenaWeekSettle, this, this.updateAll);
  }
  override updateAll(): void {
    this.view.list_bands.data = ToplistConfig.getRewardCfgs(Toplist.CrossArena);
    this.view.list_bands.scrollToView(0);
    GameProxy.crossArena.getTopList((ranking) => {
      // A player who isn't in the ranking has no entry here, and showOwn gets 0.
      const own = ranking.find(({ miniPlayer }) => EntityUtils.isMySelf(miniPlayer.entityId));
      this.view.myBand.showOwn(own?.rank ?? 0);
    });
  }
}
