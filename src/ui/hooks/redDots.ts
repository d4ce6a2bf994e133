import type { GObject } from '#engine/interface/GObject';

/** Judges whether a red dot shows: 0 not, anything else yes. */
export type RedDotJudge = { caller: unknown; judge: (...params: never[]) => unknown; params?: unknown[] };

/** Functions of red dots for views and controllers; the widgets set them. */
export const redDots = {
  /** Judges a dot again after each of the events. */
  register(_id: number, _judge: RedDotJudge, _events: (number | string)[]): void {},
  /** Shows the dot with this id on a component: at its upper right corner, or where it is told. */
  attach(_id: number, _component: GObject | null, _x?: number, _y?: number): void {},
};
