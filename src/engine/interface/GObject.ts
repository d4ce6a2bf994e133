import { Container } from 'pixi.js';
import { EventDispatcher } from '../stage/EventDispatcher';
import { type PointerEvent2D, type PointerType, stage } from '../stage/Stage';
import { timer } from '../stage/Timer';
import { Tween } from '../stage/Tween';
import type { Controller } from './Controller';
import type { GComponent } from './GComponent';

/** How a follower changes for each unit that its target grows. */
export type Growth = [xByWidth: number, widthByWidth: number, yByHeight: number, heightByHeight: number];

const TIED_SIZE: Growth = [0, 1, 0, 1];
let created = 0;

/** What parts tell their listeners. */
export type PartEvent =
  | PointerType
  | ('added' | 'removed' | 'enterStage' | 'leaveStage' | 'sizeChanged' | 'CloseView')
  | ('changed' | 'clickItem' | 'filled' | 'input' | 'focusIn' | 'focusOut' | 'link' | 'loaded')
  | ('scroll' | 'scrollEnd' | 'dragStart' | 'dragMove' | 'dragEnd' | 'drop' | 'RichTextResetSize');

/**
 * Anything on the screen. It owns one PixiJS container, which only draws; place, size, visibility and hit tests are
 * decided here, so the whole interface also runs without a browser.
 */
export class GObject extends EventDispatcher<PartEvent> {
  readonly display: Container;
  readonly id = `o${++created}`;
  declare name: string;
  /** Text that the panel's author left for the code. */
  declare customData: string;
  declare parent: GComponent | null;
  /** Where the object was built from. */
  declare packageItem?: { pkg: string; name: string };
  declare touchable: boolean;
  /** Higher ones stay above lower ones, whenever they were added. */
  declare sortingOrder: number;
  /** Growth with the parent, derived by the panel compiler. */
  declare growth?: Growth;
  /** Pages on which the object is shown, by controller. */
  declare guards?: { controller: Controller; pages: number[] }[];

  declare private attached: unknown;
  private atX = 0;
  private atY = 0;
  private wide = 0;
  private high = 0;
  declare private pivotShareX: number;
  declare private pivotShareY: number;
  declare private pivotIsAnchor: boolean;
  declare private wanted: boolean;
  declare private ownGrey: boolean;
  declare private inheritedGrey: boolean;
  declare private followers: readonly { object: GObject; growth: Growth }[];
  /** The objects whose size this one follows. */
  declare private leaders?: Set<GObject>;

  constructor(display: Container = new Container()) {
    super();
    this.display = display;
  }

  /** Further properties that views set on an object. */
  // biome-ignore lint/suspicious/noExplicitAny: see above
  get data(): any {
    return this.attached;
  }
  set data(value: unknown) {
    this.attached = value;
  }

  get x(): number {
    return this.atX;
  }
  set x(value: number) {
    this.setXY(value, this.atY);
  }
  get y(): number {
    return this.atY;
  }
  set y(value: number) {
    this.setXY(this.atX, value);
  }
  get width(): number {
    return this.wide;
  }
  set width(value: number) {
    this.setSize(value, this.high);
  }
  get height(): number {
    return this.high;
  }
  set height(value: number) {
    this.setSize(this.wide, value);
  }

  setXY(x: number, y: number): void {
    if (x === this.atX && y === this.atY) return;
    this.atX = x;
    this.atY = y;
    this.place();
  }

  setSize(width: number, height: number): void {
    const grownX = width - this.wide;
    const grownY = height - this.high;
    if (!grownX && !grownY) return;
    this.wide = width;
    this.high = height;
    this.place();
    this.onResize(grownX, grownY);
    for (const { object, growth } of this.followers) object.follow(growth, grownX, grownY);
    this.event('sizeChanged');
    this.parent?.childResized();
  }

  get scaleX(): number {
    return this.display.scale.x;
  }
  set scaleX(value: number) {
    this.display.scale.x = value;
  }
  get scaleY(): number {
    return this.display.scale.y;
  }
  set scaleY(value: number) {
    this.display.scale.y = value;
  }
  get scale(): number {
    return this.scaleX;
  }
  set scale(value: number) {
    this.setScale(value, value);
  }
  setScale(x: number, y: number): void {
    this.display.scale.set(x, y);
  }
  get rotation(): number {
    return this.display.angle;
  }
  set rotation(degrees: number) {
    this.display.angle = degrees;
  }
  get skewX(): number {
    return (this.display.skew.x * 180) / Math.PI;
  }
  set skewX(degrees: number) {
    this.display.skew.x = (degrees * Math.PI) / 180;
  }
  get skewY(): number {
    return (this.display.skew.y * 180) / Math.PI;
  }
  set skewY(degrees: number) {
    this.display.skew.y = (degrees * Math.PI) / 180;
  }
  get alpha(): number {
    return this.display.alpha;
  }
  set alpha(value: number) {
    this.display.alpha = value;
  }

  get pivotX(): number {
    return this.pivotShareX;
  }
  get pivotY(): number {
    return this.pivotShareY;
  }
  get pivotAsAnchor(): boolean {
    return this.pivotIsAnchor;
  }
  /** Shares of the size about which the object scales and turns; as anchor, `x` and `y` name that point. */
  setPivot(x: number, y: number, asAnchor = false): void {
    this.pivotShareX = x;
    this.pivotShareY = y;
    this.pivotIsAnchor = asAnchor;
    this.place();
  }
  set pivot(shares: string) {
    const [x = 0, y = 0, asAnchor] = shares.split(',').map(Number);
    this.setPivot(x, y, !!asAnchor);
  }
  /** Mirrors the object along x, y or both. */
  set flip(axes: string) {
    this.setPivot(0.5, 0.5);
    this.setScale(axes.includes('x') ? -1 : 1, axes.includes('y') ? -1 : 1);
  }

  get visible(): boolean {
    return this.wanted;
  }
  set visible(value: boolean) {
    this.wanted = value;
    this.checkGuards();
  }
  /** Visible itself and through every ancestor. */
  get internalVisible(): boolean {
    return this.display.visible && (!this.parent || this.parent.internalVisible);
  }
  /** Shown when wanted and on one of its pages. */
  checkGuards(): void {
    const shown =
      this.wanted && (this.guards?.every(({ controller, pages }) => pages.includes(controller.selectedIndex)) ?? true);
    if (shown === this.display.visible) return;
    this.display.visible = shown;
    this.parent?.childResized();
  }

  /** Grey objects keep taking clicks; disabled ones are grey and don't. */
  get grayed(): boolean {
    return this.ownGrey;
  }
  set grayed(value: boolean) {
    this.ownGrey = value;
    this.showGrey(value || this.inheritedGrey);
  }
  get enabled(): boolean {
    return !this.ownGrey && this.touchable;
  }
  set enabled(value: boolean) {
    this.grayed = !value;
    this.touchable = value;
  }
  get isGrey(): boolean {
    return this.ownGrey || this.inheritedGrey;
  }
  inheritGrey(value: boolean): void {
    if (value === this.inheritedGrey) return;
    this.inheritedGrey = value;
    this.showGrey(value || this.ownGrey);
  }
  /** Each kind of object turns grey in its own way. */
  protected showGrey(_grey: boolean): void {}

  /** Follows the growth of `target`; without `growth` the sizes are tied. */
  relate(target: GObject, growth: Growth = TIED_SIZE): void {
    this.unrelate(target);
    target.followers = [...target.followers, { object: this, growth }];
    this.leaders ??= new Set();
    this.leaders.add(target);
  }
  unrelate(target: GObject): void {
    target.followers = target.followers.filter(({ object }) => object !== this);
    this.leaders?.delete(target);
  }
  follow([xByWidth, widthByWidth, yByHeight, heightByHeight]: Growth, grownX: number, grownY: number): void {
    this.setXY(this.atX + xByWidth * grownX, this.atY + yByHeight * grownY);
    this.setSize(this.wide + widthByWidth * grownX, this.high + heightByHeight * grownY);
  }

  /** From the object's own coordinates to the stage's and back, in design units. */
  localToGlobal(x = 0, y = 0): { x: number; y: number } {
    const { x: stageX, y: stageY } = stage.view.toLocal({ x, y }, this.display);
    return { x: stageX, y: stageY };
  }
  globalToLocal(stageX: number, stageY: number): { x: number; y: number } {
    const { x, y } = this.display.toLocal({ x: stageX, y: stageY }, stage.view);
    return { x, y };
  }

  get onStage(): boolean {
    return this.parent?.onStage ?? false;
  }
  removeFromParent(): void {
    this.parent?.removeChild(this);
  }

  /** The topmost object that takes a press at a point of the parent's coordinates. */
  hit(x: number, y: number): GObject | null {
    if (!this.display.visible || !this.touchable) return null;
    this.display.updateLocalTransform();
    const point = this.display.localTransform.applyInverse({ x, y });
    return this.hitLocal(point.x, point.y);
  }
  protected hitLocal(x: number, y: number): GObject | null {
    return this.contains(x, y) ? this : null;
  }
  protected contains(x: number, y: number): boolean {
    return x >= 0 && y >= 0 && x < this.wide && y < this.high;
  }

  /** Raises a press here and on every ancestor until one stops it. */
  bubble(event: PointerEvent2D): void {
    for (let object: GObject | null = this; object && !event.stopped; object = object.parent) {
      object.event(event.type, event);
    }
  }
  stageChanged(entered: boolean): void {
    this.event(entered ? 'enterStage' : 'leaveStage');
  }

  get isDisposed(): boolean {
    return this.display.destroyed;
  }
  dispose(): void {
    if (this.isDisposed) return;
    this.removeFromParent();
    this.offAll();
    for (const leader of this.leaders ?? []) this.unrelate(leader);
    this.followers = [];
    Tween.clearAll(this);
    timer.clearAll(this);
    this.display.destroy({ children: true });
  }

  protected onResize(_grownX: number, _grownY: number): void {}

  private place(): void {
    const pivotX = this.pivotShareX * this.wide;
    const pivotY = this.pivotShareY * this.high;
    this.display.pivot.set(pivotX, pivotY);
    if (this.pivotIsAnchor) this.display.position.set(this.atX, this.atY);
    else this.display.position.set(this.atX + pivotX, this.atY + pivotY);
  }
}

// Defaults stand on the prototype: a screen has thousands of objects, and few differ from them.
Object.assign(GObject.prototype, {
  name: '',
  customData: '',
  parent: null,
  touchable: true,
  sortingOrder: 0,
  pivotShareX: 0,
  pivotShareY: 0,
  pivotIsAnchor: false,
  wanted: true,
  ownGrey: false,
  inheritedGrey: false,
  followers: [],
});
