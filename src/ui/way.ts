import { timer } from '#engine/stage/Timer';
import { apart, pressed } from '#net/calls';
import { guide } from '#ui/hooks/guide';

/** The player's way to the field of a battle or a replay, while its map is loading. */
export interface Way {
  /** The kind of battle; none for replays, which are nobody's own. */
  readonly own?: number;
  /** He is led elsewhere before he has arrived. */
  leave(): void;
}

/** The press that has led the player to another place last. */
let leader = 0;
let way: Way | undefined;
/** Where the player is on his way to. */
export const approached = (): Way | undefined => way;

/**
 * Called before the player is led to another place, with the way to a field: false when a later press has led him on
 * meanwhile. What happens by itself may always lead.
 */
export function lead(next?: Way): boolean {
  const now = pressed() || leader;
  // only what a lesson points at can be pressed
  if (now < leader && !guide.isPointing()) return false;
  const last = next || now > leader ? way : undefined;
  leader = Math.max(leader, now);
  if (next || last) way = next;
  // whoever presses twice is still on his way: left for itself, the first battle would be fought behind the screen
  if (last && (last.own === undefined || last.own !== next?.own)) apart(last.leave);
  if (last) moved();
  return true;
}
/** The map is there, or can't come. False for whoever has been led elsewhere before. */
export function end(own: Way): boolean {
  if (way !== own) return false;
  way = undefined;
  moved();
  return true;
}

const waiting = new Set<() => void>();
/** Runs something when a screen or field that is on its way has come, can't come or is no longer wanted. */
export const onceMoved = (run: () => void): unknown => waiting.add(run);
export function moved(): void {
  // later, since whoever leads the player elsewhere may only just be asking for the next screen
  for (const run of waiting) timer.callLater(waiting, run);
  waiting.clear();
}
