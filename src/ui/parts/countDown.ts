import { ClockManager } from '#core/time/ClockManager';
import type { GObject } from '#engine/interface/GObject';
import { timer } from '#engine/stage/Timer';

/** Tells the seconds left until a moment of the server, once a second while the object is shown. */
export function countDown(owner: GObject, end: number, tick: (left: number) => void, done?: () => void): void {
  const step = (): void => {
    const left = ClockManager.inst.getIntervalTimer(end);
    tick(left);
    if (left) return;
    timer.clear(owner, step);
    done?.();
  };
  timer.loop(1000, owner, step);
  step();
}
