import { type CopyEndlessRow, copyEndlessTable } from '#core/tables/t_copy_endless';
import { TRAIL } from '#rules/copies/trail';
import { ItemData } from '#rules/items/ItemData';
import { readRewards } from '#rules/items/rewardText';

/** The floors of the trail. */
export class TrailConfig {
  static getByFloor(floor: number, group = TRAIL): CopyEndlessRow | undefined {
    return copyEndlessTable.where({ group, floor })[0];
  }
  /** A floor and up to `count` above it; -1 for all. */
  static getCfgsByFrom(from: number, count = -1): CopyEndlessRow[] {
    return copyEndlessTable
      .where({ group: TRAIL })
      .filter(({ floor }) => floor >= from)
      .slice(0, count + 1 || undefined);
  }
  /** The same, of floors that bring a reward when they are won for the first time. */
  static getFirstCfgsByFrom(from: number, count = -1): CopyEndlessRow[] {
    return TrailConfig.getCfgsByFrom(from)
      .filter(({ firstReward }) => firstReward)
      .slice(0, count + 1 || undefined);
  }
  /** What the floors bring together. */
  static getAccFloorRewards(from: number, to: number): ItemData[] {
    const sums = new Map<number, number>();
    for (const { floor, floorReward } of TrailConfig.getCfgsByFrom(from))
      if (floor <= to) for (const { id, count } of readRewards(floorReward)) sums.set(id, (sums.get(id) ?? 0) + count);
    return [...sums].sort(([a], [b]) => a - b).map(([id, count]) => new ItemData(id, count));
  }
}
