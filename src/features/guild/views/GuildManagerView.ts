/*
 * Shows the guild's members and the actions the player may take on them, with buttons to see
 * applicants, recruit, and leave or disband. Server events either ask for the member list again or
 * redraw the count and buttons, and the arriving list is sorted and handed to the cells. Each cell
 * works out one permitted deed from the player's own position, the member's position and, for the
 * president, the tick in its check box. The ticks live in a set shared by all cells, because cells
 * and lists come and go while the choice has to last.
 */
import { Cache } from '#core/cache/Cache';
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { guildUpgradeTable } from '#core/tables/t_guild_upgrade';
import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds } from '#core/time/units';
import { EntityUtils } from '#core/values/EntityUtils';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { SGuildMember } from '#protocol/guild';
import { GuildPosition, JoinAgreeType } from '#rules/guild/GuildPosition';
import { GuildUtil } from '#rules/guild/GuildUtil';
import type { GuildMemberCell as CellFields, GuildManagerViewUI as Fields } from '#ui/fields/Guild';
import { redDots } from '#ui/hooks/redDots';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseWindow } from '#ui/views/BaseWindow';
import { openHelp } from '#ui/views/help';
import { opensCard } from '#widgets/cells/opensCard';
import { RedTip } from '#widgets/reddots/RedTip';
import { agoText } from './agoText';

/**
 * What the operation button can do to a member. `question` has a {0} for the member's name, and
 * `run` gets the member's id once the player has confirmed.
 */
interface Deed {
  label: string;
  question: string;
  run(id: number): void;
}
const DEEDS = {
  remove: {
    label: '移 除',
    question: '是否确认将【{0}】玩家移除出联盟？',
    run: (id) => GameProxy.guild.kick(id),
  },
  appoint: { label: '任 命', question: '是否确认将【{0}】玩家任命为参议员？', run: appoint },
  dismiss: {
    label: '罢 免',
    question: '是否确认将【{0}】玩家罢免为普通成员？',
    run: (id) => GameProxy.guild.changePosition(id, GuildPosition.Member),
  },
  impeach: { label: '弹 劾', question: '是否确认弹劾议会长【{0}】？', run: () => GameProxy.guild.impeach() },
} satisfies Record<string, Deed>;

/**
 * Refuses before anything is sent if the senators' seats are taken. With 2 seats at the guild's
 * level, one senator leaves room and two don't; a level without a table row counts as 0 seats, so
 * the notice appears.
 */
function appoint(id: number): void {
  const { curViceLeaderNum = 0, level = 0 } = Cache.guild.myGuildInfo ?? {};
  if (curViceLeaderNum < (guildUpgradeTable.get(level)?.senators ?? 0))
    GameProxy.guild.changePosition(id, GuildPosition.Senator);
  else notices.roll(Lang.get('可任命的参议员数量不足'));
}

/** Whom the president has ticked since he came: other members' news must neither take that back nor move it. */
const ticked = new Set<number>();

/** A member, with the buttons that the player may use on them. */
export class GuildMemberCell extends ListRenderer<SGuildMember, CellFields> {
  /**
   * Set by `showDeed` and read by `ask`, so the button carries out the deed that its title names.
   */
  private deed?: Deed;

  override initOptUI(): void {
    const { avatar, operationBtn, check } = this.view;
    opensCard(avatar, () => this.getData()?.playerId);
    operationBtn.onClick(this, this.ask);
    check.on('changed', this, () => {
      // Ticks are kept by player id, not by row, so they stay with the member when sorting moves
      // him to another cell.
      ticked[check.selected ? 'add' : 'delete'](this.getData()!.playerId.id);
      this.showDeed();
    });
  }
  override setData(member: SGuildMember): void {
    super.setData(member);
    if (!member) return;
    const { view } = this;
    view.playerNameTxt.text = member.name;
    view.positionText.text = GuildUtil.getPosName(member.position);
    view.activationLevelText.text = String(member.activityLevel);
    view.contributeText.text = String(member.totalContribute);
    view.contributeTodayText.text = String(member.todayContribute);
    view.avatar.look = member.dressShows;
    view.c_online.selectedPage = member.offlineTime ? 'offline' : 'online';
    view.onLineTxt.text = member.offlineTime ? agoText(member.offlineTime, true) : Lang.get('在线');
    // Has to come before `showDeed`: for a president, `find` reads the check box, and a tick left
    // from the cell's former member would pick the wrong deed.
    view.check.selected = ticked.has(member.playerId.id);
    this.showDeed();
  }

  /**
   * Runs after new data and after each tick. Without a deed the cell goes to its plain page; the
   * check box shows just for a president, as it does nothing for others but choose between deeds
   * they don't have.
   */
  private showDeed(): void {
    const { operationBtn, c_state, check } = this.view;
    this.deed = this.find();
    c_state.selectedPage = this.deed ? 'operable' : 'plain';
    check.visible = !!this.deed && GuildUtil.isPresident();
    if (this.deed) operationBtn.title = Lang.get(this.deed.label);
  }
  /**
   * Finds the deed for this member, or undefined for the player's own row and for a player without
   * guild info. A president may remove anyone else; ticking the member swaps that for dismissing a
   * senator or appointing another member.
   */
  private find(): Deed | undefined {
    const member = this.getData()!;
    const own = Cache.guild.myGuildInfo;
    if (!own || EntityUtils.isMySelf(member.playerId)) return undefined;
    const isSenator = member.position === GuildPosition.Senator;
    if (GuildUtil.isPresident()) {
      if (!this.view.check.selected) return DEEDS.remove;
      return isSenator ? DEEDS.dismiss : DEEDS.appoint;
    }
    // An `offlineTime` of 0 means the member is online and gives 0 here, which passes no limit of
    // zero or more days.
    const away = member.offlineTime && ClockManager.inst.nowMillisecond - member.offlineTime;
    const days = ConstConfig.getMapValue(
      'GuildImpeachLimits',
      GuildUtil.isSenator() ? GuildPosition.Senator : GuildPosition.Member,
    );
    // The limit depends on whether the viewer is a senator. If it is 3 days, a president away for
    // 4 can be impeached, and one away for exactly 3 can't, since the comparison is strict.
    if (member.position === GuildPosition.President) return away > days * Milliseconds.day ? DEEDS.impeach : undefined;
    // The president's row has returned above, so this leaves ordinary members. A senator may
    // remove them just while the guild lets senators answer applications.
    const mayRemove = GuildUtil.isSenator() && !isSenator && own.joinAgreeType === JoinAgreeType.Senators;
    return mayRemove ? DEEDS.remove : undefined;
  }
  private ask(): void {
    // Deed and id are taken before the question opens. The list may refresh while it waits, giving
    // this cell another member, and the answer must still apply to the one named in the question.
    const { deed } = this;
    const { name, playerId } = this.getData()!;
    if (!deed) return;
    ask(Lang.get(deed.question, HtmlUtil.toHtml(name)), () => deed.run(playerId.id));
  }
}

/** All members, with the buttons to manage the guild and to leave it. */
export class GuildManagerView extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Guild, 'GuildManagerViewUI');
  }
  override initOptUI(): void {
    const { checkApplyBtn, recruitBtn, dismissBtn, btn_desc } = this.view;
    const open = (panel: PanelType) => () => ViewManager.showView(ModuleType.Guild, panel);
    checkApplyBtn.onClick(this, open(PanelType.GuildApplyList));
    recruitBtn.onClick(this, open(PanelType.GuildRecruit));
    dismissBtn.onClick(this, open(PanelType.GuildTipWindow));
    btn_desc.onClick(this, () => openHelp(ModuleType.Guild, PanelType.GuildManager));
    redDots.attach(RedTip.GuildCheckApplyBtn, checkApplyBtn);
  }
  override addListenerOnShow(): void {
    // Ticks outlive the cells, so each new showing starts by dropping those of the last one.
    ticked.clear();
    this.addAutoNetEvent(NetEventName.GuildMemberListUpdate, this, this.list);
    // A change of position settles what a tick stood for: a member just appointed would otherwise
    // stay ticked and be offered for dismissal. The list requested below then draws the rows
    // unticked.
    this.addAutoNetEvent(NetEventName.GuildChangePosSucess, this, () => ticked.clear());
    // many members do so at once
    for (const event of [
      NetEventName.GuildChangePosSucess,
      // whoever signs in or works for the guild contributes
      NetEventName.GuildSignActivationUpdate,
      NetEventName.GuildActivationUpdate,
    ])
      this.addAutoNetEvent(event, this, () => timer.callLater(this, this.askMembers));
    for (const event of [
      NetEventName.MyGuildInfoUpdate,
      NetEventName.GuildMemberNumUpdate,
      NetEventName.GuildPresidentUpdate,
    ])
      this.addAutoNetEvent(event, this, this.updateAll);
    // The level bears on how many members fit, so the count is redrawn without asking for the
    // members again.
    this.addAutoNetEvent(NetEventName.GuildLvUpdate, this, this.showCount);
    for (const event of [NetEventName.GuildSettingUpdate, NetEventName.GuildApplyUpdate])
      this.addAutoNetEvent(event, this, this.showButtons);
  }
  override updateAll(): void {
    this.showCount();
    this.showButtons();
    this.askMembers();
  }
  private askMembers(): void {
    if (Cache.guild.myGuildInfo) GameProxy.guild.getGuildMemberList();
  }
  private showCount(): void {
    this.view.memberNumText.text = `${Cache.guild.myGuildInfo?.curMemberNum ?? 0}/${Cache.guild.getMaxMemberNum()}`;
  }
  private showButtons(): void {
    const { dismissBtn, recruitBtn, checkApplyBtn } = this.view;
    const isPresident = GuildUtil.isPresident();
    dismissBtn.title = Lang.get(isPresident ? '解散联盟' : '退出联盟');
    recruitBtn.visible = isPresident;
    checkApplyBtn.visible = Cache.guild.mayAnswer;
  }
  /**
   * Sorts a copy, leaving the event's array as it came. Each `||` moves on to the next rule when
   * the one before gives 0: online before offline, then the higher position value, then the larger
   * contribution today. So an online member with 0 points stands above an offline president.
   */
  private list(members: SGuildMember[]): void {
    this.view.memberList.setVirtualData(
      members.toSorted(
        (a, b) =>
          Number(!!a.offlineTime) - Number(!!b.offlineTime) ||
          b.position - a.position ||
          b.todayContribute - a.todayContribute,
      ),
    );
  }
}
