import { stage } from '../stage/Stage';

/** The speed at release is that of the last moments before it, in milliseconds. */
const RECENT = 80;
const SHORTEST = 16;
/** Time in which the speed falls to a third: alike at every frame rate. */
const FADING = 325;
const FADING_BEYOND_EDGE = 45;
/** Units for each millisecond at which a movement counts as ended. */
const SLOWEST = 0.02;
/** From here on a finger that comes down wants to stop it. */
const SWIFT = 0.3;

/** How a scrolled surface runs on when the finger has left it. */
export class Momentum {
  private speedX = 0;
  private speedY = 0;
  private trail: { x: number; y: number; time: number }[] = [];

  get isMoving(): boolean {
    return Math.hypot(this.speedX, this.speedY) > SLOWEST;
  }

  get isSwift(): boolean {
    return Math.hypot(this.speedX, this.speedY) > SWIFT;
  }

  /** Remembers where the finger is. */
  note(x: number, y: number): void {
    const { fingerTime: time } = stage;
    // the last moments and one place before them: slow devices tell only one in each frame
    const before = this.trail.findLastIndex((point) => time - point.time >= RECENT);
    this.trail = [...this.trail.slice(Math.max(0, before)), { x, y, time }];
  }

  release(alongX: boolean, alongY: boolean): void {
    const { trail } = this;
    const { fingerTime: now } = stage;
    this.trail = [];
    const last = trail.at(-1);
    const start = trail.findIndex((point) => now - point.time < RECENT);
    // a finger that rested before it let go gives no speed
    if (!last || start < 0) return;
    const isTooShort = trail[start] === last || now - trail[start]!.time < SHORTEST;
    const first = trail[isTooShort && start ? start - 1 : start]!;
    const time = Math.max(SHORTEST, now - first.time);
    if (alongX) this.speedX = (first.x - last.x) / time;
    if (alongY) this.speedY = (first.y - last.y) / time;
  }
  stop(): void {
    this.speedX = this.speedY = 0;
    this.trail = [];
  }

  advance(x: number, y: number, milliseconds: number): { x: number; y: number } {
    const time = FADING * (1 - Math.exp(-milliseconds / FADING));
    const next = { x: x + this.speedX * time, y: y + this.speedY * time };
    this.fade(milliseconds, FADING);
    return next;
  }
  /** Beyond an edge it slows down quickly. */
  brake(milliseconds: number): void {
    this.fade(milliseconds, FADING_BEYOND_EDGE);
  }
  /** Where it would come to rest. */
  target(x: number, y: number): { x: number; y: number } {
    return { x: x + this.speedX * FADING, y: y + this.speedY * FADING };
  }

  private fade(milliseconds: number, time: number): void {
    const factor = Math.exp(-milliseconds / time);
    this.speedX *= factor;
    this.speedY *= factor;
  }
}
