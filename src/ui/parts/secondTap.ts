import type { GObject } from '#engine/interface/GObject';
import { stage, type Tap } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { press } from '#net/calls';
import { GButton } from './GButton';
import { comesAnew, isChoice, isFree, meaningOf, offerOf, seenSince } from './offers';

/** A place rests when nobody has tapped it for so many milliseconds, nor has the last tap there brought anything. */
export const REST = 600;
/** Who goes on tapping means what lies there by now, if he has seen it for so many milliseconds: */
const Seen = {
  /** By these nobody loses. */
  free: 100,
  choice: 200,
  /** What he has pressed there before. */
  known: REST,
  /** Whatever else a button does. */
  deed: 1100,
};
/** A finger that comes down so many milliseconds after a view was meant for what lay there before, wherever it falls. */
const GLANCE = 250;
/** What is free only waits for the end of a double tap. Taps of a finger that drums come as soon, and see nothing. */
const DRUM = 200;
/**
 * The taps of one finger lie so far apart at most: 7 mm on a narrow phone where it taps on something large, since nobody
 * aims then. Next to a button that he has pressed he aims.
 */
const [NEAR, BESIDE] = [80, 40];

interface Last extends Tap {
  offer: string;
  /** Whether a tap would have hit the same. */
  covers(tap: Tap): boolean;
  time: number;
  /** When it was answered, or has brought or closed a view. */
  answered: number;
  /** When the place was last touched, and when the finger last drummed there: such taps were ignored. */
  touched: number;
  drummed: number;
}
/** The last one, and that of the other thumb, if both drum: else the finger has moved, and aims. */
let taps: Last[] = [];
/** What he has pressed wherever it was, the last first. */
let known: string[] = [];
/** When something may last have come under the finger. */
let changed = Number.NEGATIVE_INFINITY;

/** Tells that a view has come or gone. */
export function viewChanges(view: GObject): void {
  comesAnew(view);
  if (view.touchable) changes(taps.at(-1));
}
function changes(tap?: Last): void {
  changed = timer.now;
  if (tap) tap.answered = changed;
}
/** The next tap counts as a first one: the player has been shown what to press. */
export function forgetTaps(): void {
  taps = [];
  known = [];
}

/** Runs the listeners of a tap, unless it is a second one that would do what the first hasn't offered: see docs/press.md. */
export function tapped(listeners: () => void, tap?: Tap): void {
  if (!tap) {
    press(listeners);
    return;
  }
  const part = tap.hearer as GObject | null;
  const isNear = (each: Last): boolean => {
    const far = Math.hypot(each.x - tap.x, each.y - tap.y);
    return far < BESIDE || (far < NEAR && each.covers(tap));
  };
  const last = taps.findLast(isNear);
  const { now } = timer;
  // where nobody hears it, as while a lesson still holds its button back, nothing was offered
  if (!part || isUnseen(part) || (last && isStray(part, last))) {
    if (last && now - last.touched <= DRUM) last.drummed = now;
    if (last) last.touched = now;
    return;
  }
  known = [meaningOf(part), ...known].slice(0, 4);
  const own = {
    ...tap,
    offer: offerOf(part),
    covers: areaOf(part),
    time: now,
    answered: now,
    touched: now,
    drummed: 0,
  };
  taps = [...taps.filter((each) => !isNear(each) && now - each.touched <= DRUM), own];
  changed = now;
  // somebody may have tapped there again meanwhile, and was kept waiting
  press(listeners, () => changes(taps.findLast(isNear)));
}

function areaOf(part: GObject): (tap: Tap) => boolean {
  const from = part.localToGlobal();
  const to = part.localToGlobal(part.width, part.height);
  return ({ x, y }) => !(part instanceof GButton) || (x > from.x && x < to.x && y > from.y && y < to.y);
}
const isUnseen = (part: GObject): boolean => timer.now - seenSince(part) < GLANCE && !isFree(part) && !isChoice(part);
function isStray(part: GObject, last: Last): boolean {
  const { now } = timer;
  const pause = part instanceof GButton ? part.pause : 0;
  if (now - Math.max(last.touched, last.answered) >= (pause || REST)) return false;
  if (offerOf(part) === last.offer) return !!pause && now - Math.max(last.answered, last.drummed) < Seen.deed;
  // he means what lies beside the first, which is still there
  if (offerOf(stage.hearerAt(last.x, last.y) as GObject | null) === last.offer) return false;
  if (pause) return true;
  if (isFree(part)) return now - last.time <= DRUM || now - changed < Seen.free;
  // buying, closing what it has brought, and buying again, but not following somebody, ending that, and following him again
  const isKnown = known.includes(meaningOf(part)) && !!last.hearer && isFree(last.hearer as GObject);
  const kind = isKnown ? 'known' : part !== last.hearer && isChoice(part) ? 'choice' : 'deed';
  return now - last.touched <= DRUM || now - Math.max(changed, last.drummed) < Seen[kind];
}
