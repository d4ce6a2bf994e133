import { ConstConfig } from '#core/config/ConstConfig';
import { type HeroRow, heroTable } from '#core/tables/t_hero';
import { type MagicSummonRow, magicSummonTable } from '#core/tables/t_magic_summon';
import { magicSummonPoolItemTable } from '#core/tables/t_magic_summon_pool_item';
import { ItemConfig } from '../items/ItemConfig';
import { ItemData } from '../items/ItemData';
import { ItemUtil } from '../items/ItemUtil';
import { readRewards } from '../items/rewardText';
import { Draw } from './draws';
import type { SummonCost } from './EvocationUtil';

type Costs = Map<number, [itemId: number, num: number]>;

export const FestivalUtil = {
  /** The ways to pay for a draw, by their order. */
  getCostItems({ costsList }: MagicSummonRow): Costs {
    return new Map(costsList.map(({ order, id, count }) => [order, [id, count]]));
  },
  /** The first of them that can be afforded, else the last. */
  getCostItemIdAndNum(costs: Costs, owned: (id: number) => number = ItemUtil.getItemCount): SummonCost {
    const sorted = [...costs].sort(([a], [b]) => a - b).map(([, cost]) => cost);
    const affordable = sorted.find(([id, count]) => owned(id) >= count);
    const [itemId, num] = affordable ?? sorted.at(-1)!;
    return { itemId, num, enough: !!affordable };
  },
  /** The usual ticket. */
  getCost(): ItemData {
    return new ItemData(magicSummonTable.get(Draw.Once)!.costsList[0]!.id);
  },
};
/** What a draw costs its player now. */
export const magicCost = (draw: Draw, owned?: (id: number) => number): SummonCost =>
  FestivalUtil.getCostItemIdAndNum(FestivalUtil.getCostItems(magicSummonTable.get(draw)!), owned);
/** So many draws a day may be paid with diamonds. */
export const magicDiamondDraws = (): number => ConstConfig.getValue2('MagicSummon');

/** The hero whose fragments an entry of a pool brings. */
export function heroOfEntry(id: number): HeroRow | undefined {
  const [item] = readRewards(magicSummonPoolItemTable.get(id)?.reward);
  return heroTable.get(ItemConfig.heroIdOf(item?.id ?? 0));
}
