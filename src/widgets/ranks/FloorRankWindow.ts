/*
 * Shows a ranking on one tab and its rewards on the other. Choosing a tab leads to load, which
 * asks the server for the ranking or reads the rewards from the config. An answer goes through
 * showRanking, which fills the list and the player's own row below the same rules as the others.
 * Subclasses give the ranking's id and may replace the request, the own floor or the animation.
 */
import { Cache } from '#core/cache/Cache';
import type { PackNameEnum } from '#core/screens/PackNameEnum';
import type { ToplistRewardRow } from '#core/tables/t_toplist_reward';
import type { Controller } from '#engine/interface/Controller';
import { GameProxy } from '#net/GameProxy';
import type { TToplist } from '#protocol/toplist';
import { RewardUtil } from '#rules/items/RewardUtil';
import { ownRow, whoseRow } from '#rules/ranks/ownRow';
import { faceOf } from '#rules/ranks/rowOfCard';
import { ToplistConfig } from '#rules/ranks/ToplistConfig';
import type { TrailRankRewardItem as RewardFields, TrailRankRoleItem as RoleFields } from '#ui/fields/Trail';
import { type GList, ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { opensCard } from '#widgets/cells/opensCard';
import { showBand, showRank } from '#widgets/cells/showRank';

/** A player with their floors and power. */
export class FloorRankItem extends ListRenderer<TToplist, Omit<RoleFields, 'c_my'>> {
  /**
   * Must be set before setData, which passes it to showRank; a later change shows with the next
   * data.
   */
  isOwn = false;
  /**
   * A subclass that turns this off leaves the avatar's level untouched.
   */
  protected readonly showsLevel: boolean = true;

  override initOptUI(): void {
    // The row is read at the click, so a reused cell opens the card of the player it shows now.
    opensCard(this.view.avatar, () => whoseRow(this.getData()));
  }
  override setData(row: TToplist): void {
    super.setData(row);
    const { avatar, txt_name, txt_num, txt_fight } = this.view;
    showRank(this, row.rank, this.isOwn);
    const face = faceOf(row);
    avatar.look = face.dressShows;
    if (this.showsLevel) avatar.level = face.level;
    txt_name.text = face.name;
    txt_num.text = String(row.value);
    txt_fight.text = String(row.value2);
  }
}
export class FloorRewardItem extends ListRenderer<ToplistRewardRow, RewardFields> {
  override setData(row: ToplistRewardRow): void {
    super.setData(row);
    showBand(this, row);
    this.view.list_item.data = RewardUtil.parseConsumeToItemDatas(row.rewards);
  }
}
interface Fields {
  c_type: Controller;
  list_rank: GList;
  list_reward: GList;
  rankItem_my: FloorRankItem;
}

/** Who came furthest, and what the places bring each Monday. */
export abstract class FloorRankWindow extends BaseWindow<Fields> {
  protected readonly entrance: ListAnimation = ListAnimation.ScaleIn;

  protected constructor(
    pack: PackNameEnum,
    component: string,
    private readonly ranking: number,
  ) {
    super(pack, component);
  }
  /** For a player who has no row. */
  protected get ownFloor(): number {
    // A subclass that knows the player's floor overrides this; otherwise the own row falls back to
    // 0.
    return 0;
  }
  override initOptUI(): void {
    const { c_type, list_rank, list_reward, rankItem_my } = this.view;
    c_type.on('changed', this, this.load);
    list_rank.animateType = list_reward.animateType = this.entrance;
    // This one cell stands outside the list and shows the player, so it is marked once for good.
    rankItem_my.isOwn = true;
  }
  override updateAll(tab = 0): void {
    this.view.c_type.selectedIndex = tab;
    // Called outright, so that the data is fetched again even if the window reopens on the tab it
    // had.
    this.load();
  }
  /**
   * A subclass may get its rows elsewhere, as long as it hands them to the callback.
   */
  protected ask(told: (rows: TToplist[]) => void): void {
    GameProxy.toplist.getTopList(this.ranking, this, ({ records }) => told(records));
  }
  private load(): void {
    const { c_type, list_reward } = this.view;
    if (c_type.selectedPage === 'ranking') this.ask((rows) => this.showRanking(rows));
    else {
      list_reward.data = ToplistConfig.getRewardCfgs(this.ranking);
      list_reward.doAnimateShow();
    }
  }
  protected showRanking(records: TToplist[]): void {
    // The answer can arrive after the window was closed; it is then dropped.
    if (!this.isShow) return;
    const { list_rank, rankItem_my } = this.view;
    list_rank.setVirtualData(records);
    list_rank.doAnimateShow();
    // These stand for a player missing from the records: value is the floor and value2 the combat
    // power, as in a TToplist row, with 0 until playerInfo is there.
    const own = { value: this.ownFloor, value2: Cache.role.playerInfo?.combat ?? 0 };
    rankItem_my.setData(ownRow(records, own));
  }
}
