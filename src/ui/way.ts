import { timer } from '#engine/stage/Timer';
import { apart, pressed } from '#net/calls';
import { guide } from '#ui/hooks/guide';

/** The way to what somebody waits for: a screen that lacks code or pictures, or the field of a battle or a replay. */
export interface Way {
  /** All is there. */
  arrive?(): void;
  /** It can't come. */
  fail?(): void;
  /** The player has been led elsewhere before. */
  leave?(): void;
  /** The kind of battle to which it leads; none for replays, which are nobody's own. */
  readonly own?: number;
}

export const FIELD = 'field';
/** Screens by key while their code is missing, then the views themselves; and the field to which the player goes. */
const ways = new Map<unknown, Way>();
/** The press that has led the player to another place last. */
let leader = 0;
const waiting = new Set<() => void>();

export const wayTo = (goal: unknown): Way | undefined => ways.get(goal);
/** Whether anything is on its way. */
export const isComing = (): boolean => ways.size > 0;
export const setOut = (goal: unknown, way: Way): unknown => ways.set(goal, way);
/** Runs something when one of the ways has ended. */
export const onceMoved = (run: () => void): unknown => waiting.add(run);

/** Nobody waits for it any more. */
export function forget(goal: unknown): void {
  if (!ways.delete(goal)) return;
  // later, since whoever leads the player elsewhere may only just be asking for the next screen
  for (const run of waiting) timer.callLater(waiting, run);
  waiting.clear();
}
/** It is there, or can't come. Whoever has turned back or gone on meanwhile doesn't hear of it. */
export function end(goal: unknown, way: Way, isThere = false): void {
  if (ways.get(goal) !== way) return;
  forget(goal);
  if (isThere) way.arrive?.();
  else way.fail?.();
}

/**
 * Called before the player is led to another place, with the way if that is a field: false when a later press has led him
 * on meanwhile. What happens by itself may always lead.
 */
export function lead(next?: Way): boolean {
  const now = pressed() || leader;
  // only what a lesson points at can be pressed
  if (now < leader && !guide.isPointing()) return false;
  const last = next || now > leader ? ways.get(FIELD) : undefined;
  leader = Math.max(leader, now);
  if (last) forget(FIELD);
  if (next) setOut(FIELD, next);
  // whoever presses twice is still on his way: left for itself, the first battle would be fought behind the screen
  if (last && (last.own === undefined || last.own !== next?.own)) apart(() => last.leave?.());
  return true;
}
