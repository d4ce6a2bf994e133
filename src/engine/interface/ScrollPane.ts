import { Container } from 'pixi.js';
import { type PointerEvent2D, stage } from '../stage/Stage';
import { timer } from '../stage/Timer';
import { Tween } from '../stage/Tween';
import type { GComponent } from './GComponent';

/** A finger may move this far before a press becomes a scroll. */
const SLACK = 10;
const FRICTION = 0.94;
const BEYOND_EDGE = 0.4;
const SLOWEST = 0.4;

export type ScrollAxis = 'x' | 'y' | 'both';

/** Scrolls a component's children by touch and wheel, with inertia, bounce and optional pages. */
export class ScrollPane {
  touchEffect = true;
  /** Comes to rest on whole pages of the owner's size. */
  pageMode = false;
  /** Distance of one step of `scrollLeft` and the others; 0 takes the owner's size. */
  step = 0;
  contentWidth = 0;
  contentHeight = 0;
  /** Brings the content's size up to date; lists measure their own way. */
  measure: () => void = () => this.measureChildren();
  private x = 0;
  private y = 0;
  private speedX = 0;
  private speedY = 0;
  private press?: { event: PointerEvent2D; x: number; y: number; scrolling: boolean };

  constructor(
    private readonly owner: GComponent,
    readonly axis: ScrollAxis,
  ) {
    owner.holder = new Container();
    // children that were there before move along
    for (const child of owner.children) owner.holder.addChild(child.display);
    owner.display.addChild(owner.holder);
    owner.opaque = true;
    owner.clipped = true;
    owner.scrollPane = this;
    owner.on('down', this, this.onDown);
    owner.on('leaveStage', this, this.rest);
  }

  get posX(): number {
    return this.x;
  }
  set posX(value: number) {
    this.setPos(value, this.y);
  }
  get posY(): number {
    return this.y;
  }
  set posY(value: number) {
    this.setPos(this.x, value);
  }
  get maxX(): number {
    return Math.max(0, this.contentWidth - this.owner.width);
  }
  get maxY(): number {
    return Math.max(0, this.contentHeight - this.owner.height);
  }
  get atEnd(): boolean {
    return this.axis === 'x' ? this.x >= this.maxX - 1 : this.y >= this.maxY - 1;
  }
  get isScrolling(): boolean {
    return !!this.press?.scrolling;
  }

  setPos(x: number, y: number, animate = false): void {
    this.rest();
    const to = { x: within(x, this.maxX), y: within(y, this.maxY) };
    if (!animate) {
      this.move(to.x, to.y);
      return;
    }
    const from = { x: this.x, y: this.y };
    const tween = Tween.to(from, to, 300, 'cubicOut', () => this.owner.event('scrollEnd'));
    tween.onUpdate = () => this.move(from.x, from.y);
    this.gliding = tween;
  }
  private gliding?: Tween;

  scrollLeft(steps = 1, animate = false): void {
    this.scrollBy(-steps, 0, animate);
  }
  scrollRight(steps = 1, animate = false): void {
    this.scrollBy(steps, 0, animate);
  }
  scrollUp(steps = 1, animate = false): void {
    this.scrollBy(0, -steps, animate);
  }
  scrollDown(steps = 1, animate = false): void {
    this.scrollBy(0, steps, animate);
  }
  scrollTop(animate = false): void {
    this.setPos(this.x, 0, animate);
  }
  scrollBottom(animate = false): void {
    this.measure();
    this.setPos(this.x, this.maxY, animate);
  }
  private scrollBy(stepsX: number, stepsY: number, animate: boolean): void {
    const width = this.step || this.owner.width;
    const height = this.step || this.owner.height;
    this.setPos(this.x + stepsX * width, this.y + stepsY * height, animate);
  }

  contentChanged(): void {
    timer.callLater(this, this.remeasure);
  }
  /** Keeps the place within what is there. */
  resized(): void {
    if (!this.press && !this.gliding) this.move(within(this.x, this.maxX), within(this.y, this.maxY));
  }

  wheel(distance: number): void {
    if (!this.touchEffect) return;
    if (this.axis === 'x') this.setPos(this.x + distance, this.y);
    else this.setPos(this.x, this.y + distance);
  }

  private remeasure(): void {
    this.measure();
    this.resized();
  }
  private measureChildren(): void {
    const shown = this.owner.children.filter((child) => child.display.visible);
    this.contentWidth = Math.max(0, ...shown.map((child) => child.x + child.width));
    this.contentHeight = Math.max(0, ...shown.map((child) => child.y + child.height));
  }

  private move(x: number, y: number): void {
    if (x === this.x && y === this.y) return;
    this.x = x;
    this.y = y;
    this.owner.holder.position.set(-Math.round(x), -Math.round(y));
    this.owner.event('scroll');
  }
  private rest(): void {
    this.gliding?.stop();
    this.gliding = undefined;
    timer.clear(this, this.glide);
  }

  private onDown(event: PointerEvent2D): void {
    if (!this.touchEffect) return;
    this.rest();
    this.press = { event, x: this.x, y: this.y, scrolling: false };
    this.speedX = this.speedY = 0;
    stage.on('move', this, this.onMove);
    stage.once('up', this, this.onUp);
  }

  private onMove(event: PointerEvent2D): void {
    const press = this.press!;
    const distanceX = this.axis === 'y' ? 0 : event.stageX - press.event.stageX;
    const distanceY = this.axis === 'x' ? 0 : event.stageY - press.event.stageY;
    if (!press.scrolling) {
      if (Math.hypot(distanceX, distanceY) < SLACK) return;
      press.scrolling = true;
      stage.cancelClick();
    }
    const x = resist(press.x - distanceX, this.maxX);
    const y = resist(press.y - distanceY, this.maxY);
    this.speedX = x - this.x;
    this.speedY = y - this.y;
    this.move(x, y);
  }

  private onUp(): void {
    stage.off('move', this, this.onMove);
    const scrolled = this.press?.scrolling;
    this.press = undefined;
    if (!scrolled) return;
    if (this.pageMode) {
      const width = this.owner.width;
      const height = this.owner.height;
      const x = Math.round((this.x + this.speedX * 8) / width) * width;
      const y = Math.round((this.y + this.speedY * 8) / height) * height;
      this.setPos(x, y, true);
    } else timer.frameLoop(1, this, this.glide);
  }

  private glide(): void {
    this.speedX *= FRICTION;
    this.speedY *= FRICTION;
    const x = this.x + this.speedX;
    const y = this.y + this.speedY;
    const inside = x >= 0 && y >= 0 && x <= this.maxX && y <= this.maxY;
    if (inside && Math.hypot(this.speedX, this.speedY) > SLOWEST) this.move(x, y);
    else this.setPos(x, y, true);
  }
}

const within = (value: number, max: number): number => Math.min(max, Math.max(0, value));

/** Beyond the edges the content follows the finger only in part. */
function resist(value: number, max: number): number {
  if (value < 0) return value * BEYOND_EDGE;
  return value > max ? max + (value - max) * BEYOND_EDGE : value;
}
