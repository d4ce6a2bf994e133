import { CacheBase } from '#core/cache/CacheBase';
import { ModuleType } from '#core/screens/ModuleType';
import { xingHangMissionTable } from '#core/tables/t_xing_hang_mission';
import type { SXingHangInfo, SXingHangMission } from '#protocol/voyage';
import { MAX_ENERGY } from '#rules/copies/voyages';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { VoyageTaskInfo } from './VoyageTaskInfo';

/** Who is under way, and what is on offer. */
export class VoyageCache extends CacheBase {
  xingHangInfo?: SXingHangInfo;
  /** What the tank holds; legions enlarge it. */
  maxEnergy = MAX_ENERGY;
  /** The row that was pressed last. */
  itemIndex = 0;

  get requests(): readonly SXingHangMission[] {
    return this.xingHangInfo?.requestList ?? [];
  }
  /** Done ones first, then those on offer, then those under way; the best colours lead. */
  getShowTasks(): VoyageTaskInfo[] {
    const ids = [...(this.xingHangInfo?.refreshMission ?? []), ...this.requests.map(({ id }) => id)];
    return ids
      .filter((id) => xingHangMissionTable.get(id))
      .map((id) => new VoyageTaskInfo(id))
      .sort((a, b) => b.getedSort - a.getedSort || b.color - a.color);
  }
  /** Heroes who are away, or whose reward still waits. */
  getGetedRoles(): Set<number> {
    return new Set(this.requests.flatMap(({ heros }) => heros));
  }
  checkRedTip(): number {
    if (!ModuleUtil.isModuleOpen(ModuleType.Voyage, null, false)) return -1;
    return Number(this.requests.some(({ id }) => new VoyageTaskInfo(id).isDone));
  }
}
