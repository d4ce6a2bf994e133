import type { GObject } from '#engine/interface/GObject';
import { whenAnswered } from '#net/calls';

/** A button that rests can only be pressed after so many milliseconds without a press. */
const REST = 1000;

const asking = new WeakSet<GObject>();
const paid = new WeakSet<GObject>();
const restsUntil = new WeakMap<GObject, number>();

/** For buttons that spend at once, and have just come to lie where the player pressed something else. */
export const rest = (pressed: GObject): unknown => restsUntil.set(pressed, performance.now() + REST);
const isResting = (pressed: GObject): boolean => (restsUntil.get(pressed) ?? 0) > performance.now();

export const isLocked = (pressed: GObject): boolean => asking.has(pressed) || isResting(pressed);
/** Ignores presses until all requests made by `run` are answered, refused or lost. */
export function lockWhile(pressed: GObject, run: () => void): void {
  if (isResting(pressed)) rest(pressed);
  if (isLocked(pressed)) return;
  asking.add(pressed);
  whenAnswered(run, () => asking.delete(pressed));
}
/** Notes whether a press costs diamonds now, so that nobody pays by tapping on where it was free before. */
export function notePrice(pressed: GObject, isPaid: boolean): void {
  if (isPaid && !paid.has(pressed)) rest(pressed);
  if (isPaid) paid.add(pressed);
  else paid.delete(pressed);
}
