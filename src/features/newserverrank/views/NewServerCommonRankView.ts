/*
 * Shows the ranking of one race on one page and the rewards by place on the other, along with the
 * player's own row and reward. The tab decides the activity, and the picture, the reward bands and
 * the requests all follow from it. Each click on a page button and the last seconds of the race
 * call ask, and its answer goes through showRanking to the list and the player's own parts. The
 * own row uses the same cell class as the list, told apart by its activeId.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { type ActiveTemplateRankRow, activeTemplateRankTable } from '#core/tables/t_active_template_rank';
import { EntityUtils } from '#core/values/EntityUtils';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import { type SRankActiveData, SRankActiveNodeData, type SRankTargetActiveData } from '#protocol/target';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import type { ActivityType } from '#rules/activities/ActivityType';
import { ownCard } from '#rules/player/ownCard';
import type {
  NewServerCommonRankCell as CellFields,
  NewServerCommonRankView as Fields,
  NewServerCommonRewardCell as RewardFields,
} from '#ui/fields/NewServerRank';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseTabView } from '#ui/views/BaseTabView';
import { opensCard } from '#widgets/cells/opensCard';
import { showReward } from '#widgets/cells/rewardCells';
import { showBand, showRank } from '#widgets/cells/showRank';
import { showTimeLeft } from '#widgets/cells/timers';
import { factsOf, TAB_TYPES } from '../raceFacts';

export class NewServerCommonRankCell extends ListRenderer<SRankActiveNodeData, CellFields> {
  /**
   * Stays 0 in the rows of the list. Only showOwn sets it, so a value other than 0 marks the
   * player's own row.
   */
  private activeId = 0;

  override initOptUI(): void {
    const { herohead, btn_go } = this.view;
    // The player's own row answers null here, so it offers no player info for a card.
    opensCard(herohead, () => (this.activeId ? null : this.getData()?.playerInfo));
    btn_go.onClick(this, () => Cache.newServerRank.gotoView(this.activeId));
  }
  override setData(node: SRankActiveNodeData): void {
    super.setData(node);
    if (!node) return;
    const { view } = this;
    showRank(this, node.rank, !!this.activeId);
    view.txt_name.text = node.playerInfo.name;
    view.txt_data.text = String(node.value);
    view.herohead.miniPlayer = node.playerInfo;
  }
  /** Shows the player's own row; a press opens the screen on which they can improve. */
  showOwn(node: SRankActiveNodeData, activeId: number): void {
    // The id has to be set before setData, which passes it on to showRank. In the other order the
    // row would first be drawn like one of the list.
    this.activeId = activeId;
    this.setData(node);
  }
}

export class NewServerCommonRewardCell extends ListRenderer<ActiveTemplateRankRow, RewardFields> {
  override setData(band: ActiveTemplateRankRow): void {
    super.setData(band);
    if (!band) return;
    showBand(this, band);
    showReward(this, band.rewards);
  }
  showOwn(rank: number, band: ActiveTemplateRankRow | undefined): void {
    showRank(this, rank, true);
    // Rank 0 stands for no place and is shown as a text, while rank 12 shows 12.
    this.view.myRank.text = rank ? String(rank) : Lang.get('未上榜');
    showReward(this, band?.rewards ?? '');
  }
}

/** How many seconds before the end the ranking counts as closed. */
const CLOSE = 6;
/**
 * The index of the ranking button. It has to match the order of the two labels in initOptUI, where
 * the rewards come first.
 */
const RANKING = 1;

/** The ranking of a race, and the rewards by place. */
export class NewServerCommonRankView extends BaseTabView<Fields> {
  /**
   * The view works only for tabs listed in TAB_TYPES. For another tab the type would be undefined,
   * and the lookups built on it would fail.
   */
  private get type(): ActivityType {
    return TAB_TYPES.get(this.tabType!)!;
  }
  private get activeId(): number {
    return ActiveTemplateConfig.getIdBy(this.type);
  }
  private get bands(): readonly ActiveTemplateRankRow[] {
    return activeTemplateRankTable.where({ activeId: this.activeId });
  }
  override initOptUI(): void {
    const { view } = this;
    const { picture, label } = factsOf(this.type)!;
    view.intrImg.url = URLManager.getImgUrl(picture, PackNameEnum.NewServerRank);
    view.rankTypeTxt.text = Lang.get(label);
    view.tabBtnList.data = ['排名奖励', '排名详情'].map((text) => ({ text: Lang.get(text) }));
    view.tabBtnList.on('clickItem', this, this.showPage);
  }
  override updateAll(): void {
    const { timerText, tabBtnList } = this.view;
    tabBtnList.selectedIndex = 0;
    // A missing activity gives a notice but doesn't end the update, so the clock is still set up.
    if (!Cache.activeTemplate.getActivityInfo(this.activeId)) notices.roll(Lang.get('未查询到活动数据'));
    showTimeLeft(timerText, this.type);
    // The handler that showTimeLeft has installed is kept and called first, so the clock's text
    // goes on changing. For this reason showTimeLeft has to run before the handler is replaced.
    const tell = timerText.handler;
    timerText.handler = (left) => {
      tell?.(left);
      // With 6 seconds left nothing is asked; with 5 the ranking is requested, and again at each
      // later tick, so the standing on screen follows the last changes.
      if (left < CLOSE) this.ask();
    };
  }
  private showPage(): void {
    const { view } = this;
    const isRanking = view.tabBtnList.selectedIndex === RANKING;
    view.c_isRank.selectedPage = isRanking ? 'yes' : 'no';
    if (!isRanking) view.rewardList.data = this.bands;
    // The ranking is requested on the rewards page as well, because the player's own place and
    // reward are worked out from the answer.
    this.ask();
  }
  private ask(): void {
    GameProxy.newServerRank.getNewServerRank(this.activeId, (ranking, own) => this.showRanking(ranking, own));
  }
  private showRanking({ activeId, data }: SRankActiveData, { value }: SRankTargetActiveData): void {
    const { view } = this;
    view.rankList.setVirtualData(data);
    const own = data.find(({ playerInfo }) => EntityUtils.isMySelf(playerInfo.entityId));
    // A player who isn't in the list gets a node made from their own count and card. No rank is
    // passed to it.
    const node = own ?? record(SRankActiveNodeData, { value, playerInfo: ownCard() });
    view.myRank.showOwn(node, activeId);
    // Both ends belong to a band: one from 4 to 10 covers rank 4 and rank 10. A rank outside the
    // bands finds none, and showOwn then has no rewards to pass on.
    const band = this.bands.find(({ firstRank, lastRank }) => firstRank <= node.rank && node.rank <= lastRank);
    view.myReward.showOwn(node.rank, band);
  }
}
