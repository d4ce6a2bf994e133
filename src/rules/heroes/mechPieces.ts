import { ConstConfig } from '#core/config/ConstConfig';
import { readNumbers } from '#core/config/lists';
import { mechAttrTable } from '#core/tables/t_mech_attr';
import { mechRefineCostTable } from '#core/tables/t_mech_refine_cost';
import { ItemConfig } from '#rules/items/ItemConfig';
import type { ItemData } from '#rules/items/ItemData';
import { type Reward, readRewards } from '#rules/items/rewardText';
import { AttrInfo, isPerAttr, SHARE } from './AttrInfo';

/** The kind of an attribute as pieces keep it. */
export interface Kind {
  first: number;
  second: number;
}
/** What a piece of god equipment keeps; lines are numbered from 1. */
export interface MechExtra {
  /** 0 to 2: so many refined lines. */
  stage?: number;
  /** Strengths count ten-thousandths of the most that a line can give. */
  stageAttr?: Record<string, { f: Kind; s: number }>;
  /** The last refining, until it is saved: what each line gains, and its new kind. */
  lastRefine?: Record<string, number>;
  attrType?: Record<string, Kind>;
  /** Lines that keep their kind; -1 for none. */
  lockedAttrType?: Record<string, Kind>;
  totalRefineCount?: number;
}
export const FULL = 10_000;
/** The weakest that there is. */
export const LEAST = 2000;
/** What refining takes and broken pieces leave behind. */
export const MECH_MATERIAL = 332001;
/** Diamonds by the number of locked lines. */
export const LOCK_COST = [0, 50, 200];
export const MOST_PLANS = 8;
export const FREE_PLANS = 3;
/** Diamonds for a further plan; 0 where none is sold. */
export const planPrice = (plan: number): number =>
  readNumbers(ConstConfig.getStr('MechConst'))[plan - FREE_PLANS - 1] ?? 0;

export const lockedLines = ({ lockedAttrType = {} }: MechExtra): string[] =>
  Object.keys(lockedAttrType).filter((line) => lockedAttrType[line]!.second >= 0);
/** Whether nothing can be gained any more: all lines are locked and at their maximum. */
export function isRefined(extra: MechExtra): boolean {
  const lines = Object.entries(extra.stageAttr ?? {});
  const locked = lockedLines(extra);
  return lines.length > 0 && lines.every(([line, { s }]) => s >= FULL && locked.includes(line));
}

/** The most that a refined line of a kind can give. */
export function limitOf(star: number, line: number, kind: number): number {
  const [row] = mechAttrTable.where({ star, quality: line });
  return row?.attributes.find(([, of]) => of === kind)?.[2] ?? 0;
}
/** What a refined line gives: plain amounts as they are, shares as fractions. */
export function lineInfo(star: number, line: number, { first, second }: Kind, strength: number): AttrInfo {
  const value = (limitOf(star, line, second) * Math.min(FULL, strength)) / FULL;
  return new AttrInfo(first, second, first < SHARE && !isPerAttr(second) ? value : value / FULL);
}
export function lineText({ group, type, value }: AttrInfo): string {
  return group < SHARE && !isPerAttr(type) ? value.toFixed(1) : `${(value * 100).toFixed(1)}%`;
}
export const refinedLines = (piece: ItemData): AttrInfo[] =>
  Object.entries((piece.getItemExtInfo() as MechExtra).stageAttr ?? {}).map(([line, { f, s }]) =>
    lineInfo(piece.itemLevel, Number(line), f, s),
  );

/** The share of the refining cost that is given back. */
const RETURNED = 0.6;
/** What pieces bring when they are taken apart after so many refinings. */
export function takenApart(pieces: readonly { id: number; refines: number }[]): Reward[] {
  const sums = new Map<number, number>();
  for (const { id, refines } of pieces) {
    const row = ItemConfig.getCfg(id)!;
    const refining = readRewards(mechRefineCostTable.get(row.itemLevel || 1)?.cost);
    for (const part of readRewards(row.decomposes)) sums.set(part.id, (sums.get(part.id) ?? 0) + part.count);
    for (const cost of refining) sums.set(cost.id, (sums.get(cost.id) ?? 0) + cost.count * refines * RETURNED);
  }
  return [...sums].map(([id, count]) => ({ id, count: Math.floor(count) })).filter(({ count }) => count > 0);
}
