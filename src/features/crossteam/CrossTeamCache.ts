import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { ConstConfig } from '#core/config/ConstConfig';
import { ModuleType } from '#core/screens/ModuleType';
import type { CopyRow } from '#core/tables/t_copy';
import { ClockManager } from '#core/time/ClockManager';
import { Seconds } from '#core/time/units';
import { EntityUtils } from '#core/values/EntityUtils';
import type { Identity } from '#net/Identity';
import type { SPlayerStarConqDat } from '#protocol/starconquer';
import type { SPlayerTeamOtherInfo, SPlayerTeamRequest, STeamInfo, STeamInviteList, STeamMember } from '#protocol/team';
import { CopyConfig, USUAL_MAP } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { CrossTeamConfig, INVITE_CD_SEC, MAX_DAY_QUIT_TIMES, TEAM_SIZE } from '#rules/copies/CrossTeamConfig';
import { Application } from '#rules/copies/teamNews';
import { MissionUtil } from '#rules/missions/MissionUtil';
import { EPrivilege, VipConfig } from '#rules/recharge/VipConfig';
import { ModuleUtil } from '#ui/views/ModuleUtil';

/** A floor's state for the player, in the order of the pages of its row. */
export enum FloorStatus {
  Next,
  Cleared,
  Idle,
  Locked,
}

/** What a member's menu is about. */
export enum MemberMenu {
  Order = 1,
  Others,
}
export interface MemberOptions {
  teamMember: STeamMember;
  /** The member's place. */
  index: number;
  type: MemberMenu;
}

/** Idle time below which there is no income yet, in seconds. */
const LEAST = 60;

/** The player's team, and how far the player has come in the tower. */
export class CrossTeamCache extends CacheBase {
  /** Undefined while the player has no team. */
  teamInfo?: STeamInfo;
  /** The player's own counts in the team today. */
  teamOtherInfo?: SPlayerTeamOtherInfo;
  requestList: SPlayerTeamRequest[] = [];
  /** The players whom the team has invited, and when. */
  inviteList: STeamInviteList[] = [];
  starConquerData?: SPlayerStarConqDat;

  get copyCfg(): CopyRow {
    return CopyConfig.getCfgByCopyType(CopyType.TeamExpedition)!;
  }
  get mapId(): number {
    return this.copyCfg.mapId || USUAL_MAP;
  }

  // ---- the team

  get isHasTeam(): boolean {
    return !!this.teamInfo && this.teamInfo.teamId > 0;
  }
  get members(): readonly STeamMember[] {
    return this.isHasTeam ? this.teamInfo!.members : [];
  }
  isCaptain(entityId: Identity | undefined, team = this.teamInfo): boolean {
    return EntityUtils.isSameEntity(team?.captain, entityId);
  }
  get isMineCaptain(): boolean {
    return this.isHasTeam && this.isCaptain(Cache.role.entityId);
  }
  get isTeamFull(): boolean {
    return this.members.length === TEAM_SIZE;
  }
  getMemberByPos(pos: number): STeamMember | undefined {
    return this.members.find((member) => member.pos === pos);
  }
  /** By how many percent the other members raise everybody's income. */
  get bonusRate(): number {
    return (Math.max(0, this.members.length - 1) * ConstConfig.getValue('CopyStarConquer')) / 100;
  }
  get leftQuitTimes(): number {
    return MAX_DAY_QUIT_TIMES - (this.teamOtherInfo?.todayQuit ?? 0);
  }
  get isCanQuit(): boolean {
    return this.leftQuitTimes > 0;
  }
  private hasRequest(teamId: number, tag: number): boolean {
    return this.requestList.some((request) => request.teamId === teamId && request.tag === tag);
  }
  isApplied(teamId: number): boolean {
    return this.hasRequest(teamId, Application.Waits);
  }
  isRefuseMyApplied(teamId: number): boolean {
    return this.hasRequest(teamId, Application.Refused);
  }
  /** Seconds until a player can be invited again; far below 0 if they weren't invited yet. */
  getInviteLeftTime({ sign }: Identity): number {
    const invited = this.inviteList.find(({ player }) => player.sign === sign)?.inviteDt ?? 0;
    return INVITE_CD_SEC - Math.floor((ClockManager.inst.nowMillisecond - invited) / 1000);
  }

  // ---- the tower

  get diff(): number {
    return this.starConquerData?.diff ?? 1;
  }
  get maxFloor(): number {
    return this.starConquerData?.layer ?? 0;
  }
  get freeEnterNum(): number {
    return this.copyCfg.freeEntries;
  }
  get leftEnterNum(): number {
    return Cache.copy.getLeftEntries(this.copyCfg);
  }
  get isHasLefttime(): boolean {
    return this.leftEnterNum > 0;
  }
  getFloorStatus(floor: number): FloorStatus {
    const { maxFloor } = this;
    if (floor > maxFloor + 1) return FloorStatus.Locked;
    if (floor === maxFloor + 1) return FloorStatus.Next;
    return floor < maxFloor ? FloorStatus.Cleared : FloorStatus.Idle;
  }
  /** Seconds for which income has been collecting. */
  get handupTime(): number {
    if (!this.starConquerData) return 0;
    const passed = Math.floor((ClockManager.inst.nowMillisecond - this.starConquerData.hangupDt) / 1000);
    return Math.min(Math.max(0, passed), this.maxHandupTime);
  }
  get maxHandupTime(): number {
    return VipConfig.getTimesByTypeLv(EPrivilege.IdleHours, Cache.role.vipLevel) * Seconds.hour;
  }
  get isCanGetHandupReward(): boolean {
    return this.handupTime >= LEAST;
  }

  // ---- tasks of the team

  /** The member who has handed in a task today. */
  hasCommited(missionId: number): string | undefined {
    return this.teamInfo?.cmtMissions[missionId];
  }
  isCanCommited(missionId: number): number {
    const isFree = this.teamOtherInfo?.cmtMissions.length === 0;
    return Number(!this.hasCommited(missionId) && isFree && MissionUtil.hasCompleted(missionId));
  }
  get isGetGiftReward(): number {
    const missions = CrossTeamConfig.getMissions();
    const isOpen = this.isHasTeam && this.teamOtherInfo?.mGiftGet === 0;
    return Number(isOpen && missions.length > 0 && missions.every(({ id }) => this.hasCommited(id)));
  }
  get isRedTask(): number {
    const canCommit = (): boolean => CrossTeamConfig.getMissions().some(({ id }) => this.isCanCommited(id));
    return this.isGetGiftReward || Number(this.isHasTeam && canCommit());
  }
  readonly isRed = (): number => (ModuleUtil.isModuleOpen(ModuleType.CrossTeam, null, false) ? this.isRedTask : 0);
}
