import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { ModuleType } from '#core/screens/ModuleType';
import { arenaRewardTable } from '#core/tables/t_arena_reward';
import type { CopyRow } from '#core/tables/t_copy';
import { ClockManager } from '#core/time/ClockManager';
import { ArrayUtil } from '#core/values/ArrayUtil';
import type { Identity } from '#net/Identity';
import type { SArenaFightInfo, SArenaInfo } from '#protocol/arena';
import { CopyConfig, USUAL_MAP } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { ItemData } from '#rules/items/ItemData';
import { LIKES } from '#rules/ranks/arena';
import { ModuleUtil } from '#ui/views/ModuleUtil';

/** The player's season in the arena, and the players they liked today. */
export class ArenaCache extends CacheBase {
  arenaInfo?: SArenaInfo;
  /** The opponent of the next battle. */
  enemyFightInfo?: SArenaFightInfo;
  /** The player opened the arena while no reward waited: from then on the red dot of the entrance stays off. */
  isClicked = false;
  readonly likeNumLimit = LIKES;
  myLikeInfo: Record<string, number> = {};
  private ticket?: ItemData;

  get copyCfg(): CopyRow {
    return CopyConfig.getCfgByCopyType(CopyType.Arena)!;
  }
  get mapId(): number {
    return this.copyCfg.mapId || USUAL_MAP;
  }
  get costItemData(): ItemData {
    this.ticket ??= new ItemData(this.copyCfg.costItem);
    return this.ticket;
  }
  get isHasFreeTimes(): boolean {
    return Cache.copy.getCopyEnterNumByCopyCode(this.copyCfg.id) < this.copyCfg.freeEntries;
  }
  /** -1 without a place, 0 before the server was asked. */
  get rank(): number {
    return this.arenaInfo?.rank ?? 0;
  }
  /** Fights of this season. */
  get count(): number {
    return this.arenaInfo?.challengeCount ?? 0;
  }
  get isSettling(): boolean {
    return !!this.arenaInfo && ClockManager.inst.nowMillisecond > this.arenaInfo.endTime;
  }

  // ---- likes

  get dayLikeNum(): number {
    return ArrayUtil.dicLen(this.myLikeInfo);
  }
  get isCanLike(): boolean {
    return this.dayLikeNum < this.likeNumLimit;
  }
  isLiked({ sign }: Identity): boolean {
    return sign in this.myLikeInfo;
  }

  // ---- rewards

  isGetedCountReward(count: number): boolean {
    return count in (this.arenaInfo?.reward ?? {});
  }
  isCanGetCountReward(count: number): boolean {
    return !!this.arenaInfo && this.count >= count && !this.isGetedCountReward(count);
  }
  checkCanGetCountReward(): boolean {
    return arenaRewardTable.all().some(({ count }) => this.isCanGetCountReward(count));
  }

  checkRedTip(): number {
    if (!ModuleUtil.isModuleOpen(ModuleType.Arena, null, false)) return -1;
    return !this.isClicked && (this.checkCanGetCountReward() || this.isHasFreeTimes) ? 1 : 0;
  }
}
