import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { constTable } from '#core/tables/t_const';
import type { TPlayerArrange, TPlayerRole } from '#protocol/playerrows';
import { CopyType } from '../copies/CopyType';
import { HeroItemData } from '../heroes/HeroItemData';
import type { SkillInfo } from '../heroes/SkillConfig';
import { robots, warship } from './companions';
import { teamCopyTypes } from './usualTeams';

/** In this stage of the grade match a second team fights. */
const KING_STAGE = 2;

/** Team index to role id to cell: how formations travel to the server. */
export type PositionMap = Record<number, Record<number, number>>;

/** Teams that are being put together: heroes by place (0 for a free one), and the ship and robots of each. */
export abstract class FormationTeams extends CacheBase {
  readonly teamList = [1, 2, 3];
  readonly teamMaxNum = 5;
  readonly teamCopyTypes = teamCopyTypes;
  abstract arranges: TPlayerArrange[];
  /** The teams of a kind of battle, as maps from cell to hero. Without saved ones, those that the server would use. */
  abstract teamsOf(copyType: number): ReadonlyMap<number, TPlayerRole>[];
  selectRoleObj = new Map<number, number[]>();
  selectZhanJianObj = new Map<number, number>();
  selectRobotObj = new Map<number, number>();
  /** For teams that have changed places, the server's number of each: ships and robots are chosen there at once. */
  private readonly savedAs = new Map<number, number>();

  isTeamCopyType(copyType: number): boolean {
    return this.teamCopyTypes.includes(copyType);
  }
  /** The ship that the second team of a grade match needs. */
  get secondTeamShip(): number {
    return constTable.get('GradeMatch4')?.value ?? 6;
  }
  /** Numbers of the teams that fight. */
  teamsInPlay(copyType: number): number[] {
    if (copyType !== CopyType.GradeMatch) return this.teamList;
    const isOpen = Cache.transcendencyGame?.matchType === KING_STAGE && warship.isOwned(this.secondTeamShip);
    return isOpen ? [1, 2] : [1];
  }

  resetFormationTeamData(): void {
    this.selectRoleObj.clear();
    this.selectZhanJianObj.clear();
    this.selectRobotObj.clear();
    this.savedAs.clear();
  }
  /** The number by which the server knows a team until the line-up is saved, from 0 on. */
  indexOf(team: number): number {
    return (this.savedAs.get(team) ?? team) - 1;
  }
  /** The teams are saved as they stand now. */
  settleTeams(): void {
    this.savedAs.clear();
  }
  /** Starts with the teams that would fight now. */
  updateFormationTeam(copyType: number): void {
    this.resetFormationTeamData();
    const teams = this.teamsOf(copyType);
    // nobody sees those that have no tab: heroes placed there by themselves would be missing
    const seen = this.getFightTeamNum(copyType) ? this.teamList : this.teamsInPlay(copyType);
    for (const team of this.teamList) {
      const cells = Array<number>(this.teamMaxNum).fill(0);
      if (seen.includes(team)) for (const [cell, { roleId }] of teams[team - 1] ?? []) cells[cell - 1] = roleId;
      this.selectRoleObj.set(team, cells);
    }
    this.resetZhanJianFormationTeam(copyType);
    this.resetRobotFormationTeam(copyType);
  }
  resetZhanJianFormationTeam(copyType: number): void {
    this.selectZhanJianObj.clear();
    for (const team of this.teamList) {
      const id = warship.chosen(copyType, this.indexOf(team));
      if (id) this.selectZhanJianObj.set(team, id);
    }
  }
  getTeamZhanJianId(team: number): number {
    return this.selectZhanJianObj.get(team) ?? 0;
  }
  /** The first team that has this ship, or none if it is 0; teams count from 1 on. 0 while no team has a ship. */
  getTeamNumByZhanJian(copyType: number, ship: number): number {
    if (!this.isTeamCopyType(copyType)) return 0;
    const ships = this.teamList.map((team) => warship.chosen(copyType, this.indexOf(team)));
    return ships.some(Boolean) ? ships.indexOf(ship) + 1 : 0;
  }
  resetRobotFormationTeam(copyType: number): void {
    for (const team of this.teamList) this.selectRobotObj.set(team, robots.chosen(copyType, this.indexOf(team)));
  }
  getTeamRobotPlanId(team: number): number {
    return this.selectRobotObj.get(team) ?? 0;
  }
  getTeamRobotSkillInfos(team: number): (SkillInfo | undefined)[] {
    return robots.places(this.getTeamRobotPlanId(team));
  }

  // ---- what the server knows

  getFormationTeam(copyType: number, index = 0): TPlayerArrange[] | undefined {
    return this.arranges.length ? this.arranges.filter((r) => r.copyType === copyType && r.team === index) : undefined;
  }
  /** A saved team as it is sent to the server, or nothing if there is none. */
  getFormationTeamObj(copyType: number, team: number): PositionMap | undefined {
    const rows = this.getFormationTeam(copyType, team - 1);
    if (!rows?.length) return undefined;
    const owned = rows.filter(({ roleId }) => Cache.player.getRole(roleId));
    return { [team - 1]: Object.fromEntries(owned.map(({ roleId, pos }) => [roleId, pos])) };
  }
  getTeamHeroItemDatas(copyType: number, team: number): Map<number, HeroItemData> {
    const rows = this.getFormationTeam(copyType, team - 1) ?? [];
    return new Map(
      rows.flatMap(({ pos, roleId }) => {
        const role = Cache.player.getRole(roleId);
        return role ? [[pos, new HeroItemData(role)] as const] : [];
      }),
    );
  }
  getFightTeamNum(copyType: number): number {
    return this.teamList.filter((team) => this.getFormationTeam(copyType, team - 1)?.length).length;
  }

  // ---- what is put together; team 0 stands for all

  private cellsOf(team: number): number[][] {
    return team ? [this.selectRoleObj.get(team) ?? []] : [...this.selectRoleObj.values()];
  }
  getFormationByTeamNum(team = 0): Set<number> {
    return new Set(this.cellsOf(team).flat().filter(Boolean));
  }
  getFormationRolesByTeamNum(team: number): (TPlayerRole | null)[] {
    return (this.selectRoleObj.get(team) ?? []).map((id) => Cache.player.getRole(id) ?? null);
  }
  getFormationCombatByTeamNum(team = 0): number {
    return [...this.getFormationByTeamNum(team)].reduce((sum, id) => sum + (Cache.player.getRole(id)?.combat ?? 0), 0);
  }
  getTeamNumByRoleId(roleId: number): number {
    for (const [team, cells] of this.selectRoleObj) if (cells.includes(roleId)) return team;
    return -1;
  }
  /** The first free place of a team, from 0 on. Heroes who have left for good take none. */
  private freePlace(team: number): number {
    return (this.selectRoleObj.get(team) ?? []).findIndex((roleId) => !Cache.player.getRole(roleId));
  }
  /** The team that the next hero joins. */
  teamToJoin(team = 0): number | undefined {
    return (team ? [team] : this.teamList).find((each) => this.freePlace(each) >= 0);
  }
  isAllFullFormation(team = 0, copyType = 0): boolean {
    const teams = team ? [team] : this.teamsInPlay(copyType);
    return this.selectRoleObj.size > 0 && !teams.some((each) => this.freePlace(each) >= 0);
  }
  /** Puts a hero on the first free place; without one nothing happens. */
  addRoleByTeamNum(team: number, { roleId }: TPlayerRole): void {
    const number = this.teamToJoin(team);
    if (number) this.selectRoleObj.get(number)![this.freePlace(number)] = roleId;
  }
  delRoleByTeamNum(team: number, { roleId }: TPlayerRole): void {
    const cells = this.selectRoleObj.get(team || this.getTeamNumByRoleId(roleId));
    const place = cells?.indexOf(roleId) ?? -1;
    if (place >= 0) cells![place] = 0;
  }
  /** Swaps two teams with their ships and robots. */
  exchangeTeamFormation(a: number, b: number): void {
    const known = this.indexOf(a) + 1;
    this.savedAs.set(a, this.indexOf(b) + 1).set(b, known);
    for (const parts of [this.selectRoleObj, this.selectZhanJianObj, this.selectRobotObj] as Map<number, unknown>[]) {
      const [first, second] = [parts.get(a), parts.get(b)];
      if (second === undefined) parts.delete(a);
      else parts.set(a, second);
      if (first === undefined) parts.delete(b);
      else parts.set(b, first);
    }
  }
}
