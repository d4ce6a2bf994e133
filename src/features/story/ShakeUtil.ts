import type { GComponent } from '#engine/interface/GComponent';
import { GGraph } from '#engine/interface/GGraph';
import type { GObject } from '#engine/interface/GObject';
import { root } from '#engine/interface/GRoot';
import { Tween } from '#engine/stage/Tween';

/** Pixels to the side, four times over: it ends where it began. */
const SWINGS = [-10, 10, -8, 8, -5, 5];
const ROUNDS = 4;
/** Milliseconds of the first swing; each of the others takes a frame. */
const SWING = 100;
/** Milliseconds in which the screen brightens, and dims again. */
const FLICKER = 150;
/** A soft light over the whole scene, whatever the screen's shape. */
const FLASH = { color: '#ffe0b0', alpha: 0, bright: 0.5 };
const [APPEARS, CLEARS] = [1500, 300];

/** Effects on the whole screen while a plot is told. */
export class ShakeUtil {
  static readonly inst = new ShakeUtil();

  private steps: number[] = [];
  private shaken?: { target: GObject; x: number; y: number };
  private swinging?: Tween;
  /** Milliseconds that the next swing takes. */
  private time = 0;
  private readonly flash = new GGraph();
  private flickered?: () => void;

  private constructor() {
    this.flash.color = FLASH.color;
    this.flash.touchable = false;
  }

  shake(target: GObject = root, time = SWING): void {
    if (this.shaken) return;
    this.shaken = { target, x: target.x, y: target.y };
    this.steps = Array.from({ length: ROUNDS }, () => SWINGS).flat();
    this.time = time;
    this.swing(target);
  }
  private swing(target: GObject): void {
    const way = this.steps.shift();
    if (!way) {
      this.shaken = undefined;
      return;
    }
    this.swinging = Tween.to(target, { x: target.x + way }, this.time, 'linear', () => {
      this.clearShake();
      this.swing(target);
    });
  }
  /** Ends the present swing where it is. */
  clearShake(): void {
    this.swinging?.stop();
    this.time = 0;
  }
  /** Puts back what is being shaken. */
  stopShake(): void {
    if (!this.shaken) return;
    const { target, x, y } = this.shaken;
    this.shaken = undefined;
    this.clearShake();
    target.setXY(x, y);
  }

  /** Lets the view brighten and dim once, below its topmost part. What is asked for meanwhile ends with the first. */
  flicker(view: GComponent, complete?: () => void): void {
    const { flash } = this;
    this.flickered = complete ?? this.flickered;
    if (flash.parent) return;
    flash.setSize(view.width, view.height);
    flash.alpha = FLASH.alpha;
    view.addChildAt(flash, view.numChildren - 1);
    Tween.to<GObject>(flash, { alpha: FLASH.bright }, FLICKER, 'linear', () =>
      Tween.to<GObject>(flash, { alpha: FLASH.alpha }, FLICKER, 'linear', () => {
        const { flickered } = this;
        this.clearFlicker();
        flickered?.();
      }),
    );
  }
  clearFlicker(): void {
    this.flickered = undefined;
    Tween.clearAll(this.flash);
    this.flash.removeFromParent();
  }

  /** Lets a picture come out of the dark. */
  shade(target: GObject, complete?: () => void): void {
    target.alpha = 0;
    Tween.to(target, { alpha: 0.6 }, APPEARS, 'linear', () =>
      Tween.to(target, { alpha: 1 }, CLEARS, 'linear', complete),
    );
  }
}
