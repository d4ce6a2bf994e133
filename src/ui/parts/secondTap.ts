import type { GObject } from '#engine/interface/GObject';
import { stage, type Tap } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { press } from '#net/calls';
import { GButton } from './GButton';
import { comesAnew, isAtStake, isFree, offerOf } from './offers';

/** A place rests when nobody has tapped it for so many milliseconds, nor has the last tap there brought anything. */
export const REST = 600;
/** What is free can be tapped as soon as a player may have seen it, and so long after the last tap. */
const [GLIMPSE, APART] = [100, 200];
/** Who was ignored and taps again has seen what he taps: it has been there so long, and his finger doesn't drum. */
const [LOOK, DRUM] = [350, 230];
/** The taps of one finger lie so far apart at most. */
const NEAR = 40;

interface Last extends Tap {
  /** What the player was offered there. */
  offer: string;
  /** What he has tapped there since, and was ignored. */
  ignored?: string;
  time: number;
  /** When the place was last tapped, or the tap was answered. */
  busy: number;
}
/** The last one of each thumb. */
let taps: Last[] = [];
/** When something may last have come under the finger. */
let changed = Number.NEGATIVE_INFINITY;

/** Tells that a view has come or gone. */
export function viewChanges(view: GObject): void {
  comesAnew(view);
  if (view.touchable) changes(taps.at(-1));
}
function changes(tap?: Last): void {
  changed = timer.now;
  if (tap) tap.busy = changed;
}
/** The next tap counts as a first one: the player has been shown what to press. */
export function forgetTaps(): void {
  taps = [];
}

/** Runs the listeners of a tap, unless it is a second one that would do what the first hasn't offered: see docs/press.md. */
export function tapped(listeners: () => void, tap?: Tap): void {
  if (!tap) {
    press(listeners);
    return;
  }
  const part = tap.hearer as GObject | null;
  const isNear = ({ x, y }: Tap): boolean => Math.hypot(x - tap.x, y - tap.y) < NEAR;
  const last = taps.findLast(isNear);
  const { now } = timer;
  if (last && part && isStray(part, last)) {
    last.busy = now;
    return;
  }
  const own = { ...tap, offer: offerOf(part), time: now, busy: now };
  taps = [...taps.filter((each) => !isNear(each)), own].slice(-2);
  changed = now;
  if (part) press(listeners, () => changes(own));
}

function isStray(part: GObject, last: Last): boolean {
  const { now } = timer;
  const pause = part instanceof GButton ? part.pause : 0;
  const rested = now - last.busy;
  if (rested >= (pause || REST)) return false;
  const offer = offerOf(part);
  if (offer === last.offer) return !!pause;
  // he means what lies beside the first, which is still there
  if (offerOf(stage.hearerAt(last.x, last.y) as GObject | null) === last.offer) return false;
  if (isFree(part)) return now - last.time <= APART || now - changed <= GLIMPSE;
  const isMeant = last.ignored === offer && rested >= DRUM && now - changed >= LOOK && !isAtStake(part);
  last.ignored = offer;
  return !isMeant;
}
