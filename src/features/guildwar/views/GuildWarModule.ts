/*
 * Draws the main guild war page and refreshes it when the battle changes, when it ends, or on the
 * hour. A refresh asks for the pairing first, picks the page from the cached status, and goes on
 * to the strongholds only once fighting has begun. From there look() asks for one side's battle
 * info and fillWith() writes the answer into the view. The wanted side is held in isMy, while the
 * side on display is kept on the stronghold list itself. The two differ while an answer is on its
 * way.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { SGuildBattleInfo, SGuildBattleNodeInfo } from '#protocol/guildbattle';
import type {
  Main,
  GuildWarRankItem as RankFields,
  GuildWarStrongholdItem as StrongholdFields,
} from '#ui/fields/GuildWar';
import type { GButton } from '#ui/parts/GButton';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { showRank } from '#widgets/cells/showRank';
import { GOLD, GuildWarStatus, isOwnBox } from '../GuildWarCache';

/**
 * Horizontal shift, in the units of x, between a row on one side and a row on the other.
 */
const ASIDE = 215;
/**
 * Indexed directly with the numeric status, so the order must follow the values of GuildWarStatus.
 */
const PAGES = ['waiting', 'missed', 'fighting', 'reward'] as const;

export class GuildWarRankItem extends ListRenderer<{ rank: number; name: string }, RankFields> {
  override setData(row: { rank: number; name: string }): void {
    super.setData(row);
    showRank(this, row.rank);
    this.view.txt_name.text = row.name;
  }
}

/** One stronghold; they stand left and right in turn. */
export class GuildWarStrongholdItem extends ListRenderer<SGuildBattleNodeInfo, StrongholdFields> {
  /**
   * Shift already applied to the parts. It must survive from one setData to the next, because a
   * row may be given another node later.
   */
  private aside = 0;

  override setData(node: SGuildBattleNodeInfo, index = 0, _length?: number, isMy?: unknown): void {
    super.setData(node);
    const { txt_index, txt_name, txt_fight, c_star } = this.view;
    const { name, combat, entityId } = node.player.publicPlayer;
    txt_index.text = String(node.index);
    txt_name.text = `[S${entityId.server}] ${name}`;
    txt_name.color = isMy ? Color.Color_15 : Color.Color_16;
    txt_fight.text = Lang.get('战力：{0}', combat);
    c_star.selectedIndex = node.star;
    // Even indexes go to 215 and odd ones to 0, so rows 0, 1, 2 stand at 215, 0, 215.
    this.stepAside(index % 2 ? 0 : ASIDE);
  }
  /** Moves the parts of the row to the left or right, since the list sets the position of the row itself. */
  private stepAside(to: number): void {
    // Only the difference is added, which makes repeated calls harmless: a fresh part moves by 215
    // - 0, a second call with 215 moves it by 0, and a change to an odd index moves it by 0 - 215,
    // back to its start.
    for (const part of this.children) part.x += to - this.aside;
    this.aside = to;
  }
}

/** The guild war from the pairing to the boxes: both guilds, and their remaining strongholds. */
export class GuildWarModule extends BaseModule<Main> {
  /**
   * The side asked for last, set before its answer arrives. It also decides which way the switch
   * button goes next.
   */
  private isMy = false;

  constructor() {
    super(ModuleType.GuildWar, PackNameEnum.GuildWar);
  }
  override initOptUI(): void {
    const { view } = this;
    this.loadBg('bg.jpg');
    // Stays until the first pairing answer has told the status.
    view.c_status.selectedPage = 'unknown';
    const windows: [button: GButton, panel: PanelType][] = [
      [view.btn_vs, PanelType.GuildWarVsWindow],
      [view.btn_enemy, PanelType.GuildWarEnemyWindow],
      [view.btn_log, PanelType.GuildWarLogWindow],
      [view.btn_reward, PanelType.GuildWarRewardWindow],
      [view.btn_box, PanelType.GuildWarBoxWindow],
      [view.btn_view, PanelType.GuildWarRankPlayerWindow],
    ];
    for (const [button, panel] of windows) button.onClick(this, () => ViewManager.showView(ModuleType.GuildWar, panel));
    view.btn_switch.onClick(this, () => this.look(!this.isMy));
    view.timerText.completeHandler = () => {
      view.timerText.title = Lang.get('已结束');
    };
    view.btn_back.onClick(this, () => ViewManager.showView(ModuleType.Guild));
    view.list_stronghold.on('clickItem', this, () =>
      this.press(view.list_stronghold.selectedData as SGuildBattleNodeInfo),
    );
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.GuildBattleUpdate, this, this.updateAll);
    this.addAutoNetEvent(NetEventName.GuildBattleEnd, this, this.updateAll);
    // for those who have the page open when the war begins or the boxes close
    this.addAutoLocalEvent(LocalEventName.HourUpdate, this, this.updateAll);
    this.addAutoNetEvent(NetEventName.GuildWarCurBattleEnd, this, () => this.look(false));
  }
  /** Begins with the strongholds that can be attacked. */
  override updateAll(): void {
    // The status is read inside the callback, so the page is chosen after the pairing has been
    // answered.
    GameProxy.guildWar.getVsList(() => {
      const { status } = Cache.guildWar;
      this.view.c_status.selectedPage = PAGES[status];
      // Before the fighting there is no battle to ask for, so the strongholds, names and timer are
      // left as they are.
      if (status < GuildWarStatus.Fighting) return;
      GameProxy.guildWar.getBattleInfo(true);
      this.look(false);
      if (status === GuildWarStatus.Reward) this.showResult();
    });
  }
  /** With as many stars the points decide, which only the boxes tell. */
  private showResult(): void {
    GameProxy.guildWar.getTreasureInfo((kind, _, opened) => {
      const result = Lang.get(kind === GOLD ? '本场获胜' : '本场惜败');
      // The hint to open a box is shown only to active members who own none of the boxes opened so
      // far. Without a battleStatus nobody counts as active.
      const mayOpen = !!Cache.guildWar.battleStatus?.isActiveMember && !Object.values(opened).some(isOwnBox);
      this.view.txt_result.text = mayOpen ? Lang.get('{0}，打开宝箱领奖', result) : result;
    });
  }
  private look(isMy: boolean): void {
    this.isMy = isMy;
    this.view.btn_switch.c_type.selectedPage = isMy ? 'own' : 'rival';
    // An answer is dropped if the player has switched sides since asking. For example, look(true)
    // followed quickly by look(false) leaves isMy false, so the late answer for the own side fills
    // nothing.
    GameProxy.guildWar.getBattleInfo(isMy, (info) => this.isMy === isMy && this.fillWith(info));
  }
  private fillWith({ force, myGuild, rivalGuild, nodes, ranks, buffLevel }: SGuildBattleInfo): void {
    const { view } = this;
    const { guildWar } = Cache;
    view.txt_myName.text = myGuild.guildName;
    view.txt_myStar.text = String(myGuild.star);
    view.txt_otherName.text = rivalGuild.guildName;
    view.txt_otherStar.text = String(rivalGuild.star);
    view.txt_num.text = guildWar.leftChallengeCountStr;
    view.txt_skillLevel.text = `${buffLevel}/${guildWar.maxBuffLevel}`;
    // Time is only left during the fighting; in the reward phase the countdown starts from 0.
    view.timerText.start(guildWar.status === GuildWarStatus.Fighting ? guildWar.lefttime : 0);
    // Taken from the answer and not from isMy, so that it describes the nodes assigned next.
    // press() relies on the two belonging together.
    view.list_stronghold.extData = force === 1;
    view.list_stronghold.data = nodes;
    // The ranks come as an object whose keys are strings, so { 1: 'A', 2: 'B' } becomes rows with
    // the numeric ranks 1 and 2. Integer keys are listed in ascending order.
    view.list_rank.data = Object.entries(ranks).map(([rank, name]) => ({ rank: Number(rank), name }));
  }
  /**
   * A stronghold of the own side opens its defenders in any phase, while one of the rival can only
   * be challenged during the fighting; later a notice is rolled instead.
   */
  private press(nodeInfo: SGuildBattleNodeInfo): void {
    // after a switch the other side's strongholds stay until the answer has come
    if (this.view.list_stronghold.extData)
      ViewManager.showView(ModuleType.GuildWar, PanelType.GuildWarDefanseLogWindow, { nodeInfo, isMy: true });
    else if (Cache.guildWar.status === GuildWarStatus.Fighting)
      ViewManager.showView(ModuleType.GuildWar, PanelType.GuildWarChallengeWindow, nodeInfo);
    else notices.roll(Lang.get('本次联盟竞赛已结束啦，不能再挑战了哦'));
  }
}
