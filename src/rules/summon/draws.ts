import type { SummonPoolRow } from '#core/tables/t_summon_pool';
import type { Reward } from '../items/rewardText';

/** How the server names the ways to draw. */
export enum Draw {
  Free = 1,
  Once,
  Ten,
}

/** The usual ticket, or what stands in for it when there are too few. */
export function priceOf(pool: SummonPoolRow, draw: Draw, owned: (id: number) => number): Reward | undefined {
  const cost = pool.costsList.find((each) => each.draw === draw);
  if (!cost) return undefined;
  const { id, count, otherId, otherCount = 0 } = cost;
  return otherId && owned(id) < count ? { id: otherId, count: otherCount } : { id, count };
}
