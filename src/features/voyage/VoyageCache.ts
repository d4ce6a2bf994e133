import { CacheBase } from '#core/cache/CacheBase';
import { ModuleType } from '#core/screens/ModuleType';
import { xingHangMissionTable } from '#core/tables/t_xing_hang_mission';
import { ClockManager } from '#core/time/ClockManager';
import type { SXingHangInfo, SXingHangMission } from '#protocol/voyage';
import { MAX_ENERGY } from '#rules/copies/voyages';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { VoyageTaskInfo } from './VoyageTaskInfo';

/** The voyages under way, and those on offer. */
export class VoyageCache extends CacheBase {
  xingHangInfo?: SXingHangInfo;
  /** The capacity of the tank; mechanical corps increase it. */
  maxEnergy = MAX_ENERGY;
  /** The number of the row that was pressed last. */
  itemIndex = 0;

  get requests(): readonly SXingHangMission[] {
    return this.xingHangInfo?.requestList ?? [];
  }
  /** Finished voyages first, then those on offer, then those under way; within each the best quality first. */
  getShowTasks(): VoyageTaskInfo[] {
    const ids = [...(this.xingHangInfo?.refreshMission ?? []), ...this.requests.map(({ id }) => id)];
    return ids
      .filter((id) => xingHangMissionTable.get(id))
      .map((id) => new VoyageTaskInfo(id))
      .sort((a, b) => b.getedSort - a.getedSort || b.color - a.color);
  }
  private requestOf(missionId: number): SXingHangMission | undefined {
    return this.requests.find(({ id }) => id === missionId);
  }
  isGeted(id: number): boolean {
    return !!this.requestOf(id);
  }
  /** The number that requests use: the place among the voyages that have begun, or among those on offer. */
  getIndex(id: number, isGeted: boolean): number {
    const ids = isGeted ? this.requests.map((request) => request.id) : this.xingHangInfo?.refreshMission;
    return ids?.indexOf(id) ?? -1;
  }
  /** 0 for a voyage that hasn't begun. */
  getEndTime(id: number): number {
    return this.requestOf(id)?.endTime ?? 0;
  }
  /** In seconds; -1 for a voyage that hasn't begun. */
  getTotalTime(id: number): number {
    return this.requestOf(id)?.totalTime ?? -1;
  }
  /** Heroes who are on a voyage, or whose reward wasn't claimed. */
  getGetedRoles(): Set<number> {
    return new Set(this.requests.flatMap(({ heros }) => heros));
  }
  checkRedTip(): number {
    if (!ModuleUtil.isModuleOpen(ModuleType.Voyage, null, false)) return -1;
    return Number(this.requests.some(({ endTime }) => endTime < ClockManager.inst.nowMillisecond));
  }
}
