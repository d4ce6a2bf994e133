import { Cache } from '#core/cache/Cache';
import { type XingHangMissionRow, xingHangMissionTable } from '#core/tables/t_xing_hang_mission';
import { ClockManager } from '#core/time/ClockManager';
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
  get isGeted(): boolean {
    return Cache.voyage.isGeted(this.id);
  }
  get isDone(): boolean {
    return this.isGeted && Cache.voyage.getEndTime(this.id) < ClockManager.inst.nowMillisecond;
  }
  get getedSort(): Place {
    if (!this.isGeted) return Place.Offered;
    return this.isDone ? Place.Done : Place.Running;
  }
  get index(): number {
    return Cache.voyage.getIndex(this.id, this.isGeted);
  }
}
