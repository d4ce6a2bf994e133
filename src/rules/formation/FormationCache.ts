import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import type { SPlayerUpdateArrange } from '#protocol/player';
import { TPlayerArrange, type TPlayerRole } from '#protocol/playerrows';

import { CopyConfig } from '../copies/CopyConfig';
import { usualTeams } from './usualTeams';

declare module '#core/cache/Cache' {
  interface Caches {
    formation: FormationCache;
  }
}

export const MAIN_LINE = 2;
/** Copies that are fought by several teams. */
const TEAM_COPIES = [23, 24, 25];
const LIVES_COPY = 9;

/** Team index to role id to cell: how formations travel to the server. */
export type PositionMap = Record<number, Record<number, number>>;

/** Who stands where, for every kind of battle. */
export class FormationCache extends CacheBase {
  readonly defArrangeId = 1;
  readonly teamList = [1, 2, 3];
  readonly teamMaxNum = 5;
  arranges: TPlayerArrange[] = [];

  updateArrange({ copyType, arrangeList }: SPlayerUpdateArrange): void {
    this.arranges = [...this.arranges.filter((row) => row.copyType !== copyType), ...(arrangeList as TPlayerArrange[])];
  }
  /** For a formation that only this client needs to know. */
  updateToArrange(copyType: number, arrangeId: number, cells: ReadonlyMap<number, number>): void {
    const rows = [...cells].map(([roleId, pos]) => record(TPlayerArrange, { copyType, arrangeId, roleId, pos }));
    this.arranges = [...this.arranges.filter((row) => row.copyType !== copyType), ...rows];
  }

  private rowsOf(copyType: number): { row: TPlayerArrange; role: TPlayerRole }[] {
    return this.arranges.flatMap((row) => {
      const role = row.copyType === copyType && Cache.player.getRole(row.roleId);
      return role ? [{ row, role }] : [];
    });
  }
  /** Cell to hero. */
  getFormation(copyType: number): Map<number, TPlayerRole> {
    return new Map(this.rowsOf(copyType).map(({ row, role }) => [row.pos, role]));
  }
  getMainRoles(): Map<number, TPlayerRole> {
    return this.getFormation(MAIN_LINE);
  }
  getRoles(copyType: number): TPlayerRole[] {
    return this.rowsOf(copyType)
      .map(({ role }) => role)
      .sort((a, b) => b.star - a.star || b.level - a.level);
  }
  getFormationFight(copyType: number): number {
    return this.getRoles(copyType).reduce((sum, role) => sum + role.combat, 0);
  }
  getArrangeId(copyType: number): number {
    return this.arranges.find((row) => row.copyType === copyType)?.arrangeId ?? this.defArrangeId;
  }
  isInArrange(roleId: number, copyType = MAIN_LINE): boolean {
    return this.arranges.some((row) => row.roleId === roleId && row.copyType === copyType);
  }
  isInAllArrange(roleId: number): boolean {
    return this.arranges.some((row) => row.roleId === roleId);
  }
  getArrangeByRoleId(roleId: number): TPlayerArrange | undefined {
    return this.arranges.find((row) => row.roleId === roleId);
  }
  getAllFormation(roleId: number): number {
    return this.getArrangeByRoleId(roleId)?.copyType ?? -1;
  }
  /** Asks whether a hero may leave its formations; then it does, and `free` runs. */
  checkAndRecallInArrange(roleId: number, free?: () => void): void {
    const types = [...new Set(this.arranges.filter((row) => row.roleId === roleId).map(({ copyType }) => copyType))];
    const names = types.map((type) => CopyConfig.getCfgByCopyType(type)?.name ?? '').join('、');
    if (!types.length) free?.();
    else if (types.includes(MAIN_LINE) && this.getMainRoles().size === 1)
      notices.roll(Lang.get('该英雄为{0}唯一出战英雄，不能操作', CopyConfig.getCfgByCopyType(MAIN_LINE)?.name));
    else
      notices.ask(Lang.get('该英雄在{0}出战中，是否强制下阵并选中？', names), Lang.get('强制下阵'), () =>
        this.recall(roleId, types, free),
      );
  }
  private recall(roleId: number, [type, ...others]: number[], free?: () => void): void {
    if (type === undefined) {
      free?.();
      return;
    }
    const teams: PositionMap = {};
    for (const row of this.arranges)
      if (row.copyType === type && row.roleId !== roleId) (teams[row.team] ??= {})[row.roleId] = row.pos;
    const done = (): void => this.recall(roleId, others, free);
    GameProxy.formation.updateFormation(type, this.getArrangeId(type), teams, done);
  }
  /** Teams of a copy that several fight, cell to hero; without any saved, those in which the player would go. */
  teamsOf(copyType: number): ReadonlyMap<number, TPlayerRole>[] {
    const rows = this.rowsOf(copyType);
    if (!rows.length) return usualTeams(this.getMainRoles(), Cache.player.roles);
    return this.teamList.map(
      (number) => new Map(rows.flatMap(({ row, role }) => (row.team === number - 1 ? [[row.pos, role]] : []))),
    );
  }
  isShowHeroBar(copyType: number): boolean {
    return copyType === LIVES_COPY;
  }
  isTeamCopyType(copyType: number): boolean {
    return TEAM_COPIES.includes(copyType);
  }
}
