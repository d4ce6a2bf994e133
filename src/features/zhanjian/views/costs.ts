import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import { MoneyId } from '#rules/player/MoneyId';
import type { MoneyItem } from '#widgets/cells/costRows';

/** The material and the coins that a step costs. */
export const costOf = (material: string, coins: number): ItemData[] => [
  ...RewardUtil.parseConsumeToItemDatas(material).slice(0, 1),
  new ItemData(MoneyId.coin, coins),
];
/** Tells what is missing; of several things the one with the lowest id. */
export function tellMissing(cost: readonly ItemData[]): void {
  const byId = cost.toSorted((a, b) => a.id - b.id);
  byId.every(({ id, itemAmount }) => ItemUtil.isEnough(id, itemAmount, true));
}
export function showCost(cost: readonly ItemData[], ...rows: MoneyItem[]): void {
  rows.forEach((row, i) => row.setData({ id: cost[i]!.id, needCount: cost[i]!.itemAmount }));
}
/** Where the gained attributes rise, above the buttons. */
export const GAIN_Y = 800;
