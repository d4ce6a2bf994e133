/*
 * Draws the rows of the team and player lists and sends what their buttons ask for. setData
 * receives the data and an option that picks the page of buttons, so one class of row serves
 * several lists. Handlers are attached once in initOptUI and read getData at the press, because a
 * row can be given other data later. Requests go through GameProxy, while applications, captaincy
 * and the own team are read from Cache.crossTeam.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { dressShowTable } from '#core/tables/t_dress_show';
import { Color } from '#core/values/Color';
import { MathUitl } from '#core/values/MathUitl';
import { GameProxy } from '#net/GameProxy';
import type { SMiniPlayer } from '#protocol/cards';
import type { STeamInfo, STeamMember } from '#protocol/team';
import { DressType } from '#rules/player/DressType';
import type {
  CrossTeamMemberItem as MemberFields,
  CrossTeamPlayerItem as PlayerFields,
  CrossTeamTeamItem as TeamFields,
} from '#ui/fields/CrossTeam';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { opensCard } from '#widgets/cells/opensCard';
import { JoinTag } from '../CrossTeamProxy';

/** Which buttons the rows of a list have, in the order of the pages of a row. */
export enum CrossTeamOptType {
  /**
   * Starts at 0 and ends with Approve at 3. The rows use the number as selectedIndex of c_opt, so
   * a new entry needs a page at the same position.
   */
  None,
  Apply,
  Invite,
  /** Buttons to agree and to refuse. */
  Approve,
}

/** The hero as which a player is shown: their companion; 0 without one. */
export const getDressShowHeroId = ({ dressShows }: SMiniPlayer): number =>
  dressShowTable.get(dressShows[DressType.Companion] ?? 0)?.heroId ?? 0;
/**
 * Accepts undefined, so a caller may pass a place that nobody holds; nothing is raised then.
 */
export const showPlayer = (player: SMiniPlayer | undefined): void => {
  if (player) Dispatcher.raise(LocalEventName.CommonViewPlayerOtherInfo, player.entityId);
};

/** A member of a listed team; the captain comes first. */
export class CrossTeamMemberItem extends ListRenderer<STeamMember | undefined, MemberFields> {
  override initOptUI(): void {
    // An empty place has no member, and then there is no id to open a card for.
    opensCard(this.view.avatar, () => this.getData()?.mimiPlayer.entityId);
  }
  override setData(member: STeamMember | undefined, index = 0): void {
    super.setData(member);
    const { view } = this;
    view.c_player.selectedPage = member ? 'member' : 'empty';
    // The fields keep the name and avatar of whoever was drawn before, so the page has to be
    // switched to empty ahead of this return.
    if (!member) return;
    const { mimiPlayer } = member;
    // Goes by position alone and relies on CrossTeamTeamItem putting the captain at index 0.
    view.c_captain.selectedPage = index === 0 ? 'captain' : 'member';
    view.avatar.miniPlayer = mimiPlayer;
    view.txt_name.text = mimiPlayer.name;
    view.txt_combat.text = MathUitl.formatNum(mimiPlayer.combat);
  }
}

/** A team to which the player can apply, or that has invited them. */
export class CrossTeamTeamItem extends ListRenderer<STeamInfo, TeamFields> {
  override initOptUI(): void {
    const { view } = this;
    const { crossTeam } = GameProxy;
    view.btn_apply.onClick(this, () => {
      const team = this.getData()!;
      // The row may hold another team when the answer comes. The comparison keeps the mark for a
      // sent application off that team.
      crossTeam.applyJoin(team.teamId, () => this.getData() === team && this.showState('已申请'));
    });
    // For an invitation the ids are those of the inviting team and of the player. For an
    // application, in CrossTeamPlayerItem, they are the own team and the applicant.
    view.btn_agreeInvitation.onClick(this, () =>
      crossTeam.agreeJoin(JoinTag.Invitation, this.getData()!.teamId, Cache.role.entityId!),
    );
    view.btn_refuseInvitation.onClick(this, () =>
      crossTeam.refuseJoin(JoinTag.Invitation, this.getData()!.teamId, Cache.role.entityId!),
    );
  }
  override setData(team: STeamInfo, _index?: number, _length?: number, option = CrossTeamOptType.None): void {
    super.setData(team);
    const { crossTeam } = Cache;
    this.view.c_opt.selectedIndex = option;
    const captain = team.members.find(({ mimiPlayer }) => crossTeam.isCaptain(mimiPlayer.entityId, team));
    // Always two places. Members [A, C] with C as captain give [C, A]; a captain alone gives [C,
    // undefined], which draws an empty second place. When no captain is found the first place is
    // empty and the last member takes the second.
    this.view.list_members.data = [captain, team.members.findLast((member) => member !== captain)];
    if (option !== CrossTeamOptType.Apply) return;
    const isRefused = crossTeam.isRefuseMyApplied(team.teamId);
    // A pending application wins over a refusal when the cache reports both for the same team.
    this.showState(crossTeam.isApplied(team.teamId) ? '已申请' : isRefused ? '已拒绝' : '');
  }
  /**
   * The button and the text take turns: an empty text leaves the button to apply, any other text
   * replaces it.
   */
  private showState(text: string): void {
    const { btn_apply, txt_state } = this.view;
    btn_apply.visible = !text;
    txt_state.visible = !!text;
    txt_state.text = Lang.get(text);
  }
}

/** A player to invite, or one who has applied. */
export class CrossTeamPlayerItem extends ListRenderer<SMiniPlayer, PlayerFields> {
  override initOptUI(): void {
    const { view } = this;
    const { crossTeam } = GameProxy;
    // A function, so that the team is looked up at the press; the player may have joined or left
    // one since the row was set up. Gives 0 without a team.
    const own = (): number => Cache.crossTeam.teamInfo?.teamId ?? 0;
    opensCard(view.avatar, () => this.getData()?.entityId);
    view.btn_agreeApplication.onClick(this, () =>
      crossTeam.agreeJoin(JoinTag.Application, own(), this.getData()!.entityId),
    );
    view.btn_refuseApplication.onClick(this, () =>
      crossTeam.refuseJoin(JoinTag.Application, own(), this.getData()!.entityId),
    );
    view.timerBtn.isYellow = true;
    view.timerBtn.onClick(this, () => {
      // CrossTeamPlayersView listens for this event and loads its list again, and the redrawn row
      // then starts its countdown from the cache.
      const refresh = (): void => void Dispatcher.event(LocalEventName.CrossTeamRefreshPlayerList);
      if (!Cache.crossTeam.isMineCaptain) notices.roll(Lang.get('只有队长才可邀请'));
      else crossTeam.inviteJoin(own(), this.getData()!.entityId, refresh);
    });
  }
  override setData(player: SMiniPlayer, _index?: number, _length?: number, option = CrossTeamOptType.None): void {
    super.setData(player);
    const { view } = this;
    view.c_opt.selectedIndex = option;
    view.avatar.miniPlayer = player;
    view.txt_name.text = player.name;
    view.txt_level.text = String(player.level);
    view.txt_combat.text = `${Lang.get('战力：')}${player.combat}`;
    view.txt_online.text = Lang.get(player.online ? '在线' : '离线');
    view.txt_online.color = player.online ? Color.Color_12 : Color.Gray;
    // The countdown is taken from the cache at each drawing, so a row given to another player
    // doesn't keep the old time. A wait that is already over may come out negative, and -3 becomes
    // 0.
    if (option === CrossTeamOptType.Invite)
      view.timerBtn.start(Math.max(0, Cache.crossTeam.getInviteLeftTime(player.entityId)));
  }
}
