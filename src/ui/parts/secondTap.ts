import type { GObject } from '#engine/interface/GObject';
import { root } from '#engine/interface/GRoot';
import { stage, type Tap } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { press } from '#net/calls';
import { GButton } from './GButton';
import { isFree, offerOf } from './offers';

/** Nobody sees something new and aims at it within so many milliseconds. */
const AIM = 200;
/** So long after something has come an impatient finger still taps on. */
export const REST = 700;
/** The taps of a finger that doesn't aim lie so close together: 6 mm on a narrow phone. */
const NEAR = 64;

interface Last extends Tap {
  /** What it has pressed; nothing when that may have come anew since. */
  offer?: string;
  /** When anything was tapped last. */
  time: number;
}
const NONE: Last = { x: Infinity, y: Infinity, hearer: null, time: -Infinity };
/** The last tap that wasn't ignored. */
let last = NONE;
/** When something may last have come under the finger. */
let changed = -Infinity;
/** When each view has come. */
const came = new WeakMap<GObject, number>();

/** Tells that a view has come or gone. */
export function viewChanges(view: GObject): void {
  came.set(view, timer.now);
  // what comes elsewhere, such as a note that a task is done, keeps nobody waiting
  const { x, y } = view.globalToLocal(last.x, last.y);
  const isThere = view.touchable && x >= 0 && y >= 0 && x < view.width && y < view.height;
  if (isThere && !isCovered(view)) changes();
  // what it offers when it comes again is something new
  for (let each = last.hearer; each; each = each.parent) if (each === view) last = { ...last, offer: undefined };
}
/** Whether the finger rests on something that lies on a layer above, such as the result over a screen that goes. */
function isCovered(view: GObject): boolean {
  const hearer = stage.hearerAt(last.x, last.y) as GObject | null;
  const layer = layerOf(view);
  return layer >= 0 && !!hearer && layerOf(hearer) > layer;
}
/** Counted from below. */
function layerOf(part: GObject): number {
  return part.parent && part.parent !== root ? layerOf(part.parent) : root.getChildIndex(part);
}
function changes(): void {
  changed = timer.now;
}
/** The next tap counts as a first one: the player has been shown what to press. */
export function forgetTaps(): void {
  last = NONE;
  changed = -Infinity;
}

/** Runs the listeners of a tap, unless it came too soon to be meant for what lies there by now: see docs/press.md. */
export function tapped(listeners: () => void, tap?: Tap): void {
  if (!tap) {
    press(listeners);
    return;
  }
  const part = tap.hearer as GObject | null;
  const time = timer.now;
  if (part && isStray(part, tap)) {
    last = { ...last, time };
    return;
  }
  last = { ...tap, offer: offerOf(part), time };
  if (!part) return;
  changes();
  // its answer may bring something, too
  press(listeners, changes);
}

function isStray(part: GObject, { x, y }: Tap): boolean {
  const { now } = timer;
  const costs = !isFree(part);
  const rested = now - last.time;
  // what comes soon after a tap has been called by it: he may know by heart where it will lie
  if (costs && rested >= REST && now - cameAt(part) < AIM) return true;

  // a button that wants a pause does something else each time
  const pause = part instanceof GButton ? part.pause : 0;
  const isThere = [offerOf(part), offerOf(stage.hearerAt(last.x, last.y) as GObject | null)].includes(last.offer!);
  if (isThere && !pause) return false;
  if (rested <= AIM) return true;
  // a view may only move under the finger after it has come
  const since = Math.max(changed, cameAt(part));
  return costs && Math.hypot(x - last.x, y - last.y) < NEAR && now - since < (pause || REST);
}
/** When he could first see it. */
function cameAt(part: GObject | null): number {
  return part ? Math.max(came.get(part) ?? -Infinity, cameAt(part.parent)) : -Infinity;
}
