import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import type { LotteryRow } from '#core/tables/t_lottery';
import type { SIntergral, SItems, STargetReward } from '#protocol/lottery';
import { getLotteryTarget, nextTarget, rowOf, type Seeking, type Target, targetGroup } from '#rules/treasures/lottery';
import { ModuleUtil } from '#ui/views/ModuleUtil';

/** The state of both cube lotteries, as the server sent it. */
export class TreasuresSeekingCache extends CacheBase {
  readonly lotterItem: Partial<Record<Seeking, SItems>> = {};
  readonly targetAwards: Partial<Record<Seeking, STargetReward>> = {};
  readonly intergralInfo: Partial<Record<Seeking, SIntergral>> = {};
  /** The screen has just opened: its first tab slides in. */
  isNeedEnterAnim = false;
  /** The lottery that was shown last; 0 before the first. */
  curType: Seeking | 0 = 0;
  /** The lottery of the last draw: the player may look at the other one by now. */
  curDrawType: Seeking | 0 = 0;
  /** What that draw has cost, as item and count. */
  curDrawConsume: readonly [id: number, count: number] = [0, 0];
  private moves = false;

  /** While prizes are moving, nothing can be drawn, and the screen can't be closed. */
  get isPlayAnim(): boolean {
    return this.moves;
  }
  set isPlayAnim(moves: boolean) {
    this.moves = moves;
    Dispatcher.event(LocalEventName.ChangeTreaAnimPlayState);
  }

  /** The row for the player's level. */
  getCfgByType(type: Seeking): LotteryRow | undefined {
    return rowOf(type, Cache.role.level || 1);
  }
  luckOf(type: Seeking): number {
    return this.intergralInfo[type]?.luckyVal ?? 0;
  }
  targetsOf(type: Seeking): Target[] {
    return getLotteryTarget(this.targetAwards[type]?.group || targetGroup(this.getCfgByType(type)));
  }
  /** The number of the next chest; when all are claimed, that of the last one. */
  nextOf(type: Seeking): number {
    return Math.min(nextTarget(this.targetAwards[type]?.target ?? []), this.targetsOf(type).length - 1);
  }
  haveGetTargrtRed(type: Seeking): boolean {
    const place = this.nextOf(type);
    const isTaken = this.targetAwards[type]?.target.includes(place);
    const target = this.targetsOf(type)[place];
    return !isTaken && !!target && this.luckOf(type) >= target.luck;
  }
  haveTreasureRed(type: Seeking): number {
    if (!ModuleUtil.isModuleOpen(ModuleType.TreasuresSeeking, null, false)) return -1;
    return Number(this.haveGetTargrtRed(type));
  }
}
