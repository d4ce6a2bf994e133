/*
 * Shows the Valhalla ranking on one tab and the rewards by place on the other. Opening the window
 * and clicking a tab both go through load, which switches the page and then either requests the
 * ranking or reads the reward bands from the configuration. The ranking comes later, in a callback
 * that fills the list and the player's own row. From a ranking row one can open the player's card
 * or watch the recorded fight.
 */
import { watch } from '#battle/replays/watch';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { copyValhallaTable } from '#core/tables/t_copy_valhalla';
import type { ToplistRewardRow } from '#core/tables/t_toplist_reward';
import { DateUtil } from '#core/time/DateUtil';
import { GameProxy } from '#net/GameProxy';
import type { TToplist } from '#protocol/toplist';
import { CopyType } from '#rules/copies/CopyType';
import { RewardUtil } from '#rules/items/RewardUtil';
import { ownRow, whoseRow } from '#rules/ranks/ownRow';
import { faceOf } from '#rules/ranks/rowOfCard';
import { Toplist } from '#rules/ranks/Toplist';
import { ToplistConfig } from '#rules/ranks/ToplistConfig';
import type {
  SpiritGodTempleRankView as Fields,
  SpiritGodTempleRankRewardCell as RewardFields,
  SpiritGodTempleRankCell as WhoFields,
} from '#ui/fields/SpiritGodTemple';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { opensCard } from '#widgets/cells/opensCard';
import { bandText, showRank } from '#widgets/cells/showRank';

const PAGES = ['ranking', 'rewards'];

export class SpiritGodTempleRankCell extends ListRenderer<TToplist, WhoFields> {
  /**
   * Has to be set before setData, which hands it on to showRank.
   */
  isOwn = false;

  override initOptUI(): void {
    opensCard(this.view.avatar, () => {
      const row = this.getData();
      // A row without a rank opens no card.
      return row?.rank ? whoseRow(row) : null;
    });
    this.view.btn_replay.onClick(this, () => {
      // A missing property gives NaN, which is falsy like 0, so both end in the notice.
      const videoId = Number(this.getData()?.property4);
      if (!videoId) notices.roll(Lang.get('暂无录像'));
      else {
        // The boss bar takes its guardian from here, so the replayed floor must replace the one
        // fought last before the replay starts. If no row matches, current becomes undefined and
        // the bar stays unfilled.
        [Cache.spiritGodTemple.current] = copyValhallaTable.where({ floor: this.getData()!.value });
        watch(videoId, CopyType.Valhalla, [ModuleType.LimitActivitie, PanelType.LimitSpiritGodTempleView]);
      }
    });
  }
  override setData(row: TToplist): void {
    super.setData(row);
    const { avatar, txt_playerName, txt_floorCleared, txt_recordTime } = this.view;
    // value2 holds the record time with its sign reversed: -5000 stands for the time 5000, hence
    // the minus when it is formatted.
    const { rank, value, value2 } = row;
    const face = faceOf(row);
    showRank(this, rank, this.isOwn);
    // players outside the ranking have no time
    txt_recordTime.text = value2 ? DateUtil.format(' yyyy-MM-dd hh:mm', -value2) : '';
    txt_floorCleared.text = String(value);
    txt_playerName.text = face.name;
    avatar.look = face.dressShows;
    avatar.level = face.level;
  }
}

export class SpiritGodTempleRankRewardCell extends ListRenderer<ToplistRewardRow, RewardFields> {
  override setData(band: ToplistRewardRow): void {
    super.setData(band);
    const { firstRank, rewards } = band;
    showRank(this, firstRank);
    // Only bands starting at place 4 or later get their range as text; for places 1 to 3 the text
    // is cleared.
    this.view.txt_rankRange.text = firstRank > 3 ? bandText(band) : '';
    this.view.list_rewards.data = RewardUtil.parseConsumeToItemDatas(rewards);
  }
}

/** The players who have come furthest, how they won the last floor, and the rewards by place. */
export class SpiritGodTempleRankView extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.SpiritGodTemple, 'SpiritGodTempleRankView');
  }
  override initOptUI(): void {
    const { list_tab, list_ranking, list_rewardBands, myRow } = this.view;
    list_tab.data = [{ text: Lang.get('排行') }, { text: Lang.get('奖励') }];
    list_tab.on('clickItem', this, this.load);
    list_ranking.animateType = ListAnimation.FlyUp;
    list_rewardBands.animateType = ListAnimation.FlyUp;
    myRow.isOwn = true;
  }
  override updateAll(): void {
    this.view.list_tab.setSelectedIndex(0);
    // Called directly, because load is otherwise tied to clicks on a tab.
    this.load();
  }
  private load(): void {
    const { c_type, list_tab, list_rewardBands } = this.view;
    // An index outside the two pages, such as -1 for no selection, falls back to the ranking.
    c_type.selectedPage = PAGES[list_tab.selectedIndex] ?? 'ranking';
    if (c_type.selectedPage === 'ranking') GameProxy.toplist.getTopList(Toplist.Valhalla, this, this.showRanking);
    else {
      list_rewardBands.data = ToplistConfig.getRewardCfgs(Toplist.Valhalla);
      list_rewardBands.doAnimateShow();
    }
  }
  private showRanking({ records }: { records: TToplist[] }): void {
    // The window may have been closed before the answer came.
    if (!this.isShow) return;
    const { list_ranking, txt_noData, myRow } = this.view;
    list_ranking.setVirtualData(records);
    list_ranking.doAnimateShow();
    txt_noData.visible = !records.length;
    // The cache knows the floor to be fought next, so a player at floor 6 is given the value 5
    // here.
    const own = ownRow(records, { value: Cache.spiritGodTemple.floorsCleared });
    myRow.setData(own);
  }
}
