/*
 * Adds up, by item id, the costs of the levels and stages that a hero has already passed.
 */
import { heroLevelTable } from '#core/tables/t_hero_level';
import { heroStageTable } from '#core/tables/t_hero_stage';
import { type Reward, readRewards } from '#rules/items/rewardText';

/** What a hero's levels and stages have cost, to be given back. */
export function spentOn(level: number, stage: number): Reward[] {
  const sum = new Map<number, number>();
  const add = (cost = ''): void => {
    for (const { id, count } of readRewards(cost)) sum.set(id, (sum.get(id) ?? 0) + count);
  };
  // A row holds the price of leaving its level or stage: level 3 reads rows 1 and 2, stage 2 reads
  // rows 0 and 1.
  for (let i = 1; i < level; i++) add(heroLevelTable.get(i)?.cost);
  for (let i = 0; i < stage; i++) add(heroStageTable.get(i)?.cost);
  return [...sum].sort(([a], [b]) => a - b).map(([id, count]) => ({ id, count }));
}
