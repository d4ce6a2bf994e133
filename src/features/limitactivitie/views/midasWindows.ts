/*
 * Draws two windows about one ranking: the ranked players, and the rewards for each band of
 * places. Both take an activeId when shown, request the ranking in updateAll and fill in the
 * player's own part only when the DianShiCoinRank event brings the answer. The answer is an
 * ordered list, and getMyRank turns the position in it into a rank, with 0 for a player who isn't
 * listed. showPlace draws a rank in the same way in the cells and in both windows.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { type ActiveTemplateRankRow, activeTemplateRankTable } from '#core/tables/t_active_template_rank';
import { EntityUtils } from '#core/values/EntityUtils';
import type { GObject } from '#engine/interface/GObject';
import type { GTextField } from '#engine/interface/GTextField';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { SDianShiCoinRank, SDianShiCoinRankNode } from '#protocol/target';
import { RewardUtil } from '#rules/items/RewardUtil';
import { ownLook } from '#rules/player/ownLook';
import type {
  LimitMidasTouchRankCell as CellFields,
  LimitMidasTouchRank as RankFields,
  LimitMidasTouchReworldCell as RewardCellFields,
  LimitMidasTouchReworld as RewardFields,
} from '#ui/fields/LimitActivitie';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { opensCard } from '#widgets/cells/opensCard';
import { picture } from './picture';

interface Place {
  rank1: GObject;
  rank2: GObject;
  rank3: GObject;
  rankTxt: GTextField;
}
/** Shows a medal for the first three places, the number for all others. */
function showPlace(view: Place, rank: number, text = String(rank)): void {
  // Rank 2 shows the second medal alone and leaves the text empty; rank 5 hides all medals and
  // writes "5". Rank 0, for someone without a place, also hides the medals and writes the given
  // text.
  for (const [i, medal] of [view.rank1, view.rank2, view.rank3].entries()) medal.visible = rank === i + 1;
  view.rankTxt.text = rank > 0 && rank <= 3 ? '' : text;
}
/**
 * The rank is the position in the list, counted from 1, so the list must keep its order. findIndex
 * gives -1 for a player who isn't there, which becomes 0.
 */
const getMyRank = (best: readonly SDianShiCoinRankNode[]): number =>
  best.findIndex(({ playerInfo }) => EntityUtils.isMySelf(playerInfo.entityId)) + 1;

export class LimitMidasTouchRankCell extends ListRenderer<SDianShiCoinRankNode, CellFields> {
  override initOptUI(): void {
    // Passed as a function, so that it reads the node that the cell holds at the time of the call.
    opensCard(this, () => this.getData()?.playerInfo);
  }
  override setData(node: SDianShiCoinRankNode, index = 0): void {
    super.setData(node);
    if (!node) return;
    showPlace(this.view, index + 1);
    this.view.actor.miniPlayer = node.playerInfo;
    this.view.nameTxt.text = node.playerInfo.name;
    this.view.scoreTxt.text = String(node.num);
  }
}
/** The ranking of players by exchanged diamonds. */
export class LimitMidasTouchRank extends BaseWindow<RankFields> {
  /**
   * Kept from the last answer for the avatars, whose handlers are set up once in initOptUI. It is
   * empty before the first answer, and an avatar then has no player to give.
   */
  private best: readonly SDianShiCoinRankNode[] = [];

  constructor() {
    super(PackNameEnum.LimitActivitie, 'LimitMidasTouchRank');
  }
  override initOptUI(): void {
    const { view } = this;
    view.bgImg.url = picture('top_touch.png');
    view.rankList.animateType = ListAnimation.FlyUp;
    for (const [i, avatar] of this.avatars.entries()) opensCard(avatar, () => this.best[i]?.playerInfo);
  }
  private get avatars() {
    return [this.view.playerAvatarItem1, this.view.playerAvatarItem2, this.view.playerAvatarItem3];
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.DianShiCoinRank, this, this.showBest);
  }
  override updateAll(activeId: number): void {
    // Only asks; showBest draws everything that depends on the answer.
    GameProxy.limitActivitie.getDianShiCoinRank(activeId);
  }
  private showBest({ rank: best }: SDianShiCoinRank): void {
    const { view } = this;
    this.best = best;
    for (const [i, name] of [view.oneName, view.secName, view.threeName].entries()) {
      const player = best[i]?.playerInfo;
      name.text = player?.name ?? Lang.get('暂未上榜');
      // For a free place player is undefined, so only the name gets the substitute text.
      if (player) this.avatars[i]!.miniPlayer = player;
    }
    view.playerAvatarItemMyself.look = ownLook();
    view.myName.text = Cache.role.playerInfo?.name ?? '';
    const rank = getMyRank(best);
    showPlace(view, rank, rank ? String(rank) : Lang.get('暂未\n上榜'));
    view.rankList.setVirtualData(best);
    view.rankList.doAnimateShow();
  }
}

export class LimitMidasTouchReworldCell extends ListRenderer<ActiveTemplateRankRow, RewardCellFields> {
  override setData(row: ActiveTemplateRankRow): void {
    super.setData(row);
    if (!row) return;
    // The first rank decides about the medal: a band from 1 to 1 shows the first medal, a band
    // from 4 to 10 shows "4--10".
    showPlace(this.view, row.firstRank, `${row.firstRank}--${row.lastRank}`);
    this.view.itemList.data = RewardUtil.parseConsumeToItemDatas(row.rewards);
  }
}
/** The rewards by place in the ranking. */
export class LimitMidasTouchReworld extends BaseWindow<RewardFields> {
  constructor() {
    super(PackNameEnum.LimitActivitie, 'LimitMidasTouchReworld');
  }
  override initOptUI(): void {
    this.view.reworldList.animateType = ListAnimation.FlyUp;
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.DianShiCoinRank, this, this.showOwn);
  }
  override updateAll(activeId: number): void {
    const { reworldList } = this.view;
    // The bands come from the table and can be shown before the server answers. Just the player's
    // own line has to wait for showOwn.
    reworldList.data = activeTemplateRankTable.where({ activeId });
    reworldList.doAnimateShow();
    GameProxy.limitActivitie.getDianShiCoinRank(activeId);
  }
  private showOwn({ activeId, rank: best }: SDianShiCoinRank): void {
    const { view } = this;
    const rank = getMyRank(best);
    // Both ends belong to the band: rank 7 falls in 4 to 10, since 4 <= 7 and 7 <= 10. Rank 0 lies
    // before any band that starts at 1 or later, so band stays undefined and no rewards are looked
    // up.
    const band = activeTemplateRankTable
      .where({ activeId })
      .find(({ firstRank, lastRank }) => firstRank <= rank && rank <= lastRank);
    showPlace(view, rank, rank ? String(rank) : '');
    view.notRank.visible = !rank;
    view.itemList.data = RewardUtil.parseConsumeToItemDatas(band?.rewards);
  }
}
