import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import type { CopyRow } from '#core/tables/t_copy';
import { whenAnswered } from '#net/calls';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import type { SPlayerUpdateArrange } from '#protocol/player';
import { TPlayerArrange, type TPlayerRole } from '#protocol/playerrows';
import { CopyType } from '#rules/copies/CopyType';

import { CopyConfig } from '../copies/CopyConfig';
import { HeroItemData } from '../heroes/HeroItemData';
import { type HeroPlace, placeOf } from '../heroes/heroPlaces';
import { FormationTeams, type PositionMap } from './FormationTeams';
import { formationManners } from './manners';
import { usualTeams } from './usualTeams';

declare module '#core/cache/Cache' {
  interface Caches {
    formation: FormationCache;
  }
}

const LIVES_COPY = 9;

/** Who stands where, for every kind of battle. */
export class FormationCache extends FormationTeams {
  readonly defArrangeId = 1;
  arranges: TPlayerArrange[] = [];
  /** Lent heroes that were placed, by kind of battle and cell; the server doesn't keep them. */
  readonly battleEmployHeros = new Map<number, Map<number, HeroItemData>>();
  /** Kinds of battle whose line-up was copied from the campaign and is being saved. */
  private readonly derived = new Set<number>();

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
    return this.getFormation(CopyType.MainLine);
  }
  /** Who stands where, lent heroes included. A kind of battle without a line-up uses that of the campaign. */
  getHeroItemDatas(copyType: number): Map<number, HeroItemData> {
    const placed = new Map<number, HeroItemData>();
    const place = (cell: number, data: HeroItemData): void => {
      data.index = cell;
      placed.set(cell, data);
    };
    const own = { entiyId: Cache.role.entityId };
    for (const [cell, role] of this.getFormation(copyType)) place(cell, Object.assign(new HeroItemData(role), own));
    const lent = formationManners.get(copyType)?.lent?.() ?? [];
    for (const [cell, { heroId, roleId }] of this.battleEmployHeros.get(copyType) ?? []) {
      // lent heroes who have left meanwhile are dropped
      const still = lent.find((data) => data.heroId === heroId && data.roleId === roleId);
      if (still) place(cell, still);
    }
    if (placed.size || copyType === CopyType.MainLine) return placed;
    const main = this.getHeroItemDatas(CopyType.MainLine);
    if (main.size && !this.derived.has(copyType)) {
      this.derived.add(copyType);
      const cells = Object.fromEntries([...main].map(([cell, { roleId }]) => [roleId, cell]));
      whenAnswered(
        () => GameProxy.formation.updateFormation(copyType, this.defArrangeId, { 0: cells }),
        () => this.derived.delete(copyType),
      );
    }
    return main;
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
  /** Role id to row. */
  getArranges(copyType: number): Map<number, TPlayerArrange> {
    return new Map(this.arranges.filter((row) => row.copyType === copyType).map((row) => [row.roleId, row]));
  }
  isInArrange(roleId: number, copyType = CopyType.MainLine): boolean {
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
  /** The battles in whose line-ups a hero stands. */
  getCopysInArrange(roleId: number): CopyRow[] {
    const rows = this.arranges.filter((row) => row.roleId === roleId);
    return rows.map(({ copyType }) => CopyConfig.getCfgByCopyType(copyType)).filter((copy) => copy !== undefined);
  }
  /** Asks the player whether a hero may leave where it is; if so, it leaves and `free` runs. */
  checkAndRecallInArrange(roleId: number, free?: () => void, asking?: HeroPlace): void {
    const place = placeOf(roleId, asking);
    const copies = this.getCopysInArrange(roleId);
    const only = this.getRoles(CopyType.MainLine).length === 1 && copies.find(({ type }) => type === CopyType.MainLine);
    // nobody leaves one place while another one holds him
    if (place && !place.recall) notices.roll(Lang.get(place.why));
    else if (only) notices.roll(Lang.get('该英雄为{0}唯一出战英雄，不能操作', only.name));
    else if (place) place.recall!(roleId, free);
    else if (copies.length)
      notices.ask(
        Lang.get('该英雄在{0}出战中，是否强制下阵并选中？', copies.map(({ name }) => name).join('、')),
        Lang.get('强制下阵'),
        () => this.recall(roleId, copies, free),
        Lang.get('再考虑下'),
      );
  }
  private recall(roleId: number, [copy, ...others]: CopyRow[], free?: () => void): void {
    if (copy) this.recallRoleFromArrange(copy.type, roleId, () => this.recall(roleId, others, free));
    else free?.();
  }
  /** Takes a hero out of the line-up for a kind of battle. */
  recallRoleFromArrange(copyType: number, roleId: number, done?: () => void): void {
    const teams: PositionMap = {};
    for (const team of this.isTeamCopyType(copyType) ? this.teamList : [1])
      Object.assign(teams, this.getFormationTeamObj(copyType, team));
    const held = Object.values(teams).filter((cells) => roleId in cells);
    // a team that loses its last hero is sent, too
    for (const cells of held) delete cells[roleId];
    if (held.length) GameProxy.formation.updateFormation(copyType, this.defArrangeId, teams, done);
    else done?.();
  }
  override teamsOf(copyType: number): ReadonlyMap<number, TPlayerRole>[] {
    const rows = this.rowsOf(copyType);
    if (!rows.length) return usualTeams(this.getMainRoles(), Cache.player.roles);
    return this.teamList.map(
      (number) => new Map(rows.flatMap(({ row, role }) => (row.team === number - 1 ? [[row.pos, role]] : []))),
    );
  }
  isShowHeroBar(copyType: number): boolean {
    return copyType === LIVES_COPY;
  }
}
