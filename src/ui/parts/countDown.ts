import { ClockManager } from '#core/time/ClockManager';
import type { GObject } from '#engine/interface/GObject';
import { timer } from '#engine/stage/Timer';

const counts = new WeakMap<GObject, () => void>();

/**
 * Calls back with the seconds left until a moment of the server, at once and then every second while the object is on
 * the stage. An object has one countdown: a new one replaces the old.
 */
export function countDown(owner: GObject, end: number, tick: (left: number) => void, done?: () => void): void {
  stopCount(owner);
  const step = (): void => {
    const left = ClockManager.inst.getIntervalTimer(end);
    tick(left);
    // the callback may have started another one
    if (left || counts.get(owner) !== step) return;
    stopCount(owner);
    done?.();
  };
  counts.set(owner, step);
  timer.loop(1000, step, () => (owner.onStage ? step() : stopCount(owner)));
  step();
}
export function stopCount(owner: GObject): void {
  timer.clearAll(counts.get(owner));
  counts.delete(owner);
}
