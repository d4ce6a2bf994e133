/*
 * Shows the player's team in its three fighting places and, below a row of tabs, the lists for
 * finding teams or players. The page gives each place its member from the cache; a click on a
 * place raises a local event, and the page answers it by opening the one shared menu beside that
 * place. The menu sends its choice to the server, mostly after a question. Nothing is changed
 * locally at that point: the page redraws when the team update arrives. Gaining or losing a team
 * also exchanges the set of tabs.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { Color } from '#core/values/Color';
import { EntityUtils } from '#core/values/EntityUtils';
import { MathUitl } from '#core/values/MathUitl';
import type { PointerEvent2D } from '#engine/stage/Stage';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { STeamMember } from '#protocol/team';
import { MAX_DAY_QUIT_TIMES } from '#rules/copies/CrossTeamConfig';
import { ownLook } from '#rules/player/ownLook';
import type {
  CrossTeamMyView as Fields,
  CrossTeamOptPanel as OptionFields,
  CrossTeamMemPosItem as PlaceFields,
} from '#ui/fields/CrossTeam';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { PopupComponent } from '#ui/parts/PopupComponent';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseTabView } from '#ui/views/BaseTabView';
import { MemberMenu, type MemberOptions } from '../CrossTeamCache';
import { CrossTeamApplyView, CrossTeamInviteView, CrossTeamListView, CrossTeamPlayersView } from './lists';
import { getDressShowHeroId, showPlayer } from './teamRows';

/**
 * These numbers serve as places and, in the menu for the order, as the first three options.
 */
const PLACES = [1, 2, 3] as const;
/** Where the menu of each place opens. */
const BESIDE = { 1: 194, 2: 434, 3: 550 } as const;

/**
 * A free place has no member and so is not the player's own.
 */
const isOwn = (member: STeamMember | undefined): boolean =>
  !!member && EntityUtils.isMySelf(member.mimiPlayer.entityId);
/** Whether a member fights first, second or last. */
export class CrossTeamMemPosItem extends BaseComponent<PlaceFields> {
  private pos = 1;
  private member?: STeamMember;

  override initOptUI(): void {
    const { btn_opt, avatar } = this.view;
    btn_opt.onClick(this, (event: PointerEvent2D) => {
      // The button lies within the item, whose own click handler would otherwise run as well and
      // could offer the second menu on top of the first.
      event.stopped = true;
      this.offer(MemberMenu.Order);
    });
    avatar.on('click', this, (event: PointerEvent2D) => {
      // Stopped for the same reason: looking at a player must not also open the menu.
      event.stopped = true;
      showPlayer(this.member?.mimiPlayer);
    });
    // A captain gets the menu for any other member, an ordinary member only for the captain, whom
    // they can impeach. Free places and the player's own do nothing.
    this.on('click', this, () => {
      const { crossTeam } = Cache;
      if (!this.member || isOwn(this.member)) return;
      if (crossTeam.isMineCaptain || crossTeam.isCaptain(this.member.mimiPlayer.entityId))
        this.offer(MemberMenu.Others);
    });
  }
  /**
   * The item does not open the menu itself, since the panel belongs to the page and is shared by
   * all places.
   */
  private offer(type: MemberOptions['type']): void {
    const { member: teamMember, pos: index } = this;
    if (teamMember) Dispatcher.raise(LocalEventName.CrossTeamShowOptPanel, { teamMember, index, type });
  }
  /**
   * Has to be set before the item can offer a menu for the right place; the page does so once,
   * when it is set up.
   */
  set index(place: number) {
    this.pos = place;
    this.view.c_index.selectedPage = `place${place}`;
  }
  /**
   * Assigning a member redraws the item. For a free place it stops after the page is switched and
   * the model emptied, leaving the other fields as they were.
   */
  set teamMember(member: STeamMember | undefined) {
    this.member = member;
    const { view } = this;
    const { crossTeam } = Cache;
    view.c_player.selectedPage = member ? 'member' : 'empty';
    // Shown on the captain's own place too, because captains can move themselves.
    view.btn_opt.visible = !!member && crossTeam.isMineCaptain;
    // the team's record may be older than the player's last change of clothes
    if (member && isOwn(member)) Object.assign(member.mimiPlayer.dressShows, ownLook());
    // Comes after the player's current look has been copied into the record, since the model is
    // worked out from that record.
    view.heroModel.heroId = member ? getDressShowHeroId(member.mimiPlayer) : 0;
    if (!member) return;
    const { mimiPlayer } = member;
    view.c_captain.selectedPage = crossTeam.isCaptain(mimiPlayer.entityId) ? 'captain' : 'member';
    view.txt_name.text = mimiPlayer.name;
    view.txt_combat.text = MathUitl.formatNum(mimiPlayer.combat);
    view.avatar.miniPlayer = mimiPlayer;
  }
}

/**
 * The first three values equal the places 1 to 3, so a place can be used as an option and the
 * other way round. Later actions must stay above Last, as the menu tells the two kinds apart by
 * that. Starting at 1 also keeps every option truthy for the check in choose.
 */
enum Option {
  First = 1,
  Second,
  Last,
  Remove,
  Impeach,
  Appoint,
}
/**
 * Typed as a record over all options, so a new option without a label does not compile.
 */
const NAMES: Record<Option, string> = {
  [Option.First]: '首战',
  [Option.Second]: '中战',
  [Option.Last]: '末战',
  [Option.Remove]: '请离队伍',
  [Option.Impeach]: '弹劾队长',
  [Option.Appoint]: '转让队长',
};

/** The menu for a member, beside their place. */
export class CrossTeamOptPanel extends PopupComponent<OptionFields> {
  private options: Option[] = [];
  private about?: MemberOptions;

  override initOptUI(): void {
    this.view.list_option.on('clickItem', this, () => this.choose(this.view.list_option.selectedIndex));
  }
  /**
   * Remembers whom the menu is about, then builds options and labels in the same order, so that
   * the index of a clicked row finds its option.
   */
  override updateAll(about: MemberOptions): void {
    this.about = about;
    const isOrder = about.type === MemberMenu.Order;
    const others = Cache.crossTeam.isMineCaptain ? [Option.Remove, Option.Appoint] : [Option.Impeach];
    // For the order the member's present place is left out: someone at place 2 is offered 1 and 3.
    this.options = isOrder ? PLACES.filter((place) => place !== about.index) : others;
    this.view.txt_title.text = Lang.get(isOrder ? '调整出战顺序' : '请选择操作');
    this.view.list_option.data = this.options.map((option) => NAMES[option]);
  }
  private choose(index: number): void {
    // The index counts rows, not options. At place 2 the second row has index 1 and stands for
    // Last.
    const option = this.options[index];
    const { about } = this;
    const teamId = Cache.crossTeam.teamInfo?.teamId;
    // Closed before anything else, so the menu is gone when a question appears, and also when the
    // choice leads nowhere.
    this.hide();
    // Covers an index without a row as well as a team that has disappeared while the menu was
    // open.
    if (!option || !about || !teamId) return;
    const { entityId, name } = about.teamMember.mimiPlayer;
    const { crossTeam } = GameProxy;
    const shown = HtmlUtil.toHtml(name);
    // A move is sent without a question, unlike the three actions below it, which wait for the
    // player to agree.
    if (option <= Option.Last) this.move(option, about.teamMember, teamId);
    else if (option === Option.Remove) {
      const question = "确定将玩家<font color='#cca800'>{0}</font>请离队伍吗？";
      ask(Lang.get(question, shown), () => crossTeam.kickMember(teamId, entityId));
    } else if (option === Option.Appoint) {
      const question = "确定将队长转让给玩家<font color='#cca800'>{0}</font>吗？";
      ask(Lang.get(question, shown), () => crossTeam.transferCaptain(teamId, entityId));
    } else {
      const question =
        "是否确定弹劾队长{0}？\n弹劾成功后队长将自动转让给战力较高的队员。（注意：队长离线<font color='#cd272b'>24小时</font>以上或2位队员发起弹劾，弹劾才会成功）";
      ask(Lang.get(question, HtmlUtil.color(shown, Color.Green)), () => crossTeam.impeachCaptain(teamId));
    }
  }
  /** Moves a member; if the new place is taken, the two change places. */
  private move(to: number, member: STeamMember, teamId: number): void {
    const other = Cache.crossTeam.getMemberByPos(to);
    // Only changed places are sent. If A moves from 1 to 3 and B stands there, the result is 3 for
    // A and 1 for B; if 3 is free, it holds A alone, and spreading undefined adds nothing.
    const moved = { [to]: member.mimiPlayer.entityId, ...(other && { [member.pos]: other.mimiPlayer.entityId }) };
    GameProxy.crossTeam.adjustSequence(teamId, moved);
  }
}

/** The player's team, and the lists for finding teams and players. */
export class CrossTeamMyView extends BaseTabView<Fields> {
  protected override className: BaseTabView['className'] = {
    [PanelType.CrossTeamListView]: ['CrossTeamListView', CrossTeamListView],
    [PanelType.CrossTeamInviteView]: ['CrossTeamInviteView', CrossTeamInviteView],
    [PanelType.CrossTeamApplyView]: ['CrossTeamApplyView', CrossTeamApplyView],
    [PanelType.CrossTeamPlayersView]: ['CrossTeamPlayersView', CrossTeamPlayersView],
  };
  /** Whether the player had a team when the page was drawn last. */
  private hadTeam?: boolean;

  /**
   * The order matters: position 0 is place 1, and the loops below add one to the index on that
   * basis.
   */
  private get places(): CrossTeamMemPosItem[] {
    const { posItem_1, posItem_2, posItem_3 } = this.view;
    return [posItem_1, posItem_2, posItem_3];
  }
  override initOptUI(): void {
    const { view } = this;
    this.loadBg('view_bg.jpg');
    for (const [i, place] of this.places.entries()) place.index = i + 1;
    // Called without a callback, so the proxy shows its success message; the page itself changes
    // with the team update.
    view.btn_createTeam.onClick(this, () => GameProxy.crossTeam.createTeam());
    view.btn_leaveTeam.onClick(this, this.leave);
    view.btn_editLineup.onClick(this, () =>
      ViewManager.showView(ModuleType.Formation, null, { copyCfg: Cache.crossTeam.copyCfg }),
    );
  }
  /**
   * The first entry is the list that opens by default: players to invite for those with a team,
   * teams to join for those without.
   */
  override getTabTypes(): PanelType[] {
    const { CrossTeamPlayersView, CrossTeamApplyView, CrossTeamListView, CrossTeamInviteView } = PanelType;
    return Cache.crossTeam.isHasTeam
      ? [CrossTeamPlayersView, CrossTeamApplyView, CrossTeamListView]
      : [CrossTeamListView, CrossTeamInviteView];
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.CrossTeamInfoUpdate, this, this.updateTeam);
    this.addAutoLocalEvent(LocalEventName.PlayerZoneChangeDressShowSuccess, this, this.updateMembers);
    // The panel is moved before it is shown, so it does not appear beside the place it was last
    // opened for.
    this.addAutoLocalEvent(LocalEventName.CrossTeamShowOptPanel, this, (options) => {
      const { optPanel: panel } = this.view;
      panel.x = BESIDE[options.index as keyof typeof BESIDE];
      panel.show(options);
    });
  }
  /**
   * On the first drawing hadTeam is still undefined, so updateTeam leaves the tab chosen here
   * alone.
   */
  override updateAll(): void {
    this.setIndex(this.getTabTypes()[0]!);
    this.updateTeam();
  }
  private updateTeam(): void {
    const { isHasTeam } = Cache.crossTeam;
    this.view.c_state.selectedPage = isHasTeam ? 'team' : 'none';
    this.updateMembers();
    // Tabs are rebuilt only when a team was gained or lost. Doing it on every update would throw
    // the player back to the first list whenever a member changes. The old view is hidden first
    // and the new tab chosen last, because the list of tabs differs between the two states.
    if (this.hadTeam !== undefined && this.hadTeam !== isHasTeam) {
      this.hideAll();
      this.updateTabList();
      this.setIndex(this.getTabTypes()[0]!);
    }
    // Stored at the very end, since the comparison above needs the value from the last drawing.
    this.hadTeam = isHasTeam;
  }
  private updateMembers(): void {
    const { crossTeam } = Cache;
    // Every place is assigned, also the free ones, so a member who has left or moved disappears
    // from the old place.
    for (const [i, place] of this.places.entries()) place.teamMember = crossTeam.getMemberByPos(i + 1);
    this.view.txt_teamBonus.text = `${crossTeam.bonusRate}%`;
  }

  private leave(): void {
    // Expects a team to exist: its id is taken from the record held at the time of the click.
    const { isCanQuit, isMineCaptain, members, leftQuitTimes, teamInfo } = Cache.crossTeam;
    // Checked before the question, so nobody confirms a departure that the daily limit rules out.
    if (!isCanQuit) {
      notices.roll(Lang.get('今日离开队伍次数已用完'));
      return;
    }
    // The wording follows three cases: a captain alone, whose team is dissolved, a captain with
    // others, whose post passes on, and an ordinary member.
    const isAlone = isMineCaptain && members.length === 1;
    const question = isAlone
      ? '当前队伍只有一人，离开后队伍将自动解散，是否确定解散队伍？\n'
      : isMineCaptain
        ? '是否确定离开队伍？\n离开后队长将自动转移给高战力队员\n'
        : '是否确定离开队伍？\n';
    const after = '离开队伍后将失去远征收益加成\n（当天剩余离开队伍次数：{0}/{1}次）';
    ask(Lang.get(question) + Lang.get(after, leftQuitTimes, MAX_DAY_QUIT_TIMES), () => {
      // a member may have joined or left meanwhile
      const { isMineCaptain, members } = Cache.crossTeam;
      // Role and number of members are read afresh, while the id is still that of the team the
      // question was about. A captain who was alone when asked but has been joined since therefore
      // leaves the team instead of disbanding it.
      if (isMineCaptain && members.length === 1) GameProxy.crossTeam.disbandTeam(teamInfo!.teamId);
      else GameProxy.crossTeam.quitTeam(teamInfo!.teamId);
    });
  }
}
