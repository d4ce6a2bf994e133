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
