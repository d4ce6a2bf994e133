/*
 * Lists the ladder's ranking, with a podium for the leaders and the player's own row beneath. The
 * window receives everything as arguments and requests nothing. It looks for the player in the
 * list and, if absent, builds a row from the player's own card. The same row class serves both
 * uses: setData for the list, showOwn for the extra line.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { EntityUtils } from '#core/values/EntityUtils';
import { StringUtil } from '#core/values/StringUtil';
import { record } from '#net/records';
import { SRivalPlayerInfo } from '#protocol/pvp';
import { guildText } from '#rules/guild/guildText';
import { ownCard } from '#rules/player/ownCard';
import type { CrossLadderRankWindow as Fields, CrossLadderRankItem as RowFields } from '#ui/fields/CrossLadder';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { opensCard } from '#widgets/cells/opensCard';
import { showPodium, showRank } from '#widgets/cells/showRank';

/** A row of the ranking, also used for the player's own row beneath it. */
export class CrossLadderRankItem extends ListRenderer<SRivalPlayerInfo, RowFields> {
  override initOptUI(): void {
    opensCard(this.view.herohead, () => this.getData()?.publicPlayer.entityId);
  }
  /**
   * The index counts from 0, the displayed rank from 1. An entity id of 0 marks a place that
   * nobody holds.
   */
  override setData(rival: SRivalPlayerInfo, index = 0): void {
    super.setData(rival);
    showRank(this, index + 1);
    const { view } = this;
    const { entityId, name, guildName, combat } = rival.publicPlayer;
    view.c_has.selectedPage = entityId.id > 0 ? 'player' : 'empty';
    view.txt_name.text = name;
    view.txt_guild.text = guildText(guildName);
    view.txt_combat.text = StringUtil.formatNumber(combat);
    view.herohead.miniPlayer = rival.publicPlayer;
  }
  showOwn(rival: SRivalPlayerInfo, index: number, best: number): void {
    this.setData(rival, index);
    // Repeats showRank after setData, which has drawn the rank without the flag for the own row.
    showRank(this, index + 1, true);
    this.view.txt_highest.text = `${Lang.get('历史最高：')}${best > 0 ? Lang.get('第{0}名', best) : Lang.get('暂无')}`;
  }
}

/** The best players of the ladder. */
export class CrossLadderRankWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.CrossLadder, 'CrossLadderRankWindow');
  }
  override initOptUI(): void {
    this.view.list_leaders.animateType = ListAnimation.FadeIn;
  }
  override updateAll({ rankList, rank }: { rankList: SRivalPlayerInfo[]; rank: number }): void {
    const { list_leaders } = this.view;
    list_leaders.setVirtualData(rankList);
    list_leaders.scrollToView(0);
    list_leaders.doAnimateShow();
    // Places without a player are passed as undefined instead of being filtered out, so that the
    // others keep their positions.
    showPodium(
      this.view,
      rankList.map(({ publicPlayer }) => (publicPlayer.entityId.id > 0 ? publicPlayer : undefined)),
    );
    const own = Cache.role.entityId;
    const index = rankList.findIndex(
      ({ publicPlayer: { entityId } }) => entityId.id === own?.id && EntityUtils.isSameServer(entityId, own),
    );
    // If the player isn't listed, index is -1 and the row gets rank 0. The rank argument isn't the
    // current place: showOwn prints it as the highest ever reached.
    this.view.myRankItem.showOwn(rankList[index] ?? record(SRivalPlayerInfo, { publicPlayer: ownCard() }), index, rank);
  }
}
