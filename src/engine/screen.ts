import { Texture, unsafeEvalSupported, WebGLRenderer } from 'pixi.js';
import 'pixi.js/filters';
import { GComponent } from './interface/GComponent';
import type { GObject } from './interface/GObject';
import { root } from './interface/GRoot';
import { GTextInput } from './interface/GTextInput';
import type { ScrollPane } from './interface/ScrollPane';
import { Glyphs } from './stage/Glyphs';
import { GreyTwins } from './stage/GreyTwins';
import { Icons } from './stage/Icons';
import { Pace } from './stage/Pace';
import { stage } from './stage/Stage';
import { timer } from './stage/Timer';
import { Tween } from './stage/Tween';
import { tellPrecision } from './stage/tellPrecision';
import { device } from './world/drawing/Device';

/** More pixels per unit than this take time without being visible. */
const FINEST = 2;
const fineness = (): number => Math.min(devicePixelRatio, FINEST);
/** After a longer pause, such as a sleeping tab, the game continues instead of catching up. */
const LONGEST_STEP = 100;
/** Milliseconds after the start in which files load and nothing moves. */
const CALM = 3000;
/** Milliseconds that a browser gets to restore the graphics context. Time in a hidden page doesn't count. */
const AWAY = 5000;
/** Pixels between the text field and the keyboard. */
const BESIDE_FIELD = 12;
const KEYBOARD = 1000;
/** A finger that hasn't moved by so many design pixels for so many milliseconds only rests on the screen. */
const [STRAY, RESTING] = [10, 300];

declare global {
  /** Milliseconds between two drawn frames. Tests set it, since they play the game without looking at it. */
  var drawEvery: number | undefined;
}

/** The page's one drawing surface: interface and 3D scenes share its context, one loop drives both. */
class Screen {
  renderer!: WebGLRenderer;
  /** Some hosts offer this version though it doesn't work there. */
  useWebGL2 = true;
  /** The graphics context didn't come back: nothing can be drawn any more. */
  lost: () => void = () => {};
  /** Called before each drawing. */
  prepare: () => void = () => {};
  /** The size of the page when the game was fitted into it. */
  private size = { width: 0, height: 0 };
  private readonly pace = new Pace();
  private last = 0;
  private drawn = 0;

  /** Returns false when the browser has no usable graphics. */
  async open(): Promise<boolean> {
    const canvas = document.createElement('canvas');
    const wanted = { alpha: false, antialias: true, depth: true, stencil: true, powerPreference: 'high-performance' };
    // ours and not PixiJS' own, which comes without depth for the 3D scenes; version 2 also smooths edges in filters
    const context = (this.useWebGL2 && canvas.getContext('webgl2', wanted)) || canvas.getContext('webgl', wanted);
    if (!context) return false;
    tellPrecision(context as WebGLRenderingContext);
    // PixiJS writes code for itself, which the page's host may forbid
    if (!unsafeEvalSupported()) await import('pixi.js/unsafe-eval');
    this.renderer = new WebGLRenderer();
    await this.renderer.init({
      canvas,
      context: context as WebGL2RenderingContext,
      antialias: canvas.getContext('webgl2') !== null,
      width: innerWidth,
      height: innerHeight,
      resolution: fineness(),
      autoDensity: true,
      background: '#000000',
      skipExtensionImports: true,
    });
    document.body.appendChild(canvas);
    device.init(this.renderer);
    GreyTwins.renderer = this.renderer;
    // compiled now, or the first screen with a locked button would wait for it
    timer.once(CALM, GreyTwins, () => GreyTwins.of(Texture.WHITE));
    this.renderer.runners.contextChange.add({
      contextChange: () => {
        // the renderer forgets only the first 16 pictures that were in use, and would never send the others again
        this.renderer.texture.resetState();
        GreyTwins.restore();
      },
    });
    this.fit();
    this.listen(canvas);
    requestAnimationFrame(this.frame);
    return true;
  }

  /** A page that becomes lower while somebody types has a keyboard on it: the game keeps its size and moves up. */
  private resized(): void {
    if (GTextInput.field && innerWidth === this.size.width && innerHeight < this.size.height) this.makeRoom();
    else this.fit();
  }
  private makeRoom(): void {
    // phones push the page up until the field can be seen, and some leave it there
    if (!GTextInput.field) scrollTo(0, 0);
    if (innerHeight >= this.size.height) return;
    // waits until the press that ended the typing has found its button; if the page stays low, it was resized
    if (!GTextInput.field) {
      timer.once(KEYBOARD, this, this.resized);
      return;
    }
    stage.lift(0);
    GTextInput.follow();
    const { top, bottom } = GTextInput.field.getBoundingClientRect();
    // of a high text field the upper part stays visible
    stage.lift(Math.max(0, Math.min(bottom + BESIDE_FIELD - innerHeight, top - BESIDE_FIELD)));
    GTextInput.follow();
  }

  private fit(): void {
    this.size = { width: innerWidth, height: innerHeight };
    this.renderer.resolution = fineness();
    this.renderer.resize(innerWidth, innerHeight);
    stage.fit(innerWidth, innerHeight);
    this.clip();
    const resolution = stage.scale * this.renderer.resolution;
    if (resolution !== Glyphs.resolution) Glyphs.reset(resolution);
    GTextInput.follow();
  }

  /** On wide screens everything but the 3D world is cut off at the stage's sides. */
  private clip(): void {
    const { left, top, isOpen } = stage;
    this.renderer.canvas.style.clipPath = (left || top) && !isOpen ? `inset(${top}px ${left}px)` : '';
  }

  private listen(canvas: HTMLCanvasElement): void {
    addEventListener('resize', () => this.resized());
    stage.on('typing', this, this.makeRoom);
    stage.on('open', this, this.clip);
    addEventListener('orientationchange', () => this.fit());
    document.addEventListener('visibilitychange', () => {
      stage.isVisibility = !document.hidden;
      stage.event('visibilitychange');
    });
    let finger: { id: number; x: number; y: number; movedAt: number } | undefined;
    const pointer = (type: 'down' | 'move' | 'up') => (event: PointerEvent) => {
      const { pointerId: id, isPrimary, pointerType, timeStamp } = event;
      const now = performance.now();
      const isOther = !!finger && finger.id !== id;
      // a palm doesn't end what a finger is doing; but the first one to touch is alone
      if (type === 'down' && isOther && now - finger!.movedAt < RESTING && !isPrimary) return;
      const isTaken = event.type === 'pointercancel';
      if (type !== 'down' && (isOther || (!finger && (isTaken || pointerType === 'touch')))) return;
      // counted from the page's edge, which a keyboard may have pushed out of sight; a finger that was taken is nowhere
      const { x, y } = (isTaken && finger) || stage.fromPage(event.pageX, event.pageY);
      if (type === 'down') {
        stage.isFinger = pointerType === 'touch';
        // an earlier finger may only rest on the phone's edge
        if (finger) stage.letGo(finger.x, finger.y, finger.id, timeStamp);
        finger = { id, x, y, movedAt: now };
      } else if (type === 'up') finger = undefined;
      else if (finger && Math.hypot(x - finger.x, y - finger.y) > STRAY) finger = { id, x, y, movedAt: now };
      // such as for the way to the phone's home screen
      if (isTaken) stage.letGo(x, y, id, timeStamp);
      else stage.pointer(type, x, y, id, timeStamp);
    };
    canvas.addEventListener('pointerdown', pointer('down'));
    // browsers end typing only after a finger's press, and some not at all; what it presses wants the whole text
    canvas.addEventListener('pointerup', ({ pointerType, pointerId }) => {
      if (pointerType === 'touch' && finger?.id === pointerId) GTextInput.endTyping();
    });
    addEventListener('pointermove', pointer('move'));
    addEventListener('pointerup', pointer('up'));
    addEventListener('pointercancel', pointer('up'));
    // hidden meanwhile: browsers would show a white page with a broken image
    const show = (visibility: string) => Object.assign(canvas.style, { visibility });
    canvas.addEventListener('webglcontextlost', () => {
      show('hidden');
      timer.once(AWAY, this, this.lost);
    });
    canvas.addEventListener('webglcontextrestored', () => {
      show('');
      timer.clear(this, this.lost);
    });
    canvas.addEventListener('contextmenu', (event) => event.preventDefault());
    canvas.addEventListener(
      'wheel',
      (event) => {
        const { x, y } = stage.fromPage(event.clientX, event.clientY);
        const panes: ScrollPane[] = [];
        for (let under: GObject | null = root.hit(x, y); under; under = under.parent)
          if (under instanceof GComponent && under.scrollPane) panes.push(under.scrollPane);
        // rows of a list may hold lists of their own, which lie crosswise
        const pane = panes.find(({ axis, maxY }) => axis !== 'x' && maxY) ?? panes.find(({ maxX }) => maxX);
        pane?.wheel(event.deltaY / stage.scale);
      },
      { passive: true },
    );
  }

  private readonly frame = (now: number): void => {
    requestAnimationFrame(this.frame);
    if (!this.pace.isDue(now)) return;
    // no event tells when a window is moved to a finer monitor
    if (fineness() !== this.renderer.resolution) this.fit();
    const step = Math.min(LONGEST_STEP, Math.max(0, now - this.last));
    this.last = now;
    Tween.advance(step);
    timer.advance(step);
    this.prepare();
    Glyphs.upload();
    Icons.upload();
    GreyTwins.upload();
    if (now - this.drawn < (globalThis.drawEvery ?? 0)) return;
    this.drawn = now;
    this.renderer.render(stage.view);
  };
}

export const screen = new Screen();
