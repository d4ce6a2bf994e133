import type { GObject } from '#engine/interface/GObject';
import { whenAnswered } from '#net/calls';

const asking = new WeakSet<GObject>();
const restsUntil = new WeakMap<GObject, number>();

/** Ignores presses for so many milliseconds from now. */
export const rest = (pressed: GObject, time: number): unknown => restsUntil.set(pressed, performance.now() + time);

export const isLocked = (pressed: GObject): boolean =>
  asking.has(pressed) || (restsUntil.get(pressed) ?? 0) > performance.now();
/** Ignores presses until all requests made by `run` are answered, refused or lost. */
export function lockWhile(pressed: GObject, run: () => void): void {
  if (isLocked(pressed)) return;
  asking.add(pressed);
  whenAnswered(run, () => asking.delete(pressed));
}
