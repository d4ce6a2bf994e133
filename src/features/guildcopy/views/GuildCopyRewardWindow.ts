/*
 * Shows the rankings by damage and by kills, each with a tab for its rewards. A page is made when
 * its tab is first chosen and kept for later, and the one on show is hidden before another opens.
 * The damage pages read the cached `hurtInfo`, while the kill pages ask through the proxy on each
 * update, so their answer may find the page hidden and is then dropped. Both kinds find the
 * player's own entry with the two predicates below and fall back to a made-up record or rank 0.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { guildCopyRankRewardTable } from '#core/tables/t_guild_copy_rank_reward';
import { EntityUtils } from '#core/values/EntityUtils';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import { SMiniPlayer } from '#protocol/cards';
import { SGuildRankInfo, SPlayerRankInfo } from '#protocol/pvp';
import { BossReward } from '#rules/guild/BossReward';
import { ownCard } from '#rules/player/ownCard';
import type {
  GuildCopyRewardWindow as Fields,
  GuildCopyHurtRankPanel as HurtFields,
  GuildCopyKillRankPanel as KillFields,
  GuildCopyRewardPanel as RewardFields,
} from '#ui/fields/GuildCopy';
import { BaseTabView } from '#ui/views/BaseTabView';
import { BaseWindow } from '#ui/views/BaseWindow';
import { showPodium } from '#widgets/cells/showRank';

const isOwnRow = ({ miniPlayer }: SPlayerRankInfo): boolean => EntityUtils.isMySelf(miniPlayer.entityId);
/**
 * The id alone doesn't settle it: the leader must also be on the player's server, so a guild with
 * the same id elsewhere isn't marked as own. Without a guild the left side is compared with
 * undefined.
 */
const isOwnGuild = ({ guildId, leader }: SGuildRankInfo): boolean =>
  guildId.id === Cache.guild.myGuildInfo?.guildId && EntityUtils.isSameServer(leader.entityId, Cache.role.entityId);

class HurtPage extends BaseTabView<HurtFields> {
  override initOptUI(): void {
    // Set once here because the row reads the flag while it is filled in `updateAll`.
    this.view.myRow.isOwn = true;
  }
  override updateAll(): void {
    const { view } = this;
    const ranks = Cache.guildCopy.hurtInfo?.ranks ?? [];
    view.c_empty.selectedPage = ranks.length ? 'no' : 'yes';
    view.list_ranking.setVirtualData(ranks);
    // A player who isn't in the ranking still gets a row, built from their own card, with the
    // remaining fields left to `record`.
    view.myRow.setData(ranks.find(isOwnRow) ?? record(SPlayerRankInfo, { miniPlayer: ownCard() }));
    showPodium(
      view,
      ranks.map(({ miniPlayer }) => miniPlayer),
    );
  }
}
class KillPage extends BaseTabView<KillFields> {
  override initOptUI(): void {
    this.view.myGuild.isOwn = true;
  }
  override updateAll(): void {
    GameProxy.guildCopy.getGuildCopyKillRank((rows) => {
      // The player may have changed tabs or closed the window before the answer came.
      if (!this.isShow) return;
      const { view } = this;
      // Without a guild the names are empty and the level is 0, which the row then compares with
      // the level needed to take part.
      const { guildName = '', leaderName = '', level: guildLevel = 0 } = Cache.guild.myGuildInfo ?? {};
      const leader = record(SMiniPlayer, { name: leaderName });
      view.c_empty.selectedPage = rows.length ? 'no' : 'yes';
      view.list_ranking.setVirtualData(rows);
      view.myGuild.setData(rows.find(isOwnGuild) ?? record(SGuildRankInfo, { guildName, leader, guildLevel }));
      showPodium(
        view,
        rows.map(({ leader }) => leader),
      );
    });
  }
}
/**
 * Subclasses supply the kind of reward and the way to the player's place. The place is handed over
 * by callback because the kill ranking has to be requested, whereas the damage ranking is already
 * cached and answers at once.
 */
abstract class RewardPage extends BaseTabView<RewardFields> {
  protected abstract readonly kind: number;
  protected abstract findRank(told: (rank: number) => void): void;

  override updateAll(): void {
    const bands = guildCopyRankRewardTable.where({ layer: 0, type: this.kind });
    this.view.list_bands.data = bands;
    this.view.list_bands.scrollToView(0);
    this.findRank((rank) => {
      // Both ends belong to the band: with bands 1 to 1 and 2 to 5, rank 5 falls into the second.
      // Rank 0 stands for no place, lies below bands that start at 1 and so leaves `own`
      // undefined.
      const own = bands.find(({ firstRank, lastRank }) => firstRank <= rank && rank <= lastRank);
      if (this.isShow) this.view.myRow.showOwn(rank, own);
    });
  }
}
class HurtRewardPage extends RewardPage {
  protected readonly kind = BossReward.Hurt;
  protected findRank(told: (rank: number) => void): void {
    told(Cache.guildCopy.hurtInfo?.ranks.find(isOwnRow)?.rank ?? 0);
  }
}
class KillRewardPage extends RewardPage {
  protected readonly kind = BossReward.Kills;
  protected findRank(told: (rank: number) => void): void {
    GameProxy.guildCopy.getGuildCopyKillRank((rows) => told(rows.find(isOwnGuild)?.rank ?? 0));
  }
}

const PAGES = [
  ['伤害排行', 'GuildCopyHurtRankPanel', HurtPage],
  ['伤害奖励', 'GuildCopyRewardPanel', HurtRewardPage],
  ['击杀排行', 'GuildCopyKillRankPanel', KillPage],
  ['击杀奖励', 'GuildCopyRewardPanel', KillRewardPage],
] as const;

/** The rankings by damage and by defeated bosses, with the rewards paid on Sunday. */
export class GuildCopyRewardWindow extends BaseWindow<Fields> {
  /**
   * Indexed by tab, with gaps: choosing the third tab first leaves the two slots before it empty,
   * which is why the loops use `page?.`.
   */
  private readonly pages: (BaseTabView | undefined)[] = [];

  constructor() {
    super(PackNameEnum.GuildCopy, 'GuildCopyRewardWindow');
  }
  override initOptUI(): void {
    const { list_tab } = this.view;
    list_tab.data = PAGES.map(([text]) => ({ text: Lang.get(text) }));
    list_tab.on('clickItem', this, () => this.choose(list_tab.selectedIndex));
  }
  override updateAll({ show }: { show: boolean }): void {
    // The flag is also written to the shared cache, so each opening replaces the value of the one
    // before.
    Cache.guildCopy.isShowTab = this.view.list_tab.visible = show;
    this.view.list_tab.selectedIndex = 0;
  }
  private choose(index: number): void {
    // Hiding comes first so that two pages never lie over each other in the container; `??=` below
    // then reuses a page made earlier.
    for (const page of this.pages) if (page?.isShow) page.hide();
    this.pages[index] ??= this.make(index);
    this.pages[index].show(null);
  }
  private make(index: number): BaseTabView {
    // The two reward tabs share a component but not a class, so both come from the table; the
    // order of `PAGES` is therefore also the order of the tabs.
    const [, component, Page] = PAGES[index]!;
    const page = new Page(PackNameEnum.GuildCopy);
    page.viewName = component;
    page.tabIndex = index;
    page.setParent(this.view.tabContainer);
    return page;
  }
  override onHide(): void {
    // Pages outlive the window's closing in `pages`, so they have to be hidden here too; a late
    // kill ranking then finds `isShow` false.
    for (const page of this.pages) if (page?.isShow) page.hide();
    super.onHide();
  }
}
