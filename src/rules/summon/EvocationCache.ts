import { CacheBase } from '#core/cache/CacheBase';
import { type SummonPoolRow, summonPoolTable } from '#core/tables/t_summon_pool';
import { ClockManager } from '#core/time/ClockManager';
import type { SSummonData, SSummonGain } from '#protocol/summon';
import { ItemUtil } from '../items/ItemUtil';
import { calendarTime, Draw, isInDate } from './draws';
import { EvocationUtil } from './EvocationUtil';

declare module '#core/cache/Cache' {
  interface Caches {
    evocation: EvocationCache;
  }
}

/** The tickets that light the dots of the draw buttons. */
const RACES = 300;

/** The server's time, to be read without a time zone, as the tables are written. */
const calendarNow = (): number => ClockManager.newDateInServer(ClockManager.inst.nowMillisecond).getTime();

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

  // ---- red dots; without a pool every pool is asked. Diamonds never call for a draw, and chests have their own dots

  /** Whether there are tickets for a draw. */
  isEnough(draw: Draw): boolean {
    const ticket = summonPoolTable.where({ id: RACES })[0]?.costsList.find((cost) => cost.draw === draw);
    return !!ticket && ItemUtil.getItemCount(ticket.id) >= ticket.count;
  }
  isOneHaveRed(poolId = -1): number {
    return (
      EvocationUtil.getHadFreeNumByType(poolId) || Number([-1, RACES].includes(poolId) && this.isEnough(Draw.Once))
    );
  }
  isTenHaveRed(poolId = -1): number {
    return Number([-1, RACES].includes(poolId) && this.isEnough(Draw.Ten));
  }
  isListItemHaveRed(poolId = -1): boolean {
    return !!(this.isOneHaveRed(poolId) || this.isTenHaveRed(poolId));
  }
}
