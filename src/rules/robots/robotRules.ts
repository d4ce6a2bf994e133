import { machineAdvanceTable } from '#core/tables/t_machine_advance';
import { machineCoreTable } from '#core/tables/t_machine_core';
import { ItemType } from '#rules/items/ItemType';
import { ItemConfig } from '../items/ItemConfig';
import { type Reward, readRewards } from '../items/rewardText';

/** Signs in the name of a plan. */
export const NAME_LENGTH = 6;
/** What a row of `t_machine_advance` is about. */
export enum Growth {
  Production = 1,
  Evolution,
  Mutation,
  Star,
}
export const PLANS = [1, 2, 3];
/** Robots take their turns in this order. */
export const POSITIONS = [1, 2, 3, 4];
const ROBOTS = [ItemType.Machine, 2] as const;
/** Speeding up costs so many diamonds for so many hatch points. */
const PRICE = { diamonds: 10, points: 300 };

export const getFactoryCfg = (type: Growth, level: number) => machineAdvanceTable.where({ type, level })[0];
/** The rank that opens a position; 0 for those that always are. */
export const getUnLockPosLv = (position: number): number =>
  machineAdvanceTable.where({ type: Growth.Mutation }).find(({ value }) => value === position)?.level ?? 0;
/** Whether the factory's next step is a rank and not a level. */
export function isRankDue(level: number, rank: number): boolean {
  const next = getFactoryCfg(Growth.Mutation, rank + 1);
  return !!next && level >= next.need;
}
/** What an egg needs and may become, by the colour of its item. */
export const eggRow = (eggId: number) => machineCoreTable.get(ItemConfig.getCfg(eggId)?.color ?? 0);
export const speedUpPrice = (points: number): number => Math.ceil(points / PRICE.points) * PRICE.diamonds;

export const robotRows = () => ItemConfig.getItemsByType(...ROBOTS);
const robotOf = (kind: number, star: number) =>
  ItemConfig.getItemsByParam(...ROBOTS, { effect: kind, itemLevel: star })[0];
/** The next star of a robot: others of its kind first, then materials. Nothing for the highest. */
export function nextStar({ effect, itemLevel }: { effect: number; itemLevel: number }) {
  const next = robotOf(effect, itemLevel + 1);
  const row = getFactoryCfg(Growth.Star, itemLevel + 1);
  if (!next || !row) return undefined;
  const copies = readRewards(row.robots).map(({ id: star, count }) => ({ id: robotOf(effect, star)?.id ?? 0, count }));
  const needs: Reward[] = [...copies.filter(({ id }) => id), ...readRewards(row.cost)];
  return { next, needs };
}
