import { ConstConfig } from '#core/config/ConstConfig';
import { type HeroRow, heroTable } from '#core/tables/t_hero';
import { magicSummonTable } from '#core/tables/t_magic_summon';
import { magicSummonPoolItemTable } from '#core/tables/t_magic_summon_pool_item';
import { ItemConfig } from '../items/ItemConfig';
import { type Reward, readRewards } from '../items/rewardText';
import { Draw } from './draws';

/** The ways to pay, from the usual ticket to its replacements. */
const pricesOf = (draw: Draw): Reward[] => magicSummonTable.get(draw)!.costsList.toSorted((a, b) => a.order - b.order);

/** The price of a draw: the first way to pay that the player can afford, else the last. */
export function magicPrice(draw: Draw, owned: (id: number) => number): Reward {
  const prices = pricesOf(draw);
  return prices.find(({ id, count }) => owned(id) >= count) ?? prices.at(-1)!;
}
export const magicTicket = (): number => pricesOf(Draw.Once)[0]!.id;
/** So many draws a day may be paid with diamonds. */
export const magicDiamondDraws = (): number => ConstConfig.getValue2('MagicSummon');

/** The hero whose fragments an entry of a pool brings. */
export function heroOfEntry(id: number): HeroRow | undefined {
  const [item] = readRewards(magicSummonPoolItemTable.get(id)?.reward);
  return heroTable.get(ItemConfig.heroIdOf(item?.id ?? 0));
}
