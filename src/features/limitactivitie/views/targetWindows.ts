/*
 * Draws two windows for the weekly target: the ranked players, and the rewards for each band of
 * places. Both request the same WeeklyTarget list in updateAll and fill in the player's own row in
 * the callback. The ranking draws nothing but its fixed parts until then, whereas the reward bands
 * come from ToplistConfig and appear at once. The cells serve both as list items and as the
 * separate own row, which is handled in a different way in each window.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { ToplistRewardRow } from '#core/tables/t_toplist_reward';
import { GameProxy } from '#net/GameProxy';
import type { TToplist } from '#protocol/toplist';
import { RewardUtil } from '#rules/items/RewardUtil';
import { MissionUtil } from '#rules/missions/MissionUtil';
import { isOwnRow, ownRow } from '#rules/ranks/ownRow';
import { faceOf } from '#rules/ranks/rowOfCard';
import { Toplist } from '#rules/ranks/Toplist';
import { ToplistConfig } from '#rules/ranks/ToplistConfig';
import type {
  LimitTargetRankCell as CellFields,
  LimitTargetRankWindow as RankFields,
  LimitTargetRewardCell as RewardCellFields,
  LimitTargetReworldWindow as RewardFields,
} from '#ui/fields/LimitActivitie';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { showBand, showPodium, showRank } from '#widgets/cells/showRank';
import { picture } from './picture';

export class LimitTargetRankCell extends ListRenderer<TToplist, CellFields> {
  /**
   * False for cells in the list. The window sets it on its separate own row, and setData hands it
   * on to showRank.
   */
  isOwn = false;

  override setData(row: TToplist): void {
    super.setData(row);
    if (!row) return;
    const { view } = this;
    showRank(this, row.rank, this.isOwn);
    const face = faceOf(row);
    view.txt_name.text = face.name;
    view.txt_explore.text = String(row.value);
    view.herohead.look = face.dressShows;
  }
}
/** The ranking of the weekly target. */
export class LimitTargetRankWindow extends BaseWindow<RankFields> {
  constructor() {
    super(PackNameEnum.LimitActivitie, 'LimitTargetRankWindow');
  }
  override initOptUI(): void {
    // Has to come before the first setData on this cell, which reads the flag while drawing.
    this.view.myRank.isOwn = true;
    this.view.topImg.url = picture('targetRankBg.png');
    this.view.exploreTitle.text = Lang.get('完成次数');
    this.view.rankList.animateType = ListAnimation.FlyUp;
  }
  override updateAll(): void {
    GameProxy.toplist.getTopList(Toplist.WeeklyTarget, this, ({ records }) => this.showRows(records));
  }
  private showRows(rows: readonly TToplist[]): void {
    const { view } = this;
    view.rankList.setVirtualData(rows);
    view.rankList.doAnimateShow();
    // The first target mission stands for the week's count; without one the count is 0.
    const [mission] = Cache.limitActicitie.targetMissions;
    // players outside the list see their own count, too
    view.myRank.setData(ownRow(rows, { value: mission ? MissionUtil.getCurCompleteCount(mission.id) : 0 }));
    // The podium takes its faces from the same rows as the list, in the same order.
    showPodium(view, rows.map(faceOf));
  }
}

export class LimitTargetRewardCell extends ListRenderer<ToplistRewardRow, RewardCellFields> {
  override setData(row: ToplistRewardRow): void {
    super.setData(row);
    if (!row) return;
    // A list item stands for a whole band of places, so it draws the range; showOwn below draws a
    // single rank.
    showBand(this, row);
    this.view.itemList.data = RewardUtil.parseConsumeToItemDatas(row.rewards);
  }
  /**
   * Used for the player's own row instead of setData, because it starts from a rank and has to
   * find the band itself.
   */
  showOwn(rank: number): void {
    const band = ToplistConfig.getRankRewardCfg(rank, Toplist.WeeklyTarget);
    // A rank that no band covers is drawn as 0, just like no rank at all, and the item list gets
    // no rewards.
    showRank(this, band ? rank : 0, true);
    this.view.itemList.data = RewardUtil.parseConsumeToItemDatas(band?.rewards);
  }
}

export class LimitTargetReworldWindow extends BaseWindow<RewardFields> {
  constructor() {
    super(PackNameEnum.LimitActivitie, 'LimitTargetReworldWindow');
  }
  override updateAll(): void {
    this.view.reworldList.data = ToplistConfig.getRewardCfgs(Toplist.WeeklyTarget);
    // The own row waits for the reply. A player who isn't among the records gets rank 0.
    GameProxy.toplist.getTopList(Toplist.WeeklyTarget, this, ({ records }) =>
      this.view.myRank.showOwn(records.find(isOwnRow)?.rank ?? 0),
    );
  }
}
