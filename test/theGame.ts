/** The game as functions see it that visits run on the page: `page.evaluate(() => theGame.Cache.handup.id)`. */
import type { Page } from 'playwright-core';
import type { Caches } from '#core/cache/Cache';
import type { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';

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
  /** Whether a tab's button is pressed in. */
  selected?: boolean;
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
  /** Lets it stand still for a moment, or until the next look: what was found stays where it is until it is pressed. */
  rest(): void;
}
/** A screen or a window. */
interface View {
  isShow: boolean;
  tabs?: { types: PanelType[]; curType: PanelType; buttons: { getChildAt(index: number): Thing } };
  x: number;
  y: number;
  width: number;
  height: number;
}
/** What opens screens, and knows which are open. */
interface Views {
  hideView(module: ModuleType | null, panel?: PanelType | null): void;
  showView(module: ModuleType | null, panel?: PanelType | null, data?: object | null): void;
  closeAll(): void;
  getView(key: number): View;
  isShow(key: number): boolean;
}
declare global {
  var ViewManager: Views;
  /** All that the game publishes, and what visits bring along. */
  var theGame: { Cache: Caches; root: Thing } & Brought;
  /** Answered by the process that plays the visit, where the server runs as well. */
  var serverIsFree: () => Promise<void>;
}

/**
 * Milliseconds by which a frame moves a hurried game on. It never makes longer steps, not even on a busy machine, so
 * whatever appears for a moment is there for as many frames as always.
 */
const STEP = 100;
/** Milliseconds for which it stands still at most: on a busy machine a press needs seconds to arrive. */
const REST = 3000;
/**
 * Milliseconds by which it runs ahead of its server, which nobody can hurry. Then it waits until the server has come so
 * far: while that is busy, the game would take it for dead and connect anew.
 */
const LEAD = 1000;

/** Runs on each page before the game does. */
function bring([STEP, REST, LEAD]: [number, number, number]): void {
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
  let [last, ahead, lead, isHurried, restsUntil] = [0, 0, 0, false, 0];
  const gain = (time: number): void => {
    ahead += time;
    if (lead < LEAD && lead + time >= LEAD) void serverIsFree().then(() => (lead = 0));
    lead += time;
  };
  globalThis.requestAnimationFrame = (run) =>
    frame(function next(time) {
      // all that runs in a frame is told the same time
      const passed = time - last;
      if (passed && lead >= LEAD) {
        frame(next);
        return;
      }
      if (isHurried) gain(passed && Math.max(0, STEP - passed));
      else if (time < restsUntil) ahead -= passed;
      if (passed) isHurried = false;
      last = time;
      run(time + ahead);
    });
  const hurry = (): void => {
    isHurried = true;
    restsUntil = 0;
  };
  const rest = (): void => {
    isHurried = false;
    restsUntil = performance.now() + REST;
  };
  globalThis.theGame = Object.assign(globalThis as never, { parts, middleOf, takesPress, hurry, rest });
}
/** Puts what visits bring along on each document that the page will load. */
export async function equip(page: Page): Promise<void> {
  await page.exposeFunction('serverIsFree', () => {});
  await page.addInitScript(bring, [STEP, REST, LEAD] as [number, number, number]);
}
