import { Container } from 'pixi.js';
import { contain } from './contain';
import { EventDispatcher, type Subscription } from './EventDispatcher';
import { timer } from './Timer';

export type PointerType = 'down' | 'move' | 'up' | 'click' | 'cancel';

/** What listeners of presses receive; `stopped` keeps it from rising further. */
export interface PointerEvent2D {
  type: PointerType;
  target: PointerTarget;
  stageX: number;
  stageY: number;
  touchId: number;
  /** Where the press of a click began: the finger may have slipped since. */
  from?: PointerTarget;
  stopped?: boolean;
}

/** A tap, and who hears of it. */
export interface Tap {
  hearer: PointerTarget | null;
  x: number;
  y: number;
}

/** What the stage needs of the objects on it. */
export interface PointerTarget extends EventDispatcher {
  readonly parent: PointerTarget | null;
  bubble(event: PointerEvent2D): void;
}

interface Root extends PointerTarget {
  hit(x: number, y: number): PointerTarget | null;
  setXY(x: number, y: number): void;
  setSize(width: number, height: number): void;
}

const WIDTH = 720;
const HEIGHT = 1280;
/** So far a finger may slip while it presses. On a narrow phone this is less than 2 mm. */
export const SLIP = 16;

/**
 * The design space: 720 wide, on taller screens higher than 1280. Presses are routed on the object tree, so tests
 * click without a browser.
 */
export class Stage extends EventDispatcher {
  readonly view = new Container();
  /** Tools for maps make it wider. */
  width = WIDTH;
  height = HEIGHT;
  /** Page pixels for each design unit. */
  scale = 1;
  /** Where the design space begins in the page, in page pixels. */
  left = 0;
  top = 0;
  /** How often the design space fits into the page from left to right. */
  reach = 1;
  private lifted = 0;
  private isOpened = false;
  private isDark = false;
  /** Height of the band beside a phone's notch, which the interface leaves free. */
  inset = 0;
  /** Whether the page can be seen. */
  isVisibility = true;
  root!: Root;
  private pressed: PointerTarget | null = null;
  /** Whether it is a finger that presses: unlike a mouse it never lies still. */
  isFinger = false;
  /** Where the finger is, or was last. */
  finger = { stageX: 0, stageY: 0 };
  /** Where it came down. */
  private began = { stageX: 0, stageY: 0 };
  /** When the finger did what is told now: a busy page hears of it late, and of much at once. */
  fingerTime = 0;
  /** Runs the listeners of a click. The game notes what they ask for, and ignores some taps. */
  within = (listeners: () => void, _tap?: Tap): void => listeners();

  fit(pageWidth: number, pageHeight: number): void {
    const { width } = this;
    // lower pages leave room at the sides: windows need the design's height, or lose their titles and buttons
    const isTall = width === WIDTH && pageWidth / pageHeight <= WIDTH / HEIGHT;
    this.height = isTall ? Math.round((WIDTH * pageHeight) / pageWidth) : HEIGHT;
    this.scale = Math.min(pageWidth / width, pageHeight / this.height);
    this.left = Math.round((pageWidth - width * this.scale) / 2);
    this.top = Math.round((pageHeight - this.height * this.scale) / 2);
    this.reach = pageWidth / (width * this.scale);
    this.view.scale.set(this.scale);
    this.view.position.set(this.left, this.top);
    this.lifted = 0;
    this.root?.setXY(0, this.inset);
    this.root?.setSize(this.width, this.height - this.inset);
    this.event('resize');
  }

  /** The whole game listens here: an error in one part must not stop the others. */
  protected override callListener(subscription: Subscription, data: unknown[]): void {
    contain(() => super.callListener(subscription, data));
  }

  /** Moves all up by page pixels from where it usually is, while a keyboard takes the lower part of the page. */
  lift(by: number): void {
    this.top += this.lifted - by;
    this.lifted = by;
    this.view.position.y = this.top;
  }

  /** On wide pages the 3D world may fill the room at the sides. */
  get isOpen(): boolean {
    return this.isOpened;
  }
  set isOpen(isOpen: boolean) {
    if (isOpen === this.isOpened) return;
    this.isOpened = isOpen;
    this.event('open');
  }

  /** A window has darkened the stage, so the room at its sides is darkened, too. */
  get isShaded(): boolean {
    return this.isDark;
  }
  set isShaded(isShaded: boolean) {
    if (isShaded === this.isDark) return;
    this.isDark = isShaded;
    this.event('shade');
  }

  /** A place in the page in design units. */
  fromPage(x: number, y: number): { x: number; y: number } {
    return { x: (x - this.left) / this.scale, y: (y - this.top) / this.scale };
  }

  /** Whether a finger is down, and may still click. */
  get isPressed(): boolean {
    return !!this.pressed;
  }
  /** Called when a press has become a scroll or drag: then it isn't a click. */
  cancelClick(): void {
    const pressed = this.pressed;
    this.pressed = null;
    pressed?.bubble({ type: 'cancel', target: pressed, stageX: 0, stageY: 0, touchId: 0 });
  }

  /** Who holds something waits for `up`, who looks where a press began, for `press`. */
  pointer(type: 'down' | 'move' | 'up', stageX: number, stageY: number, touchId = 0, fingerTime = timer.now): void {
    this.fingerTime = fingerTime;
    this.finger = { stageX, stageY };
    // moves go to the pressed object, so nothing needs to be searched
    const target = (type !== 'move' && this.root.hit(stageX, stageY)) || this.root;
    const event: PointerEvent2D = { type, target, stageX, stageY, touchId };
    if (type === 'down') {
      this.pressed = target;
      this.began = this.finger;
    }
    target.bubble(event);
    this.event(type, event);
    if (type !== 'up') return;
    this.event('press', { ...event, ...this.began });
    const pressed = this.pressed;
    this.pressed = null;
    const clicked = pressed && commonAncestor(target, pressed);
    if (!clicked) return;
    const tap = { hearer: hearerOf(clicked), x: stageX, y: stageY };
    this.within(() => clicked.bubble({ ...event, type: 'click', target: clicked, from: pressed }), tap);
  }

  /** Who would hear of a tap there. */
  hearerAt(x: number, y: number): PointerTarget | null {
    const target = this.root.hit(x, y);
    return target && hearerOf(target);
  }

  /**
   * The phone has taken the finger, or it only rests: it lets go of what it holds, and has pressed nothing. Who waits for
   * `up` hears of it as `cancel`.
   */
  letGo(stageX: number, stageY: number, touchId = 0, fingerTime = timer.now): void {
    this.fingerTime = fingerTime;
    this.cancelClick();
    const target = this.root.hit(stageX, stageY) ?? this.root;
    this.event('up', { type: 'cancel', target, stageX, stageY, touchId } satisfies PointerEvent2D);
  }

  /** Presses the middle of an object, for tests and tools. */
  click(object: {
    width: number;
    height: number;
    localToGlobal(x: number, y: number): { x: number; y: number };
  }): void {
    const { x, y } = object.localToGlobal(object.width / 2, object.height / 2);
    this.pointer('down', x, y);
    this.pointer('up', x, y);
  }
}

/** When a finger slips from a label to its button, the nearest object that contains both is clicked. */
function commonAncestor(a: PointerTarget, b: PointerTarget): PointerTarget | null {
  const above = new Set<PointerTarget>();
  for (let each: PointerTarget | null = a; each; each = each.parent) above.add(each);
  for (let each: PointerTarget | null = b; each; each = each.parent) if (above.has(each)) return each;
  return null;
}

/** The nearest object that does something when this one is clicked. */
function hearerOf(clicked: PointerTarget): PointerTarget | null {
  let hearer: PointerTarget | null = clicked;
  while (hearer && !hearer.hasListener('click')) hearer = hearer.parent;
  return hearer;
}

export const stage = new Stage();
