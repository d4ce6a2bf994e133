import { CacheBase } from '#core/cache/CacheBase';
import { type SummonPoolRow, summonPoolTable } from '#core/tables/t_summon_pool';
import { ClockManager } from '#core/time/ClockManager';
import type { SSummonData, SSummonGain } from '#protocol/summon';
import { ItemData } from '../items/ItemData';
import { ItemUtil } from '../items/ItemUtil';
import { Draw, priceOf } from './draws';

declare module '#core/cache/Cache' {
  interface Caches {
    evocation: EvocationCache;
  }
}

const NO_LIMIT = '0000';
const RACES = 300;

const timeOf = (text: string): number => (text.startsWith(NO_LIMIT) ? 0 : Date.parse(text.replace(' ', 'T')));

/** Summoning as the server knows it, and what the player could draw now. */
export class EvocationCache extends CacheBase {
  /** One draw at a time. */
  canTouch = true;
  evocationInfo?: SSummonData;
  evocationGainInfo?: SSummonGain;
  /** Highest star of each hero before the last draw. */
  knownBefore: Record<number, number> = {};

  get pools(): SummonPoolRow[] {
    const now = ClockManager.inst.nowMillisecond;
    return summonPoolTable.all().filter(({ openTime, closeTime }) => {
      const [from, to] = [timeOf(openTime), timeOf(closeTime)];
      return now >= from && (!to || now <= to);
    });
  }
  hasFree({ id, freeDraws }: SummonPoolRow): boolean {
    return freeDraws > 0 && !!this.evocationInfo && !this.evocationInfo.freeLottery[id];
  }
  /** The usual ticket, or what stands in for it when there are too few. */
  costOf(pool: SummonPoolRow, draw: Draw): ItemData | undefined {
    const price = priceOf(pool, draw, ItemUtil.getItemCount);
    return price && new ItemData(price.id, price.count);
  }
  private isPaid(pool: SummonPoolRow | undefined, draw: Draw): boolean {
    const ticket = pool?.costsList.find((cost) => cost.draw === draw);
    return !!ticket && ItemUtil.getItemCount(ticket.id) >= ticket.count;
  }

  /** Without a pool every pool is asked. Diamonds never call for a draw. */
  isOneHaveRed(poolId = -1): number {
    const asked = this.pools.filter(({ id }) => poolId === -1 || id === poolId);
    const races = summonPoolTable.where({ id: RACES })[0];
    const waits = [-1, RACES].includes(poolId) && this.isPaid(races, Draw.Once);
    return Number(asked.some((pool) => this.hasFree(pool)) || waits);
  }
  isTenHaveRed(poolId = -1): number {
    return Number([-1, RACES].includes(poolId) && this.isPaid(summonPoolTable.where({ id: RACES })[0], Draw.Ten));
  }
}
