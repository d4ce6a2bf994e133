/*
 * Holds the smaller windows around the guild war page: the pairings, the rival's strongholds and
 * the defenders of one stronghold. The first two request their data on each update and ignore an
 * answer that comes after closing. The defenders window requests nothing and draws the node it is
 * opened with. Status, own pairing and challenges left are read from the shared guild war cache.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import type { SGuildBattleBattleInfo, SGuildBattleNodeInfo } from '#protocol/guildbattle';
import type {
  GuildWarDefanseLogWindow as DefenceFields,
  GuildWarEnemyWindow as EnemyFields,
  GuildWarEnemyItem as EnemyItemFields,
  GuildWarVsWindow as VsFields,
  GuildWarVsItem as VsItemFields,
} from '#ui/fields/GuildWar';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { openHelp } from '#ui/views/help';
import { GuildWarStatus, rivalToRoles } from '../GuildWarCache';

export class GuildWarVsItem extends ListRenderer<SGuildBattleBattleInfo, VsItemFields> {
  override setData(pair: SGuildBattleBattleInfo): void {
    super.setData(pair);
    const { view } = this;
    this.visible = true;
    const { info1, info2 } = pair;
    // A rank of 0 marks an empty side. Ranks 3 and 0 give 'noRight', 0 and 5 give 'noLeft', and 3
    // and 5 give 'both'.
    const isWhole = info1.rank > 0 && info2.rank > 0;
    view.c_match.selectedPage = isWhole ? 'both' : info1.rank ? 'noRight' : 'noLeft';
    view.txt_guildName1.text = info1.guildName;
    view.txt_guildName2.text = info2.guildName;
    view.txt_playerName1.text = `${info1.serverName} ${info1.guildName}`;
    view.txt_playerName2.text = `${info2.serverName} ${info2.guildName}`;
    view.txt_rank1.text = Lang.get('服务器排名：{0}', info1.rank);
    view.txt_rank2.text = Lang.get('服务器排名：{0}', info2.rank);
    const isOver = Cache.guildWar.status === GuildWarStatus.Reward;
    // A pair with an empty side reads as failed in every phase; only a whole pair tells whether
    // the war is still going on.
    view.txt_status.text = Lang.get(isWhole ? (isOver ? '已结束' : '进行中...') : '匹配失败');
  }
}

/** The pairs of guilds of this week. */
export class GuildWarVsWindow extends BaseWindow<VsFields> {
  constructor() {
    super(PackNameEnum.GuildWar, 'GuildWarVsWindow');
  }
  override initOptUI(): void {
    this.view.list_vs.animateType = ListAnimation.FadeIn;
    this.view.btn_desc.onClick(this, () => openHelp(ModuleType.GuildWar, PanelType.GuildWarVsWindow));
  }
  override updateAll(): void {
    GameProxy.guildWar.getVsList((pairs) => {
      if (!this.isShow) return;
      const { view } = this;
      // Read once the pairing has been answered, and missing if the guild has no pair.
      const own = Cache.guildWar.myVsInfo;
      view.c_miss.selectedPage = own ? 'no' : 'yes';
      if (own) view.item_my.setData(own);
      const isDrawn = Cache.guildWar.status !== GuildWarStatus.NotStart;
      // The text for a missing pair depends on the phase: before the start it says when rivals are
      // announced, afterwards that none was found.
      view.txt_miss.text = Lang.get(isDrawn ? '本期未匹配到对手' : '周五10:00公布对手');
      // Compares by identity, so the own pair is left out only if the cache holds the very object
      // found in this list. Without an own pair all pairs stay.
      view.list_vs.data = pairs.filter((pair) => pair !== own);
      view.list_vs.doAnimateShow();
    });
  }
}

export class GuildWarEnemyItem extends ListRenderer<SGuildBattleNodeInfo, EnemyItemFields> {
  override initOptUI(): void {
    this.view.btn_fight.onClick(this, () => {
      // The node is taken from the row before the window that holds it is hidden.
      const node = this.getData();
      ViewManager.hideView(ModuleType.GuildWar, PanelType.GuildWarEnemyWindow);
      if (node) ViewManager.showView(ModuleType.GuildWar, PanelType.GuildWarChallengeWindow, node);
    });
  }
  override setData(node: SGuildBattleNodeInfo): void {
    super.setData(node);
    const { c_ruin, c_star, txt_name, txt_fight } = this.view;
    // Any star at all shows the stronghold as a ruin, while the number of stars picks the page of
    // c_star: 0 gives 'no' and index 0, 2 gives 'yes' and index 2.
    c_ruin.selectedPage = node.star ? 'yes' : 'no';
    c_star.selectedIndex = node.star;
    txt_name.text = node.player.publicPlayer.name;
    txt_fight.text = String(node.player.publicPlayer.combat);
  }
}

/** All strongholds of the other guild. */
export class GuildWarEnemyWindow extends BaseWindow<EnemyFields> {
  constructor() {
    super(PackNameEnum.GuildWar, 'GuildWarEnemyWindow');
  }
  override initOptUI(): void {
    this.view.list_enemy.animateType = ListAnimation.FadeIn;
    this.view.btn_ok.onClick(this, () => this.close());
  }
  override updateAll(): void {
    this.view.txt_num.text = Cache.guildWar.leftChallengeCountStr;
    // the server refuses then, and the empty list says why
    if (Cache.guildWar.status < GuildWarStatus.Fighting) this.view.list_enemy.data = [];
    // Passing false asks for the rival's side, whichever side the main page shows.
    GameProxy.guildWar.getBattleInfo(false, ({ nodes }) => {
      if (!this.isShow) return;
      this.view.list_enemy.data = nodes;
      this.view.list_enemy.doAnimateShow();
    });
  }
}

/** The defenders of a stronghold. */
export class GuildWarDefanseLogWindow extends BaseWindow<DefenceFields> {
  constructor() {
    super(PackNameEnum.GuildWar, 'GuildWarDefanseLogWindow');
  }
  /**
   * Needs the node and the side from whoever opens the window, since there is no fallback for
   * either; isMy only changes the caption.
   */
  override updateAll({ nodeInfo, isMy }: { nodeInfo: SGuildBattleNodeInfo; isMy: boolean }): void {
    const { list_hero, txt_fight, txt_isMy } = this.view;
    list_hero.data = rivalToRoles(nodeInfo.player);
    txt_fight.text = String(nodeInfo.player.publicPlayer.combat);
    txt_isMy.text = Lang.get(isMy ? '我方阵容' : '对方阵容');
  }
}
