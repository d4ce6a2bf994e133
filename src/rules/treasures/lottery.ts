import { type LotteryRow, lotteryTable } from '#core/tables/t_lottery';
import { lotteryTargetTable } from '#core/tables/t_lottery_target';
import { rouletteTable } from '#core/tables/t_roulette';
import { type Reward, readRewards } from '../items/rewardText';

/** The two kinds of the cube lottery. */
export enum Seeking {
  Luck = 1,
  High,
}
/** Luck and shop points that each draw brings. */
export const GAIN = 10;
export const POINTS = 110180001;
/** Lots in a full box. */
export const LOTS = 200;
const WHOLE = 10_000;

/** The row for a player's level. */
export function rowOf(type: number, level: number): LotteryRow | undefined {
  const rows = lotteryTable.where({ type });
  return rows.find(({ minLevel, maxLevel }) => minLevel <= level && level <= maxLevel) ?? rows.at(-1);
}
export interface DrawButton extends Reward {
  times: number;
}
/** Ten draws first. */
export const getCostBtnData = (row?: LotteryRow): DrawButton[] => row?.drawButtonsList ?? [];
export const getMiddleData = (row?: LotteryRow): Reward | undefined => row?.refreshCostList[1];
export const targetGroup = (row?: LotteryRow): number => row?.targetGroupList[0] ?? 0;
/** The VIP level that ten draws at once ask for. Where none is named, nobody may. */
export function vipFor(row?: LotteryRow): number {
  const [gate] = row?.gateList ?? [];
  return gate?.type === 1 ? gate.level : Number.POSITIVE_INFINITY;
}

export interface Target extends Reward {
  luck: number;
}
/** What luck earns, in rising order. */
export const getLotteryTarget = (group: number): Target[] => lotteryTargetTable.get(group)?.targetsList ?? [];
/** The next chest to be earned; undefined after the last one. */
export const nextTarget = (claimed: readonly number[]): number => (claimed.at(-1) ?? -1) + 1;

export interface Prize extends Reward {
  /** Lots in a full box. */
  lots: number;
}
/** The prizes of a box: so many lots of each that a first draw has just the odds of the list. */
export const prizesOf = (type: number): Prize[] =>
  rouletteTable.where({ type }).map(({ chance, reward }) => ({
    ...readRewards(reward)[0]!,
    lots: Math.round((chance * LOTS) / WHOLE),
  }));
