import { Cache } from '#core/cache/Cache';
import { bagTable } from '#core/tables/t_bag';
import { type BagGridRow, bagGridTable } from '#core/tables/t_bag_grid';
import { readRewards } from './rewardText';

/** Cells are bought in lots. */
const LOT = 5;
const sum = (rows: readonly BagGridRow[]): number => rows.reduce((total, { cost }) => total + cost, 0);

/** How many cells bags have, and what further ones cost. `cur` counts those already bought. */
export class BagConfig {
  static getBagSize(bagKey: number): number {
    return bagTable.get(bagKey)?.size ?? 0;
  }
  /** The cells for a group of items; nothing if the group has none of its own. */
  static getBagGroupSize(bagKey: number, itemGroup: number): number | undefined {
    const row = bagTable.get(bagKey);
    return row ? readRewards(row.groups).find(({ id }) => id === itemGroup)?.count : 0;
  }
  private static cellsOf(bagKey: number, itemGroup: number): readonly BagGridRow[] {
    return bagGridTable.where({ bagKey, itemGroup });
  }
  static getGridCost(bagKey: number, cur: number, num: number, itemGroup = 0): number | undefined {
    const cells = BagConfig.cellsOf(bagKey, itemGroup);
    return cells.length ? sum(cells.slice(cur, cur + num)) : undefined;
  }
  /** The next cell, and how many are left. */
  static getGridCost2(
    bagKey: number,
    cur: number,
    itemGroup = 0,
  ): { cost: number; moneyId: number; canOpenNum: number } | undefined {
    const cells = BagConfig.cellsOf(bagKey, itemGroup);
    if (!cells.length) return undefined;
    const { cost = 0, moneyId = 0 } = cells[cur] ?? {};
    return { cost, moneyId, canOpenNum: Math.max(0, cells.length - cur) };
  }
  /** How many cells can be bought for so much: whole lots, or all that are left. */
  static getGridCanOpen(bagKey: number, gold: number, cur: number, itemGroup = 0): number {
    const left = BagConfig.cellsOf(bagKey, itemGroup).slice(cur);
    const paid = left.findIndex((_, i) => sum(left.slice(0, i + 1)) > gold);
    return paid < 0 ? left.length : paid - (paid % LOT);
  }
  static getMaxBuyNum(bagKey: number, itemGroup = 0): number {
    return BagConfig.cellsOf(bagKey, itemGroup).length;
  }
  static getMaxGridNum(bagKey: number): number {
    const extra = Cache.pack.getPack(bagKey)?.privilegeNum ?? 0;
    return BagConfig.getBagSize(bagKey) + BagConfig.getMaxBuyNum(bagKey) + extra;
  }
}
