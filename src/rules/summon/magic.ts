import { ConstConfig } from '#core/config/ConstConfig';
import { type HeroRow, heroTable } from '#core/tables/t_hero';
import { magicSummonTable } from '#core/tables/t_magic_summon';
import { magicSummonPoolItemTable } from '#core/tables/t_magic_summon_pool_item';
import { ItemConfig } from '../items/ItemConfig';
import { ItemData } from '../items/ItemData';
import { type Reward, readRewards } from '../items/rewardText';
import { Draw } from './draws';

export const FestivalUtil = {
  /** The ways to pay for a draw, from the usual ticket to its replacements. */
  getCostItems(draw: Draw): Reward[] {
    return magicSummonTable.get(draw)!.costsList.toSorted((a, b) => a.order - b.order);
  },
  /** The first of them that the player can afford, else the last. */
  getCostItemIdAndNum(draw: Draw, owned: (id: number) => number): Reward {
    const prices = FestivalUtil.getCostItems(draw);
    return prices.find(({ id, count }) => owned(id) >= count) ?? prices.at(-1)!;
  },
  /** The usual ticket. */
  getCost(): ItemData {
    return new ItemData(FestivalUtil.getCostItems(Draw.Once)[0]!.id);
  },
};
/** So many draws a day may be paid with diamonds. */
export const magicDiamondDraws = (): number => ConstConfig.getValue2('MagicSummon');

/** The hero whose fragments an entry of a pool brings. */
export function heroOfEntry(id: number): HeroRow | undefined {
  const [item] = readRewards(magicSummonPoolItemTable.get(id)?.reward);
  return heroTable.get(ItemConfig.heroIdOf(item?.id ?? 0));
}
