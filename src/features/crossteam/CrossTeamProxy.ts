/*
 * Sends the requests about teams and the tower over two RPC classes and deals with their answers.
 * An answer that changes the team passes through setTeam, which hands it to the cache together
 * with the event for team changes, and mostly ends in a short message. Queries give their result
 * to the caller's callback instead, and a few requests have no handler at all. Callers therefore
 * read the team from the cache and use callbacks only for lists or for their own next step.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import type { Identity } from '#net/Identity';
import { NetEventName } from '#net/NetEventName';
import type { SMiniPlayer } from '#protocol/cards';
import { RPC_StarConquer_Proxy, type SStarConqLayerInfo, type SStarConquerRank } from '#protocol/starconquer';
import { RPC_Team_Proxy, type STeamInfo } from '#protocol/team';

/** What an answer is about: a player's application, or a team's invitation. */
export enum JoinTag {
  /**
   * The numbers go to the server with agreeJoin and refuseJoin, so they are part of the protocol;
   * Invitation follows as 2.
   */
  Application = 1,
  Invitation,
}
type Teams = (teams: STeamInfo[]) => void;
type Players = (players: SMiniPlayer[]) => void;

/** Requests about teams and their tower. Those that change the team are answered with its new state. */
export class CrossTeamProxy {
  /**
   * Without an argument this records that the player has no team, as after disbanding or leaving.
   */
  private setTeam(team?: STeamInfo): void {
    Cache.crossTeam.hear('teamInfo', team, NetEventName.CrossTeamInfoUpdate);
  }
  /** Takes over the team's new state, then shows a message. */
  private changed(tip?: string): (team?: STeamInfo) => void {
    // Returns the handler instead of running it, so it can be passed straight to a request.
    // Without a tip it stays silent.
    return (team) => {
      this.setTeam(team);
      if (tip) notices.roll(Lang.get(tip));
    };
  }

  /**
   * A given callback takes the place of the success message. In both cases the team is stored
   * first, so the callback can rely on it.
   */
  createTeam(done?: () => void): void {
    const created = (team: STeamInfo): void => {
      this.setTeam(team);
      if (done) done();
      else notices.roll(Lang.get('创建队伍成功'));
    };
    RPC_Team_Proxy.async_createTeam(this, created, null);
  }
  disbandTeam(teamId: number): void {
    // The extra arrow drops whatever the answer brings and calls the handler with nothing, which
    // clears the team. Passed directly, the handler would take an argument of the answer for the
    // new team.
    RPC_Team_Proxy.async_disbandTeam(this, () => this.changed('解散队伍成功')(), null, teamId);
  }
  quitTeam(teamId: number): void {
    RPC_Team_Proxy.async_quitTeam(this, () => this.changed('离开队伍成功')(), null, teamId);
  }
  kickMember(teamId: number, who: Identity): void {
    // Here the handler is passed directly, because the answer is the team without the member and
    // must replace the cached one.
    RPC_Team_Proxy.async_kickTeamate(this, this.changed('踢出成员成功'), null, teamId, who);
  }
  transferCaptain(teamId: number, who: Identity): void {
    RPC_Team_Proxy.async_transferCaptain(this, this.changed('转让队长成功'), null, teamId, who);
  }
  /** The changed members by their new places. */
  adjustSequence(teamId: number, sequence: Record<number, Identity>): void {
    // No tip is given, so a change of places is reported by the team update alone.
    RPC_Team_Proxy.async_adjustSequence(this, this.changed(), null, teamId, sequence);
  }
  impeachCaptain(teamId: number): void {
    // The message only says that the impeachment was sent; the cached team stays as it is, since
    // the captain has not changed by this.
    RPC_Team_Proxy.async_impeachCaptain(this, () => notices.roll(Lang.get('发送弹劾成功')), null, teamId);
  }

  /**
   * The new team is stored before the approval event, so its listeners already find it. The tag
   * only picks the wording of the message here and is otherwise passed on.
   */
  agreeJoin(tag: JoinTag, teamId: number, who: Identity): void {
    const done = (team: STeamInfo): void => {
      this.setTeam(team);
      Dispatcher.event(NetEventName.CrossTeamApproveSuccess);
      notices.roll(Lang.get(tag === JoinTag.Application ? '已同意申请' : '已同意邀请'));
    };
    RPC_Team_Proxy.async_agreeJoin(this, done, null, tag, teamId, who);
  }
  refuseJoin(tag: JoinTag, teamId: number, who: Identity, refused?: () => void): void {
    // Unlike agreeing, refusing leaves the cached team alone. The caller's callback runs before
    // the event, so its own changes are in place when listeners react.
    const done = (): void => {
      refused?.();
      Dispatcher.event(NetEventName.CrossTeamApproveSuccess);
      notices.roll(Lang.get(tag === JoinTag.Application ? '已拒绝申请' : '已拒绝邀请'));
    };
    RPC_Team_Proxy.async_refuseJoin(this, done, null, tag, teamId, who);
  }
  applyJoin(teamId: number, applied: () => void): void {
    // The caller is told only once the server has answered, so a row is not marked as applied for
    // a request that is still on its way.
    const done = (): void => {
      applied();
      notices.roll(Lang.get('发送申请成功'));
    };
    RPC_Team_Proxy.async_applyJoin(this, done, null, teamId);
  }
  inviteJoin(teamId: number, who: Identity, invited: () => void): void {
    const done = (): void => {
      invited();
      notices.roll(Lang.get('发送邀请成功'));
    };
    RPC_Team_Proxy.async_inviteTeamate(this, done, null, teamId, who);
  }

  getTeamList(hasFriend: boolean, sameGuild: boolean, told: Teams): void {
    RPC_Team_Proxy.async_getTeamList(this, told, null, hasFriend, sameGuild);
  }
  getInviteTeamList(hasFriend: boolean, sameGuild: boolean, told: Teams): void {
    RPC_Team_Proxy.async_getTeamInviteList(this, told, null, hasFriend, sameGuild);
  }
  getPlayerList(hasFriend: boolean, sameGuild: boolean, told: Players): void {
    // The answer has two parts: the players go to the caller, the list of those invited goes to
    // the cache. The cache is filled first, so that whatever the caller draws can already consult
    // it.
    const done = (players: SMiniPlayer[], invited: typeof Cache.crossTeam.inviteList): void => {
      Cache.crossTeam.inviteList = invited;
      told(players);
    };
    RPC_Team_Proxy.async_getPlayerList(this, done, null, hasFriend, sameGuild);
  }
  getApplyPlayerList(told: Players): void {
    RPC_Team_Proxy.async_getPlayerApplyList(this, told, null);
  }

  commitMission(missionId: number): void {
    // No handler is passed, so the caller cannot learn from this call when it has gone through.
    // The same holds for the mission gift, the challenge and the sweep.
    RPC_Team_Proxy.async_commitMission(this, null, null, missionId);
  }
  getMissionGift(): void {
    RPC_Team_Proxy.async_getMissionGift(this, null, null);
  }

  challenge(): void {
    RPC_StarConquer_Proxy.async_challengeCopy(this, null, null);
  }
  sweep(floor: number): void {
    RPC_StarConquer_Proxy.async_sweepCopy(this, null, null, floor);
  }
  getLayerInfo(floor: number, told: (info: SStarConqLayerInfo) => void): void {
    RPC_StarConquer_Proxy.async_getLayerInfo(this, told, null, floor);
  }
  buyEnterNum(bought?: () => void): void {
    // The arrow makes the callback optional and keeps the answer's arguments from it.
    RPC_StarConquer_Proxy.async_buyEnterNum(this, () => bought?.(), null);
  }
  getHangUpReward(told: (gains: Record<number, number>) => void): void {
    RPC_StarConquer_Proxy.async_getHangUpReward(this, told, null);
  }
  getToplist(told: (ranking: SStarConquerRank[]) => void): void {
    RPC_StarConquer_Proxy.async_getToplist(this, told, null);
  }
}
