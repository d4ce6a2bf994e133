/*
 * Hops run as two chained tweens on a looping timer. `bounce` keeps each object's height and
 * callback, which `stopBounce` needs to end the loop and put the object back.
 */
import type { GObject } from '#engine/interface/GObject';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';

const HEIGHT = 6;
const HALF = 500;
const resting = new WeakMap<GObject, { y: number; hop: () => void }>();

/** Lets an object hop once a second, to show that it can be opened. */
export function bounce(thing: GObject): void {
  if (resting.has(thing)) return;
  const { y } = thing;
  const hop = (): void => {
    if (!thing.onStage) return;
    Tween.to<GObject>(thing, { y: y - HEIGHT }, HALF, 'quadOut', () => Tween.to<GObject>(thing, { y }, HALF, 'quadIn'));
  };
  resting.set(thing, { y, hop });
  // Up and down take 500 each, which fills the period of 1000.
  timer.loop(2 * HALF, thing, hop);
}
export function stopBounce(thing: GObject): void {
  const known = resting.get(thing);
  if (!known) return;
  resting.delete(thing);
  timer.clear(thing, known.hop);
  Tween.clearAll(thing);
  thing.y = known.y;
}
