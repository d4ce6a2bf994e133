import type { GObject } from '#engine/interface/GObject';
import { stage, type Tap } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { press } from '#net/calls';
import { GButton } from './GButton';
import { isFree, offerOf } from './offers';

/** Nobody sees something new and aims at it within so many milliseconds. */
const AIM = 200;
/** So long after something has come an impatient finger still taps on. */
export const REST = 600;
/** The taps of a finger that doesn't aim lie so close together: 6 mm on a narrow phone. */
const NEAR = 64;

/** The last tap that was heard, and when anything was tapped last. */
let last: (Tap & { offer?: string; time: number }) | undefined;
/** When something may last have come under the finger. */
let changed = Number.NEGATIVE_INFINITY;
/** What the last ignored tap has met there, and since when: it has been seen, whatever comes and goes elsewhere. */
let met: { offer: string; since: number } | undefined;

/** When each view has come. */
const came = new WeakMap<GObject, number>();

/** Tells that a view has come or gone. */
export function viewChanges(view: GObject): void {
  came.set(view, timer.now);
  if (view.touchable) changed = timer.now;
  // what it offers when it comes again is something new
  for (let each = last?.hearer; each; each = each.parent) if (each === view) last!.offer = undefined;
}
/** The next tap counts as a first one: the player has been shown what to press. */
export function forgetTaps(): void {
  last = undefined;
  met = undefined;
  changed = Number.NEGATIVE_INFINITY;
}

/** Runs the listeners of a tap, unless it came too soon to be meant for what lies there by now: see docs/press.md. */
export function tapped(listeners: () => void, tap?: Tap): void {
  const part = tap?.hearer as GObject | null;
  const time = timer.now;
  if (tap && (!part || isStray(part, tap))) {
    if (last) last.time = time;
    return;
  }
  if (tap) {
    last = { ...tap, offer: offerOf(part), time };
    changes();
  }
  press(listeners, tap && changes);
}
/** The last tap may have changed what lies there, or its answer. */
function changes(): void {
  changed = timer.now;
  met = undefined;
}

function isStray(part: GObject, { x, y }: Tap): boolean {
  const rest = part instanceof GButton ? part.pause : 0;
  const offer = offerOf(part);
  const isThere = last && [offer, offerOf(stage.hearerAt(last.x, last.y) as GObject | null)].includes(last.offer!);
  if (isThere && !rest) return false;
  const pause = last ? timer.now - last.time : REST;
  if (pause <= AIM) return true;
  if (!last || Math.hypot(x - last.x, y - last.y) >= NEAR) return pause >= REST && isUnseen(part) && !isFree(part);
  // where the last tap has met something else, it has come after that
  if (met?.offer !== offer) met = { offer, since: Math.max(changed, last.time) };
  return timer.now - met.since < (rest || REST) && !isFree(part);
}
/** What comes elsewhere doesn't matter: he may have seen this for long. */
function isUnseen(part: GObject): boolean {
  let view: GObject | null = part;
  while (view && !came.has(view)) view = view.parent;
  return !!view && timer.now - came.get(view)! < AIM;
}
