import { skillTable } from '#core/tables/t_skill';

/** Floors of a run. */
export const FLOORS = 3;

export enum ThunderEvent {
  Start = 1,
  Hire,
  Spring,
  Revival,
  Shop,
  Portal,
  Guard,
  Captain,
  Master,
}
/** Who owns a hero of the run. The numbers are part of the protocol. */
export enum Fighter {
  Own = 2,
  Hired = 4,
}
/** A row of a floor, and the place in it; both count from 1. */
export interface ThunderPlace {
  point: number;
  index: number;
}

/** From a finished place the way leads to its two neighbours in the next row; an open one must be finished first. */
export function canStepTo(
  at: ThunderPlace & { status: number },
  { point, index }: ThunderPlace,
  width: (row: number) => number,
): boolean {
  if (at.status === 0) return point === at.point && index === at.index;
  if (at.status !== 2 || point !== at.point + 1) return false;
  const left = width(at.point) <= width(point) ? at.index : at.index - 1;
  return index === left || index === left + 1;
}

/** Skills that help outside of fights, by their series: life after each battle, cheaper shops. */
export enum Lasting {
  Rain = 230031,
  Luck = 230121,
}
const SHARES = [0, 0.1, 0.16, 0.24];
/** How much a skill of the run helps, by its grade; the best of several counts. */
export function shareOf(kept: readonly number[], series: Lasting): number {
  const grades = kept.map((id) => skillTable.get(id)).map((row) => (row?.series === series ? row.grade : 0));
  return SHARES[Math.max(0, ...grades)] ?? 0;
}
export const shopPrice = (price: number, kept: readonly number[]): number =>
  Math.ceil(price * (1 - shareOf(kept, Lasting.Luck)));
