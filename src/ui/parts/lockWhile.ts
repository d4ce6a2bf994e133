import type { GObject } from '#engine/interface/GObject';
import { whenAnswered } from '#net/calls';

const asking = new WeakSet<GObject>();
export const isLocked = (pressed: GObject): boolean => asking.has(pressed);
/** Takes no further press until all that `run` asks the server for is answered, refused or lost with the line. */
export function lockWhile(pressed: GObject, run: () => void): void {
  if (asking.has(pressed)) return;
  asking.add(pressed);
  whenAnswered(run, () => asking.delete(pressed));
}
