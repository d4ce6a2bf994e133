import type { GObject } from '#engine/interface/GObject';

/** Judges whether a red dot shows: 0 not, anything else yes. */
export type RedDotJudge = { caller: unknown; judge: (...params: never[]) => unknown; params?: unknown[] };

/** What views and controllers ask of the red dots; the widgets bring the tree. */
export const redDots = {
  /** Judges a dot again after each of the events. */
  register(_id: number, _judge: RedDotJudge, _events: (number | string)[]): void {},
  /** Shows the dot of an id on a component. */
  attach(_id: number, _component: GObject | null): void {},
};
