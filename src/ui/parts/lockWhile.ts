import type { GObject } from '#engine/interface/GObject';
import { whenAnswered } from '#net/calls';

/** When a button begins to cost something, it can only be pressed after so many milliseconds without a press. */
const REST = 1000;
/** A tap so many milliseconds after another may be the second one of an impatient finger. */
export const SECOND_TAP = 600;

const asking = new WeakSet<GObject>();
const paid = new WeakSet<GObject>();
const restsUntil = new WeakMap<GObject, number>();

/** For buttons that spend at once, and have just come to lie where the player pressed something else. */
export const rest = (pressed: GObject, time = SECOND_TAP): unknown => restsUntil.set(pressed, performance.now() + time);
const isResting = (pressed: GObject): boolean => (restsUntil.get(pressed) ?? 0) > performance.now();

export const isLocked = (pressed: GObject): boolean => asking.has(pressed) || isResting(pressed);
/** Ignores presses until all requests made by `run` are answered, refused or lost. */
export function lockWhile(pressed: GObject, run: () => void, answered?: () => void): void {
  if (isResting(pressed) && paid.has(pressed)) rest(pressed, REST);
  if (isLocked(pressed)) return;
  asking.add(pressed);
  whenAnswered(run, () => {
    asking.delete(pressed);
    answered?.();
  });
}
/** Notes whether a press costs diamonds now, so that nobody pays by tapping on where it was free before. */
export function notePrice(pressed: GObject, isPaid: boolean): void {
  if (isPaid && !paid.has(pressed)) rest(pressed, REST);
  if (isPaid) paid.add(pressed);
  else paid.delete(pressed);
}
