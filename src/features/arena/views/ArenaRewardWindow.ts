/*
 * Shows which reward belongs to which range of places, for the day or for the season. A change of
 * the page, an answer with new arena info and each full update all end in showType, which reads
 * the rank from the cache and fills both the list and the player's own row. The same renderer
 * serves both, with showOwn putting its own pages on top of setData.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { ToplistRewardRow } from '#core/tables/t_toplist_reward';
import { RewardUtil } from '#rules/items/RewardUtil';
import { Toplist } from '#rules/ranks/Toplist';
import { ToplistConfig } from '#rules/ranks/ToplistConfig';
import type { ArenaRewardWindow as Fields, ArenaRankRewardItem as ItemFields } from '#ui/fields/Arena';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { showBand } from '#widgets/cells/showRank';
import { showSeasonLeft } from './showSeasonLeft';

/** A range of places and its reward. */
export class ArenaRankRewardItem extends ListRenderer<ToplistRewardRow, ItemFields> {
  override setData(row: ToplistRewardRow | undefined): void {
    super.setData(row);
    const { view } = this;
    // Done before the return, so that a cell without a row doesn't keep the rewards of the row it
    // showed before.
    view.list_item.data = RewardUtil.parseConsumeToItemDatas(row?.rewards ?? '');
    if (!row) return;
    showBand(this, row);
  }
  /** The player's own place, with the reward of its range if there is one. */
  showOwn(row: ToplistRewardRow | undefined, rank: number): void {
    // Comes first: the pages and the text set below must stand, whatever showBand has done to the
    // cell.
    this.setData(row);
    this.view.c_my.selectedPage = 'own';
    this.view.c_rank.selectedPage = 'number';
    // The row decides here, not the rank: without a reward range for the rank, the text says that
    // the player isn't placed.
    this.view.txt_rank_my.text = row ? String(rank) : Lang.get('未上榜');
  }
}

/** The daily rewards by place, and the time until the season ends. */
export class ArenaRewardWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Arena, 'ArenaRewardWindow');
  }
  override initOptUI(): void {
    this.view.c_type.on('changed', this, this.showType);
  }
  override addListenerOnShow(): void {
    // the page below asks for it when a season begins
    this.addAutoLocalEvent(LocalEventName.ArenaInfoRequestSuccess, this, this.showType);
  }
  override updateAll(): void {
    this.view.c_type.selectedPage = 'daily';
    // Called outright, so that the lists are filled even if the page was 'daily' already and
    // nothing changed.
    this.showType();
  }
  private showType(): void {
    const { view } = this;
    const isSeason = view.c_type.selectedPage === 'season';
    const type = isSeason ? Toplist.ArenaSeason : Toplist.ArenaDay;
    const { rank } = Cache.arena;
    view.list_reward.data = ToplistConfig.getRewardCfgs(type);
    // The one cached rank is looked up in the table of the chosen type, so the two pages can show
    // different rewards for the same place.
    view.rankItem_my.showOwn(ToplistConfig.getRankRewardCfg(rank, type), rank);
    if (isSeason) showSeasonLeft(view.txt_leftTime);
  }
}
