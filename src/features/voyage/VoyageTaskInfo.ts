import { Cache } from '#core/cache/Cache';
import { type XingHangMissionRow, xingHangMissionTable } from '#core/tables/t_xing_hang_mission';
import { ClockManager } from '#core/time/ClockManager';
import type { SXingHangMission } from '#protocol/voyage';
import type { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';

/** The order in the list: finished ones first, running ones last. */
enum Place {
  Running,
  Offered,
  Done,
}

/** A voyage as the screens show it: on offer, under way or finished. */
export class VoyageTaskInfo {
  readonly cfg: XingHangMissionRow;
  readonly reward: ItemData | undefined;

  constructor(readonly id: number) {
    this.cfg = xingHangMissionTable.get(id)!;
    [this.reward] = RewardUtil.parseConsumeToItemDatas(this.cfg.rewards);
  }
  get color(): number {
    return this.cfg.color;
  }
  get star(): number {
    return this.cfg.star;
  }
  /** The server's record of a voyage that has begun. */
  get voyage(): SXingHangMission | undefined {
    return Cache.voyage.requests.find(({ id }) => id === this.id);
  }
  get isGeted(): boolean {
    return !!this.voyage;
  }
  get isDone(): boolean {
    return !!this.voyage && this.voyage.endTime < ClockManager.inst.nowMillisecond;
  }
  get getedSort(): Place {
    if (!this.isGeted) return Place.Offered;
    return this.isDone ? Place.Done : Place.Running;
  }
  /** The number that requests use: the place among those on offer, or among those that have begun. */
  get index(): number {
    const { xingHangInfo, requests } = Cache.voyage;
    const taken = requests.findIndex(({ id }) => id === this.id);
    return taken >= 0 ? taken : (xingHangInfo?.refreshMission.indexOf(this.id) ?? -1);
  }
}
