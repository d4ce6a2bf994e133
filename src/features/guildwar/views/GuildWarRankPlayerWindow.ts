/*
 * Shows the player ranking of the guild war, with a podium and a separate row for the player. Each
 * update requests the ranking and fills the list, the own row and the podium from the same answer.
 * The own row uses the same renderer as the list, told apart by a flag that is set once before any
 * data arrives.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { EntityUtils } from '#core/values/EntityUtils';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import { SPlayerRankInfo } from '#protocol/pvp';
import { ownCard } from '#rules/player/ownCard';
import type { GuildWarRankPlayerWindow as Fields, GuildWarRankPlayerItem as ItemFields } from '#ui/fields/GuildWar';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { showPodium, showRank } from '#widgets/cells/showRank';

export class GuildWarRankPlayerItem extends ListRenderer<SPlayerRankInfo, ItemFields> {
  /**
   * Must be set before setData, which hands it to showRank and doesn't draw again when it changes.
   */
  isOwn = false;

  override setData(row: SPlayerRankInfo): void {
    super.setData(row);
    const { txt_name, txt_star, txt_score, playerAvatarItem } = this.view;
    showRank(this, row.rank, this.isOwn);
    txt_name.text = row.miniPlayer.name;
    txt_star.text = String(row.workShip);
    txt_score.text = String(row.extra);
    playerAvatarItem.miniPlayer = row.miniPlayer;
  }
}

/** The players of the server who won the most stars for their guild. */
export class GuildWarRankPlayerWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.GuildWar, 'GuildWarRankPlayerWindow');
  }
  override initOptUI(): void {
    this.view.myItem.isOwn = true;
  }
  override updateAll(): void {
    GameProxy.guildWar.getRank((rows) => {
      // The window may have been closed before the answer came.
      if (!this.isShow) return;
      const { list_rank, myItem } = this.view;
      list_rank.setVirtualData(rows);
      const own = rows.find((row) => EntityUtils.isMySelf(row.miniPlayer.entityId));
      // A player who isn't among the rows still gets an own row, built from nothing but the own
      // card.
      myItem.setData(own ?? record(SPlayerRankInfo, { miniPlayer: ownCard() }));
      showPodium(
        this.view,
        rows.map(({ miniPlayer }) => miniPlayer),
      );
    });
  }
}
