import { contain } from './contain';
import { Ease, type EaseName } from './Ease';

type Numbers = Record<string, number>;

/** Moves numeric properties of an object to their ends. All living tweens advance with the engine's clock. */
export class Tween {
  private static readonly living = new Set<Tween>();

  timeScale = 1;
  onUpdate?: () => void;
  private from?: Numbers;
  private elapsed: number;

  private constructor(
    readonly target: object,
    private readonly to: Numbers,
    private readonly duration: number,
    private readonly ease: EaseName,
    private readonly done: (() => void) | undefined,
    delay: number,
  ) {
    this.elapsed = -delay;
    if (!delay) this.start();
    Tween.living.add(this);
  }

  static to<T extends object>(
    target: T,
    to: { [K in keyof T]?: T[K] },
    duration: number,
    ease: EaseName = 'linear',
    done?: () => void,
    delay = 0,
  ): Tween {
    return new Tween(target, to as Numbers, duration, ease, done, delay);
  }

  static clearAll(target: object): void {
    for (const tween of Tween.living) if (tween.target === target) tween.stop();
  }

  /** One that fails would do so in each frame, before all timers and the drawing, so it ends. */
  static advance(milliseconds: number): void {
    for (const tween of [...Tween.living])
      if (Tween.living.has(tween) && !contain(() => tween.step(milliseconds))) tween.stop();
  }

  /** Leaves the object where it is; the end handler does not run. */
  stop(): void {
    Tween.living.delete(this);
  }

  /** Jumps to the end and runs the end handler. */
  complete(): void {
    if (Tween.living.has(this)) this.step(Number.POSITIVE_INFINITY);
  }

  /** The start is read when the delay is over: other tweens may still move the object until then. */
  private start(): void {
    const target = this.target as Numbers;
    this.from = {};
    for (const name in this.to) this.from[name] = target[name]!;
  }

  private step(milliseconds: number): void {
    this.elapsed += milliseconds * this.timeScale;
    if (this.elapsed < 0) return;
    if (!this.from) this.start();
    const target = this.target as Numbers;
    const share = this.duration > 0 ? Math.min(1, this.elapsed / this.duration) : 1;
    const eased = Ease[this.ease](share);
    for (const name in this.to) {
      const from = this.from![name]!;
      target[name] = eased === 1 ? this.to[name]! : from + (this.to[name]! - from) * eased;
    }
    this.onUpdate?.();
    if (share === 1 && Tween.living.delete(this)) this.done?.();
  }
}
