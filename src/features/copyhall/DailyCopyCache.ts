import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { Lang } from '#core/config/Lang';
import { Framework } from '#core/device/Framework';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import type { CopyRow } from '#core/tables/t_copy';
import { type CopyDailyRow, copyDailyTable } from '#core/tables/t_copy_daily';
import { ClockManager } from '#core/time/ClockManager';
import { GameProxy } from '#net/GameProxy';
import type { SDailyCopyLayer } from '#protocol/copyresult';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { type DailyRecords, isDailyOpen, sweepsADay } from '#rules/copies/dailyCopies';
import { ModuleUtil } from '#ui/views/ModuleUtil';

const NOTHING: DailyRecords = { extend: {}, extendEx: [0, 0] };

/** The five daily copies: which are open, the floor that the player has reached, and what can be claimed. */
export class DailyCopyCache extends CacheBase {
  /** Needed combat power and rewards of each floor, by kind. */
  readonly limitCombats = new Map<number, Record<number, SDailyCopyLayer>>();
  /** The kind whose floors were open last; -1 for none. */
  typeIndex = 0;

  get kinds(): readonly CopyRow[] {
    return CopyConfig.getCfgListByType(CopyType.Daily);
  }
  /** Asks what the floors of a kind need. What was told first holds while the game runs. */
  updateLimitCombat(code: number): void {
    GameProxy.copy.getDailyCopyCombatLimit(code, (copyCode, floors) => {
      if (this.limitCombats.has(copyCode)) return;
      this.limitCombats.set(copyCode, floors);
      Dispatcher.event(LocalEventName.UpdateDailyCopyRed);
    });
  }
  updateLimitCombats(): void {
    for (const { code } of this.kinds) this.updateLimitCombat(code);
  }
  getLayer({ copyGroup, floor }: CopyDailyRow): SDailyCopyLayer | undefined {
    return this.limitCombats.get(copyGroup)?.[floor];
  }

  copyTypeSelectCheck(copy: CopyRow): boolean {
    return isDailyOpen(copy, Cache.role.level, ClockManager.inst.getTodayWhichWeekDay());
  }
  /** Today's battles and sweeps of all kinds. */
  getCopyEnterTimes(): number {
    return this.kinds.reduce((sum, { group }) => sum + Cache.copy.getPlayerCopyDataByGroup(group).todayEnterCount, 0);
  }
  /** Sweeps that are left today. */
  haveCountNum(group: number): number {
    const copy = CopyConfig.getCfgByGroup(group);
    if (!copy || !this.copyTypeSelectCheck(copy)) return 0;
    return Math.max(0, sweepsADay(copy, Cache.role.vipLevel) - this.recordsOf(group).extendEx[1]);
  }
  /** The seconds in which the floor was passed; 0 if it wasn't yet. */
  getDailyCopyPassCost({ copyGroup, floor }: CopyDailyRow): number {
    return this.recordsOf(copyGroup).extend[floor] ?? 0;
  }
  private recordsOf(group: number): DailyRecords {
    const { extra } = Cache.copy.getPlayerCopyDataByGroup(group);
    if (!extra) return NOTHING;
    try {
      // as long as nothing was swept the floors may stand there by themselves
      const told = JSON.parse(extra) as Partial<DailyRecords> & DailyRecords['extend'];
      return { extend: told.extend ?? told, extendEx: told.extendEx ?? NOTHING.extendEx };
    } catch {
      Framework.logError(Lang.get('日常副本解释TPlayerCopyData的extra字段出错'));
      return NOTHING;
    }
  }

  /** A kind has a red dot while sweeps are left, or while a new floor is within reach. */
  isKindRed(copy: CopyRow): boolean {
    if (!this.copyTypeSelectCheck(copy)) return false;
    const { combat = 0 } = Cache.role.playerInfo ?? {};
    const isNear = (row: CopyDailyRow): boolean => !this.getDailyCopyPassCost(row) && row.redCombat <= combat;
    return this.haveCountNum(copy.group) > 0 || copyDailyTable.where({ copyGroup: copy.group }).some(isNear);
  }
  dailyRed(): number {
    if (!ModuleUtil.isModuleOpen(ModuleType.CopyHall, PanelType.DailyCopy, false)) return 0;
    return Number(this.kinds.some((copy) => this.isKindRed(copy)));
  }
}
