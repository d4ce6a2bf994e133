/*
 * Shows two tabs for a realm: the players ranked by damage, and the rewards for each band of
 * ranks. showTab does the drawing, both on a press of a tab and when new ranking data arrives, and
 * it reads the ranking from the secureArea cache each time. Below the lists the player's own row
 * is drawn by the same cell class as the ranking, but through showAt and not through setData. That
 * row is refreshed whichever tab is chosen.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { type GuildCopyRankRewardRow, guildCopyRankRewardTable } from '#core/tables/t_guild_copy_rank_reward';
import { EntityUtils } from '#core/values/EntityUtils';
import { StringUtil } from '#core/values/StringUtil';
import { NetEventName } from '#net/NetEventName';
import { record } from '#net/records';
import { SGuildRealmCopyRankNode } from '#protocol/guildbattle';
import { BossReward } from '#rules/guild/BossReward';
import { RewardUtil } from '#rules/items/RewardUtil';
import { ownCard } from '#rules/player/ownCard';
import type {
  SecureAreaCopyRankView as Fields,
  SecureAreaRankRewardItem as RewardFields,
  SecureAreaCopyShowRankCell as RowFields,
} from '#ui/fields/SecureAreaCopy';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { Animate } from '#ui/views/BaseGUIView';
import { BaseWindow } from '#ui/views/BaseWindow';
import { showBand, showRank } from '#widgets/cells/showRank';

export class SecureAreaCopyShowRankCell extends ListRenderer<SGuildRealmCopyRankNode, RowFields> {
  override setData(row: SGuildRealmCopyRankNode, index = 0): void {
    super.setData(row);
    // List indexes begin at 0 and ranks at 1.
    this.showAt(row, index + 1, false);
  }
  /**
   * Draws a row at a given rank. It is apart from setData so that the window can call it for the
   * player's own row, which has no place in the list and may have the rank 0.
   */
  showAt({ playerInfo, hurt }: SGuildRealmCopyRankNode, rank: number, isOwn: boolean): void {
    const { avatar, txt_name, txt_combat, txt_damage } = this.view;
    showRank(this, rank, isOwn);
    avatar.miniPlayer = playerInfo;
    txt_name.text = playerInfo.name;
    txt_combat.text = String(playerInfo.combat);
    txt_damage.text = StringUtil.formatNumber(hurt);
  }
}

export class SecureAreaRankRewardItem extends ListRenderer<GuildCopyRankRewardRow, RewardFields> {
  override setData(row: GuildCopyRankRewardRow): void {
    super.setData(row);
    showBand(this, row);
    this.view.list_rewardIcons.data = RewardUtil.parseConsumeToItemDatas(row.rewards);
  }
}

/** The ranking by damage in a realm, with the rewards for killing the boss. */
export class SecureAreaCopyRankView extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.SecureAreaCopy, 'SecureAreaCopyRankView');
    this.animateType = Animate.FromLeft;
  }
  override initOptUI(): void {
    const { list_tab, list_ranking, list_rankingRewards } = this.view;
    list_ranking.animateType = ListAnimation.FadeIn;
    list_rankingRewards.animateType = ListAnimation.FadeIn;
    list_tab.data = [{ text: Lang.get('排行') }, { text: Lang.get('奖励') }];
    list_tab.on('clickItem', this, this.showTab);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.updateGuildRealmCopyLayerInfo, this, this.showTab);
  }
  override updateAll(): void {
    // Goes back to the ranking tab on each update; the lists themselves are filled in showTab.
    this.view.list_tab.selectedIndex = 0;
  }
  private showTab(): void {
    const { list_tab, list_ranking, list_rankingRewards, c_empty, myRank } = this.view;
    const { secureArea } = Cache;
    // Until the ranking has arrived it counts as empty.
    const rows = secureArea.guildRealmCopyLayerInfo?.rank ?? [];
    const isRanking = list_tab.selectedIndex === 0;
    list_ranking.visible = isRanking;
    list_rankingRewards.visible = !isRanking;
    // The empty page belongs to the ranking alone, so the rewards tab does not show it even when
    // nobody has fought yet.
    c_empty.selectedPage = isRanking && !rows.length ? 'yes' : 'no';
    if (isRanking) {
      list_ranking.setVirtualData(rows);
      // An empty list has no entry 0 to scroll to.
      if (rows.length) list_ranking.scrollToView(0);
      list_ranking.doAnimateShow();
    } else {
      // before the player's first battle the rewards are those of the open realm, not of a first layer
      const layer = secureArea.rowOf(secureArea.currType || secureArea.getCanEnterCopyType())?.layer ?? 1;
      // Rewards differ by layer, and the same table also holds rows of other types, so both are
      // matched.
      list_rankingRewards.data = guildCopyRankRewardTable.where({ layer, type: BossReward.Realm });
      list_rankingRewards.doAnimateShow();
    }
    // Gives -1 if the player is not in the ranking. Then rows[-1] is undefined, a blank record
    // with the player's own card takes its place, and the rank passed on is 0. A player found at
    // index 4 is shown with rank 5.
    const at = rows.findIndex(({ playerInfo }) => EntityUtils.isMySelf(playerInfo.entityId));
    myRank.showAt(rows[at] ?? record(SGuildRealmCopyRankNode, { playerInfo: ownCard() }), at + 1, true);
  }
}
