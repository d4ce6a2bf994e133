import type { GObject } from '#engine/interface/GObject';

const FEW = 3;
const LARGE = 1.5;

/** A list of gains draws few of them larger, since it has room for many. */
export function enlargeFew(list: GObject, count: number): void {
  list.setPivot(0.5, 0);
  list.scale = count > FEW ? 1 : LARGE;
}
