/*
 * Fills the rows of the boss rankings and of the reward tables that belong to them. A renderer
 * hands its row to `super.setData` first and then writes names, places and values into its view.
 * The two ranking rows read `isOwn` while they are being filled, so the page that owns the
 * player's own row has to set the flag before it calls `setData`. Reward rows share one routine
 * for the items, whether they show a band of places or the player's own place.
 */
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import type { GuildCopyRankRewardRow } from '#core/tables/t_guild_copy_rank_reward';
import { StringUtil } from '#core/values/StringUtil';
import type { SGuildRankInfo, SPlayerRankInfo } from '#protocol/pvp';
import { RewardUtil } from '#rules/items/RewardUtil';
import type {
  GuildCopyHurtRankItem as HurtFields,
  GuildCopyKillRankItem as KillFields,
  GuildCopyRewardItem as RewardFields,
} from '#ui/fields/GuildCopy';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { opensCard } from '#widgets/cells/opensCard';
import { showBand, showRank } from '#widgets/cells/showRank';

/** A member and the damage they dealt this week. */
export class GuildCopyHurtRankItem extends ListRenderer<SPlayerRankInfo, HurtFields> {
  isOwn = false;

  override initOptUI(): void {
    // The row is looked up when the avatar is pressed, not here, so one registration still opens
    // the right card after the cell has been given another row.
    opensCard(this.view.avatar, () => this.getData()?.miniPlayer.entityId);
  }
  override setData(row: SPlayerRankInfo): void {
    super.setData(row);
    const { miniPlayer, rank, extra } = row;
    const { avatar, txt_name, txt_damage } = this.view;
    showRank(this, rank, this.isOwn);
    txt_name.text = miniPlayer.name;
    txt_damage.text = `${Lang.get('伤害:')}${StringUtil.formatNumber(extra)}`;
    avatar.miniPlayer = miniPlayer;
  }
}

/** A guild and the number of bosses it defeated this week. */
export class GuildCopyKillRankItem extends ListRenderer<SGuildRankInfo, KillFields> {
  isOwn = false;

  override setData(row: SGuildRankInfo): void {
    super.setData(row);
    const { txt_guildName, txt_leaderName, txt_kills } = this.view;
    const least = ConstConfig.getValue2('GuildCopy');
    showRank(this, row.rank, this.isOwn);
    txt_guildName.text = row.guildName;
    txt_leaderName.text = `${Lang.get('会长：')}${row.leader.name}`;
    // A guild without a place shows its count only from level `least` on. With `least` at 5, rank
    // 0 and level 3 read the notice about level 5, while rank 0 and level 6 read the count. The
    // notice is longer, hence the smaller font below under the same condition.
    txt_kills.text = row.rank || row.guildLevel >= least ? String(row.value) : Lang.get('联盟等级{0}级参与排行', least);
    txt_kills.fontSize = row.rank || row.guildLevel >= least ? 22 : 17;
  }
}

export class GuildCopyRewardItem extends ListRenderer<GuildCopyRankRewardRow, RewardFields> {
  override setData(row: GuildCopyRankRewardRow): void {
    super.setData(row);
    showBand(this, row);
    this.showReward(row);
  }
  /** The player's own place with its reward. */
  showOwn(rank: number, row?: GuildCopyRankRewardRow): void {
    showRank(this, rank, true);
    this.showReward(row);
  }
  /**
   * The list is assigned even when there is no row, so the items of an earlier place aren't left
   * standing.
   */
  private showReward(row?: GuildCopyRankRewardRow): void {
    this.view.list_rewardItems.data = RewardUtil.parseConsumeToItemDatas(row?.rewards);
  }
}
