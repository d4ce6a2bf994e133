import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { type SummonPoolRow, summonPoolTable } from '#core/tables/t_summon_pool';
import { ItemUtil } from '../items/ItemUtil';
import { type Draw, priceOf, vipFor } from './draws';

export interface SummonCost {
  itemId: number;
  num: number;
  enough: boolean;
}

/** Pools of festivals have a number from this on; they call on their own screens. */
const FESTIVAL = 500;

/** What the player may draw now, and what it costs him. */
export const EvocationUtil = {
  /** The highest star that the player had of each hero before the last draw. */
  activeHerosBeforeLotty: {} as Readonly<Record<number, number>>,

  getPoolFreeNumUsed: (poolId: number): boolean => !!Cache.evocation.evocationInfo?.freeLottery[poolId],
  /** 1 while a free draw is left, in this pool or in any. */
  getHadFreeNumByType(poolId = -1): number {
    const { evocationInfo, pools } = Cache.evocation;
    if (poolId === -1 && !evocationInfo) return 0;
    const asked = poolId === -1 ? pools.filter(({ id }) => id < FESTIVAL) : summonPoolTable.where({ id: poolId });
    return Number(asked.some(({ id, freeDraws }) => freeDraws > 0 && !EvocationUtil.getPoolFreeNumUsed(id)));
  },
  getEvocationNumByType: (poolId: number): number => Cache.evocation.evocationInfo?.totalNum[poolId] ?? 0,

  /** The usual ticket, or its replacement when there are too few. */
  getCostItemIdAndNum(pool: SummonPoolRow, draw: Draw): SummonCost | undefined {
    const price = priceOf(pool, draw, ItemUtil.getItemCount);
    return price && { itemId: price.id, num: price.count, enough: ItemUtil.isEnough(price.id, price.count) };
  },
  /** Whether the player's VIP level is too low for a draw. With `isTip`, tells which one it takes. */
  getLimitOperByTypeAndEvocationType(poolId: number, draw: Draw, isTip = false): boolean {
    const pool = summonPoolTable.where({ id: poolId })[0];
    const vip = pool ? vipFor(pool, draw) : 0;
    const isBarred = Cache.role.vipLevel < vip;
    if (isBarred && isTip) notices.roll(`VIP${vip}${Lang.get('才可进行')}${Lang.get(pool!.name)}`);
    return isBarred;
  },

  /** Whether the chest for so many draws can be claimed; with `isGet` off, whether it was. `stage` counts from 1. */
  getCanGetRewardByTypeAndIndex(poolId: number, stage: number, draws: number, isGet = true): boolean {
    if (EvocationUtil.getEvocationNumByType(poolId) < draws) return false;
    const isClaimed = !!Cache.evocation.evocationInfo?.rewardState[poolId]?.includes(stage);
    return isClaimed !== isGet;
  },
  isActivedHero: (heroId: number, star = 0): boolean => (EvocationUtil.activeHerosBeforeLotty[heroId] ?? -1) >= star,
};
