import { Container } from 'pixi.js';
import { type PointerEvent2D, SLIP, stage } from '../stage/Stage';
import { timer } from '../stage/Timer';
import { Tween } from '../stage/Tween';
import type { GComponent } from './GComponent';
import { Momentum } from './Momentum';

/** Beyond the edges the content follows the finger only in part. */
const BEYOND_EDGE = 0.4;
const GLIDE = 300;

export type ScrollAxis = 'x' | 'y' | 'both';

/** Scrolls a component's children by touch and wheel, with inertia, bounce and optional pages. */
export class ScrollPane {
  touchEffect = true;
  /** Comes to rest on whole pages of the owner's size. */
  pageMode = false;
  /** Distance of one step of `scrollLeft` and the others; 0 takes the owner's size. */
  step = 0;
  /** The content repeats without end, so there are no edges. */
  isEndless = false;
  contentWidth = 0;
  contentHeight = 0;
  /** Brings the content's size up to date; lists measure their own way. */
  measure: () => void = () => this.measureChildren();
  /** Lists make all their rows before code scrolls to a place. */
  complete: () => void = () => {};
  private x = 0;
  private y = 0;
  private readonly momentum = new Momentum();
  private press?: { event: PointerEvent2D; x: number; y: number; scrolling: boolean; stops: boolean };
  /** A movement that the code asked for, or back from beyond an edge. */
  private gliding?: { tween: Tween; at: { x: number; y: number } };

  constructor(
    private readonly owner: GComponent,
    readonly axis: ScrollAxis,
  ) {
    owner.clipped = false;
    // scrolling moves the whole group instead of each child
    owner.holder = new Container({ isRenderGroup: true });
    // such a group can't be masked itself
    owner.viewport = owner.display.addChild(new Container());
    owner.viewport.addChild(owner.holder);
    // children that were there before are moved into the group
    for (const child of owner.children) owner.holder.addChild(child.display);
    owner.opaque = true;
    owner.clipped = true;
    owner.scrollPane = this;
    owner.on('down', this, this.onDown);
    owner.on('cancel', this, this.onCancel);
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

  setPos(x: number, y: number, animate = false): void {
    this.rest();
    if (x > 0 || y > 0) this.complete();
    const to = this.inside(x, y);
    if (!animate) {
      this.move(to.x, to.y);
      return;
    }
    const at = { x: this.x, y: this.y };
    const tween = Tween.to(at, to, GLIDE, 'cubicOut', () => {
      this.gliding = undefined;
      this.owner.event('scrollEnd');
      this.comeBack();
    });
    tween.onUpdate = () => this.move(at.x, at.y);
    this.gliding = { tween, at };
  }

  scrollLeft(steps = 1, animate = false): void {
    this.scrollRight(-steps, animate);
  }
  scrollRight(steps = 1, animate = false): void {
    this.setPos(this.x + steps * (this.step || this.owner.width), this.y, animate);
  }
  scrollTop(animate = false): void {
    this.setPos(this.x, 0, animate);
  }
  scrollBottom(animate = false): void {
    this.measure();
    this.setPos(this.x, this.maxY, animate);
    // rows of virtual lists are measured when they come into view, so the end may move: tried a few times
    for (let tries = 0; !animate && this.y < this.maxY && tries < 5; tries++) this.setPos(this.x, this.maxY);
  }

  contentChanged(): void {
    timer.callLater(this, this.remeasure);
  }
  /** Moves the content back into its limits. */
  resized(): void {
    if (this.press || this.gliding || this.momentum.isMoving) return;
    const { x, y } = this.inside(this.x, this.y);
    this.move(x, y);
  }
  /** Called when content was added before the visible part: keeps the same part in view. */
  shift(x: number, y: number): void {
    if (this.press) {
      this.press.x += x;
      this.press.y += y;
    }
    // a running movement keeps its target
    if (this.gliding) {
      this.gliding.at.x += x;
      this.gliding.at.y += y;
    }
    this.x += x;
    this.y += y;
    this.place();
  }

  wheel(distance: number): void {
    if (!this.touchEffect) return;
    if (this.axis === 'x') this.setPos(this.x + distance, this.y);
    else this.setPos(this.x, this.y + distance);
  }

  private remeasure(): void {
    if (this.owner.isDisposed) return;
    this.measure();
    this.resized();
  }
  private measureChildren(): void {
    const shown = this.owner.children.filter((child) => child.display.visible);
    this.contentWidth = Math.max(0, ...shown.map((child) => child.x + child.width));
    this.contentHeight = Math.max(0, ...shown.map((child) => child.y + child.height));
  }

  private inside(x: number, y: number): { x: number; y: number } {
    return this.isEndless ? { x, y } : { x: within(x, this.maxX), y: within(y, this.maxY) };
  }
  private move(x: number, y: number): void {
    if (x === this.x && y === this.y) return;
    this.x = x;
    this.y = y;
    this.place();
    this.owner.event('scroll');
  }
  private place(): void {
    this.owner.holder.position.set(-Math.round(this.x), -Math.round(this.y));
  }
  private rest(): void {
    this.gliding?.tween.stop();
    this.gliding = undefined;
    this.momentum.stop();
    timer.clear(this, this.coast);
  }

  // ---- touch

  private onDown(event: PointerEvent2D): void {
    if (!this.touchEffect) return;
    const edge = this.inside(this.x, this.y);
    // on its way back from beyond an edge it moves as fast
    const stops = this.momentum.isSwift || Math.hypot(edge.x - this.x, edge.y - this.y) > SLIP;
    this.rest();
    this.press = { event, x: this.x, y: this.y, scrolling: false, stops };
    this.momentum.note(event.stageX, event.stageY);
    stage.on('move', this, this.onMove);
    stage.once('up', this, this.onUp);
  }
  /** Another pane or a drag has taken over the press. */
  private onCancel(): void {
    if (!this.press || this.press.scrolling) return;
    this.press = undefined;
    stage.off('move', this, this.onMove);
    stage.off('up', this, this.onUp);
    this.comeBack();
  }

  private onMove(event: PointerEvent2D): void {
    const press = this.press!;
    const distanceX = this.canMove('x') ? event.stageX - press.event.stageX : 0;
    const distanceY = this.canMove('y') ? event.stageY - press.event.stageY : 0;
    if (!press.scrolling) {
      const distance = Math.hypot(distanceX, distanceY);
      if (distance < SLIP) return;
      press.scrolling = true;
      // it begins to move from where it is
      press.x += (distanceX / distance) * SLIP;
      press.y += (distanceY / distance) * SLIP;
      stage.cancelClick();
    }
    this.momentum.note(event.stageX, event.stageY);
    const x = press.x - distanceX;
    const y = press.y - distanceY;
    if (this.isEndless) this.move(x, y);
    else this.move(resist(x, this.maxX), resist(y, this.maxY));
  }
  /** Content that fits into the view doesn't scroll. */
  private canMove(axis: 'x' | 'y'): boolean {
    if (this.axis !== 'both' && this.axis !== axis) return false;
    return this.isEndless || (axis === 'x' ? this.maxX : this.maxY) > 0;
  }

  private onUp(): void {
    stage.off('move', this, this.onMove);
    const { scrolling, stops } = this.press ?? {};
    this.press = undefined;
    if (!scrolling) {
      // a finger that stops the list wants nothing of the row that it meets
      if (stops) stage.cancelClick();
      this.comeBack();
      return;
    }
    this.momentum.release(this.canMove('x'), this.canMove('y'));
    if (this.pageMode) this.turnPage();
    else timer.frameLoop(1, this, this.coast);
  }
  /** A press may have stopped it beyond an edge, and the page may have changed its size meanwhile. */
  private comeBack(): void {
    const { x, y } = this.inside(this.x, this.y);
    if (x !== this.x || y !== this.y) this.setPos(x, y, true);
  }
  private turnPage(): void {
    const { width, height } = this.owner;
    const { x, y } = this.momentum.target(this.x, this.y);
    // a swipe turns one page, however fast it is
    const page = (from: number, to: number, size: number): number =>
      Math.round(Math.max(from / size - 0.99, Math.min(from / size + 0.99, to / size))) * size;
    this.setPos(page(this.x, x, width), page(this.y, y, height), true);
  }

  private coast(): void {
    const { momentum } = this;
    const { x, y } = momentum.advance(this.x, this.y, timer.delta);
    const bounds = this.inside(x, y);
    const isOut = bounds.x !== x || bounds.y !== y;
    if (isOut) momentum.brake(timer.delta);
    // not once it rests: a list lays out its rows at each move, and would be pushed back from beyond an edge at once
    if (momentum.isMoving) this.move(x, y);
    else if (isOut) this.setPos(x, y, true);
    else {
      this.rest();
      this.owner.event('scrollEnd');
    }
  }
}

const within = (value: number, max: number): number => Math.min(max, Math.max(0, value));

function resist(value: number, max: number): number {
  if (value < 0) return value * BEYOND_EDGE;
  return value > max ? max + (value - max) * BEYOND_EDGE : value;
}
