/*
 * Fills two windows: a ranking by damage together with the player's own row, and a table of
 * rewards by place. The ranking window receives the rows and a type as one pair, hands the rows to
 * the list and fills the own row by calling setData directly. The reward window receives the type
 * alone and takes its rows from a config table. In both, a row's index decides how its place is
 * written, so the order of the rows matters.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { type MagicFieldRankRow, magicFieldRankTable } from '#core/tables/t_magic_field_rank';
import { EntityUtils } from '#core/values/EntityUtils';
import { StringUtil } from '#core/values/StringUtil';
import { record } from '#net/records';
import { SMiniPlayer } from '#protocol/cards';
import { SMagicFieldRankNode } from '#protocol/magicfield';
import { RewardUtil } from '#rules/items/RewardUtil';
import { ownCard } from '#rules/player/ownCard';
import type {
  MagicBossRankWindow as RankFields,
  MagicBossRewardWindow as RewardFields,
  MagicBossRewardItem as TierFields,
  MagicBossRankItem as WhoFields,
} from '#ui/fields/MagicBoss';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { opensCard } from '#widgets/cells/opensCard';
import { showRank } from '#widgets/cells/showRank';

export class MagicBossRankItem extends ListRenderer<SMagicFieldRankNode, WhoFields> {
  /**
   * Read by setData, so it has to be set before the row is filled; MagicBossRankWindow does so
   * once for the player's own row.
   */
  isOwn = false;

  override initOptUI(): void {
    // The id is looked up inside the callback, not captured here, because setData can give this
    // row another player later.
    opensCard(this.view.herohead, () => this.getData()?.playerInfo.entityId);
  }
  /** `index` is -1 for players outside the ranking. */
  override setData(node: SMagicFieldRankNode, index = -1): void {
    super.setData(node);
    const { name, dressShows } = node.playerInfo;
    // Places are counted from 1 here: index 0 is passed as 1, and the -1 of an unranked player as
    // 0.
    showRank(this, index + 1, this.isOwn);
    this.view.txt_name.text = name;
    this.view.txt_floor.text = StringUtil.formatNumber(node.hurt);
    this.view.herohead.look = dressShows;
  }
}

/** The ranking by damage, for all servers. */
export class MagicBossRankWindow extends BaseWindow<RankFields> {
  constructor() {
    super(PackNameEnum.MagicBoss, 'MagicBossRankWindow');
  }
  override initOptUI(): void {
    this.view.rankList.animateType = ListAnimation.FadeIn;
    this.view.myRankItem.isOwn = true;
  }
  override updateAll([ranking, type]: [ranking: SMagicFieldRankNode[], type: number]): void {
    const { rankList, myRankItem } = this.view;
    Cache.magic.currMagicType = type;
    rankList.setVirtualData(ranking);
    rankList.doAnimateShow();
    const place = ranking.findIndex(({ playerInfo }) => EntityUtils.isMySelf(playerInfo.entityId));
    // outside the ranking the own face leads nowhere
    const { name, dressShows } = ownCard();
    const playerInfo = record(SMiniPlayer, { name, dressShows });
    // A player in third place has place 2, and ranking[2] is shown as 3. Outside the ranking place
    // is -1, ranking[-1] is undefined, and the record built above is shown instead.
    myRankItem.setData(ranking[place] ?? record(SMagicFieldRankNode, { playerInfo }), place);
  }
}

export class MagicBossRewardItem extends ListRenderer<MagicFieldRankRow, TierFields> {
  override setData(tier: MagicFieldRankRow, index = 0): void {
    super.setData(tier);
    const { firstRank, lastRank, rewards } = tier;
    // The row at index 0 names a single place and ignores its lastRank. Later rows name a span, so
    // firstRank 4 and lastRank 10 give 4~10.
    const ranks = index ? `${firstRank}~${lastRank}` : String(firstRank);
    this.view.txt_rank.text = `${Lang.get('第')}${ranks}${Lang.get('名')}`;
    this.view.rewardList.data = RewardUtil.parseConsumeToItemDatas(rewards);
  }
}
/** The rewards by place, paid in the evening. */
export class MagicBossRewardWindow extends BaseWindow<RewardFields> {
  constructor() {
    super(PackNameEnum.MagicBoss, 'MagicBossRewardWindow');
  }
  override updateAll(type: number): void {
    // The order of these rows counts, since the one at index 0 shows its firstRank alone.
    this.view.rankList.data = magicFieldRankTable.where({ type });
  }
}
