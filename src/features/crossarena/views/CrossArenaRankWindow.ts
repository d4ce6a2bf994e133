/*
 * Shows the ranking as a list, a podium and a row for the player. Each opening asks the proxy for
 * the ranking, and the answer fills all three parts together. Ranks follow from positions in the
 * list, so its order matters and the rank stored in a row isn't used here. The player's row is the
 * matching one from the list or, when there is none, one built from the player's own card.
 */
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { EntityUtils } from '#core/values/EntityUtils';
import { StringUtil } from '#core/values/StringUtil';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import { SPlayerCrossArenaRank } from '#protocol/crossarena';
import { guildText } from '#rules/guild/guildText';
import { ownCard } from '#rules/player/ownCard';
import { FIRST_SCORE } from '#rules/ranks/crossArena';
import type { CrossArenaRankWindow as Fields, CrossArenaRankItem as RowFields } from '#ui/fields/CrossArena';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { opensCard } from '#widgets/cells/opensCard';
import { showPodium, showRank } from '#widgets/cells/showRank';

/** A row of the ranking, also used for the player's own row beneath it. */
export class CrossArenaRankItem extends ListRenderer<SPlayerCrossArenaRank, RowFields> {
  override initOptUI(): void {
    // The player is looked up at the time of the press, so a row reused while scrolling opens the
    // card of whoever it shows now.
    opensCard(this.view.avatar, () => this.getData()?.miniPlayer);
  }
  override setData(row: SPlayerCrossArenaRank, index = 0): void {
    super.setData(row);
    this.showAt(row, index + 1, false);
  }
  /**
   * Calls setData of the base class and not the one above, which would take the rank from the list
   * index and draw the row as somebody else's.
   */
  showOwn(row: SPlayerCrossArenaRank, rank: number): void {
    super.setData(row);
    this.showAt(row, rank, true);
  }
  private showAt({ miniPlayer, integral, guildName }: SPlayerCrossArenaRank, rank: number, isOwn: boolean): void {
    showRank(this, rank, isOwn);
    const { view } = this;
    // A row can hold a place without a player; its entity has the id 0.
    view.c_has.selectedPage = miniPlayer.entityId.id > 0 ? 'player' : 'empty';
    view.txt_name.text = miniPlayer.name;
    view.txt_combat.text = StringUtil.formatNumber3(miniPlayer.combat);
    view.txt_score.text = `${Lang.get('积分：')}${integral}`;
    view.txt_guild.text = guildText(guildName);
    view.avatar.miniPlayer = miniPlayer;
  }
}

/** The ranking of all servers, by points. */
export class CrossArenaRankWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.CrossArena, 'CrossArenaRankWindow');
  }
  override initOptUI(): void {
    this.view.list_ranking.animateType = ListAnimation.FadeIn;
  }
  override updateAll(): void {
    GameProxy.crossArena.getTopList((ranking) => this.showRanking(ranking));
  }
  private showRanking(ranking: readonly SPlayerCrossArenaRank[]): void {
    const { view } = this;
    // An empty ranking changes this page, yet the podium and the player's own row below are still
    // filled.
    view.c_data.selectedPage = ranking.length ? 'entries' : 'empty';
    view.list_ranking.setVirtualData(ranking);
    // The list may have been scrolled before, so new data starts from the top.
    view.list_ranking.scrollToView(0);
    view.list_ranking.doAnimateShow();
    showPodium(
      view,
      ranking.map(({ miniPlayer }) => (miniPlayer.entityId.id > 0 ? miniPlayer : undefined)),
    );
    // Index 4 gives rank 5. A player who isn't listed gives -1: the lookup then finds nothing,
    // ownRow() takes over, and the rank becomes 0.
    const index = ranking.findIndex(({ miniPlayer }) => EntityUtils.isMySelf(miniPlayer.entityId));
    this.view.myRow.showOwn(ranking[index] ?? ownRow(), index + 1);
  }
}
/**
 * Stands in for a player outside the list, with the score FIRST_SCORE instead of one from the
 * server. The guild's name is copied from the card because the row reads it from its own field.
 */
function ownRow(): SPlayerCrossArenaRank {
  const miniPlayer = ownCard();
  return record(SPlayerCrossArenaRank, { miniPlayer, integral: FIRST_SCORE, guildName: miniPlayer.guildName });
}
