/** The game as functions see it that visits run on the page: `page.evaluate(() => theGame.Cache.handup.id)`. */
import type { Caches } from '#core/cache/Cache';

/** A part of the interface. */
export interface Thing {
  name: string;
  text?: string;
  url?: string;
  visible: boolean;
  internalVisible: boolean;
  touchable: boolean;
  width: number;
  height: number;
  parent: Thing | null;
  /** Set while a button waits for an answer and ignores presses. */
  isDeaf?: boolean;
  /** Set on the card of a hero who can't be chosen. */
  lock?: boolean;
  /** How full a bar is. */
  value?: number;
  /** The place that the tutorial lights. */
  hole?: { x: number; y: number; width: number; height: number };
  children?: Thing[];
  /** Those that exist by now: asking for `children` makes the rows that a list would only make later. */
  made?: Thing[];
  display: { toGlobal(place: Place): Place };
  localToGlobal(x: number, y: number): Place;
  hit(x: number, y: number): Thing | null;
}
export interface Place {
  x: number;
  y: number;
}
/** What a player looks for: a part by its name, or one that shows a text. */
export interface Sought {
  name?: string;
  text?: string;
  /** The text isn't only a part of what it shows. */
  isWhole?: boolean;
}

/** What visits bring along. */
interface Brought {
  /** All that fits of what can be seen, the topmost first. */
  parts(sought?: Sought, from?: Thing): Thing[];
  /** The middle of a part on the page. */
  middleOf(part: Thing): Place;
  /** Whether a press on its middle would reach it, or a part of it. */
  takesPress(part: Thing): boolean;
  /** Lets the game's time run fast until the next frame. Who waits for something calls it at each look. */
  hurry(): void;
}
declare global {
  /** All that the game publishes, and what visits bring along. */
  var theGame: { Cache: Caches; root: Thing } & Brought;
}

/**
 * Milliseconds by which a frame moves a hurried game on. It never makes longer steps, not even on a busy machine, so
 * whatever appears for a moment is there for as many frames as always.
 */
export const STEP = 100;

/** Runs on each page before the game does. */
export function bring(step: number): void {
  const parts: Brought['parts'] = ({ name, text = '', isWhole } = {}, from = theGame.root) => {
    const found: Thing[] = [];
    // the last one is drawn on top
    const left = from ? [from] : [];
    for (let thing = left.pop(); thing; thing = left.pop()) {
      if (!thing.visible || !thing.internalVisible) continue;
      left.push(...(thing.made ?? []));
      const fits = name ? thing.name === name : isWhole ? thing.text === text : !text || thing.text?.includes(text);
      if (fits) found.push(thing);
    }
    return found;
  };
  const middleOf: Brought['middleOf'] = ({ display, width, height }) =>
    display.toGlobal({ x: width / 2, y: height / 2 });
  const takesPress: Brought['takesPress'] = (part) => {
    const { x, y } = part.localToGlobal(part.width / 2, part.height / 2);
    let hit = theGame.root.hit(x, y);
    while (hit && hit !== part) hit = hit.parent;
    return !!hit;
  };

  const frame = requestAnimationFrame;
  let [last, ahead, isHurried] = [0, 0, false];
  globalThis.requestAnimationFrame = (run) =>
    frame((time) => {
      if (time !== last && isHurried) ahead += Math.max(0, step - (time - last));
      if (time !== last) isHurried = false;
      last = time;
      run(time + ahead);
    });
  const hurry = (): void => void (isHurried = true);
  globalThis.theGame = Object.assign(globalThis as never, { parts, middleOf, takesPress, hurry });
}
