import { CacheBase } from '#core/cache/CacheBase';
import { type SummonPoolRow, summonPoolTable } from '#core/tables/t_summon_pool';
import { ClockManager } from '#core/time/ClockManager';
import type { SSummonData, SSummonGain } from '#protocol/summon';
import { ItemData } from '../items/ItemData';
import { ItemUtil } from '../items/ItemUtil';
import { calendarTime, Draw, isInDate, priceOf } from './draws';

declare module '#core/cache/Cache' {
  interface Caches {
    evocation: EvocationCache;
  }
}

/** The tickets that light the dots of the draw buttons. */
const RACES = 300;
/** Pools of festivals have a number from this on; they call on their own screens. */
const FESTIVAL = 500;

/** The server's time, to be read without a time zone, as the tables are written. */
function calendarNow(): number {
  const date = ClockManager.newDateInServer(ClockManager.inst.nowMillisecond);
  return date.getTime() - date.getTimezoneOffset() * 60_000;
}

/** Summoning as the server knows it, and what the player could draw now. */
export class EvocationCache extends CacheBase {
  /** False while a draw is running. */
  canTouch = true;
  /** The player has gone from the altar to the line-ups, and will come back. */
  evocationToRecom = false;
  /** The pool for points was looked at when there were enough of them. */
  isOpenScoreEvocationView = false;
  evocationInfo?: SSummonData;
  evocationGainInfo?: SSummonGain;
  /** Highest star of each hero before the last draw. */
  knownBefore: Record<number, number> = {};
  /** Presents the heroes of a draw whose answer was lost with the line. */
  revealLost?: () => void;

  /**
   * Pools that are open now, in the altar's order: the general ones at the sides, the featured race before the others.
   */
  get pools(): SummonPoolRow[] {
    const [first, second, third, ...others] = summonPoolTable.all().filter((pool) => isInDate(pool, calendarNow()));
    return [first, third, second, ...others].filter((pool) => !!pool);
  }
  /** The moment at which a dated pool ends. */
  endOf({ closeTime }: SummonPoolRow): number {
    return ClockManager.inst.nowMillisecond + calendarTime(closeTime) - calendarNow();
  }
  isFreeUsed({ id }: SummonPoolRow): boolean {
    return !!this.evocationInfo?.freeLottery[id];
  }
  hasFree(pool: SummonPoolRow): boolean {
    return pool.freeDraws > 0 && !!this.evocationInfo && !this.isFreeUsed(pool);
  }
  /** The usual ticket, or its replacement when there are too few. */
  costOf(pool: SummonPoolRow, draw: Draw): ItemData | undefined {
    const price = priceOf(pool, draw, ItemUtil.getItemCount);
    return price && new ItemData(price.id, price.count);
  }
  drawsIn(poolId: number): number {
    return this.evocationInfo?.totalNum[poolId] ?? 0;
  }
  /** `stage` counts from 1. */
  isClaimed(poolId: number, stage: number): boolean {
    return !!this.evocationInfo?.rewardState[poolId]?.includes(stage);
  }
  canClaim(pool: SummonPoolRow, stage: number): boolean {
    const row = pool.stageRewardsList[stage - 1];
    return !!row && this.drawsIn(pool.id) >= row.draws && !this.isClaimed(pool.id, stage);
  }
  private isPaid(draw: Draw): boolean {
    const ticket = summonPoolTable.where({ id: RACES })[0]?.costsList.find((cost) => cost.draw === draw);
    return !!ticket && ItemUtil.getItemCount(ticket.id) >= ticket.count;
  }

  // ---- red dots; without a pool every pool is asked. Diamonds never call for a draw, and chests have their own dots

  private asked(poolId: number): SummonPoolRow[] {
    return this.pools.filter(({ id }) => (poolId === -1 ? id < FESTIVAL : id === poolId));
  }
  isOneHaveRed(poolId = -1): number {
    const waits = [-1, RACES].includes(poolId) && this.isPaid(Draw.Once);
    return Number(waits || this.asked(poolId).some((pool) => this.hasFree(pool)));
  }
  isTenHaveRed(poolId = -1): number {
    return Number([-1, RACES].includes(poolId) && this.isPaid(Draw.Ten));
  }
  isListItemHaveRed(poolId = -1): boolean {
    return !!(this.isOneHaveRed(poolId) || this.isTenHaveRed(poolId));
  }
}
