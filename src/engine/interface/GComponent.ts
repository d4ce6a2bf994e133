import { type Container, Graphics } from 'pixi.js';
import type { Controller } from './Controller';
import type { Flow } from './Flow';
import { GObject } from './GObject';
import { type ScrollAxis, ScrollPane } from './ScrollPane';
import type { Transition } from './Transition';

/** Names that the editor gave by itself. */
const AUTOMATIC = /^(n\d+|title|icon|button)$/;

/** An object with children, pages and animations. */
export class GComponent extends GObject {
  /** The children that exist; lists make some of theirs when they are asked for. */
  protected readonly made: GObject[] = [];
  controllers: Controller[] = [];
  transitions: Transition[] = [];
  scrollPane?: ScrollPane;
  /** Re-places the children when one of them changes. */
  flow?: Flow;
  /** Whether the component takes presses between its children. */
  opaque = false;
  /** The container of the children; a scroll pane moves it within the viewport. */
  holder: Container = this.display;
  viewport: Container = this.display;
  private clip?: Graphics;

  get children(): GObject[] {
    return this.made;
  }
  get numChildren(): number {
    return this.made.length;
  }

  addChild<T extends GObject>(child: T): T {
    return this.addChildAt(child, this.made.length);
  }

  addChildAt<T extends GObject>(child: T, place: number): T {
    // whoever names the place of another child means the one beside it, also when this one leaves a gap below
    const index = child.parent === this && this.made.indexOf(child) < place ? place - 1 : place;
    child.parent?.removeChild(child);
    const { made, holder } = this;
    const last = made.at(-1);
    // most objects are added at the end
    if (index >= made.length && (!last || last.sortingOrder <= child.sortingOrder)) {
      made.push(child);
      holder.addChildAt(child.display, Math.min(made.length - 1, holder.children.length));
    } else {
      const above = made.findIndex((other) => other.sortingOrder > child.sortingOrder);
      const at = Math.min(index, above < 0 ? made.length : above);
      made.splice(at, 0, child);
      holder.addChildAt(child.display, Math.min(at, holder.children.length));
    }
    child.parent = this;
    child.inheritGrey(this.isGrey);
    if (this.onStage) child.stageChanged(true);
    child.event('added');
    this.childResized();
    return child;
  }

  removeChild(child: GObject): void {
    const index = this.made.indexOf(child);
    if (index < 0) return;
    if (this.onStage) child.stageChanged(false);
    this.made.splice(index, 1);
    this.holder.removeChild(child.display);
    child.parent = null;
    child.event('removed');
    this.childResized();
  }

  removeChildren(): void {
    for (const child of [...this.children]) this.removeChild(child);
  }

  getChildAt(index: number): GObject | null {
    return this.children[index] ?? null;
  }
  getChildIndex(child: GObject): number {
    return this.made.indexOf(child);
  }
  setChildIndex(child: GObject, index: number): void {
    const from = this.getChildIndex(child);
    if (from < 0) return;
    this.children.splice(from, 1);
    this.children.splice(index, 0, child);
    this.holder.setChildIndex(child.display, Math.min(index, this.holder.children.length - 1));
  }

  /** All children, those in groups included: they belong to the component, not to the group. */
  *members(): Iterable<GObject> {
    for (const child of this.children) {
      yield child;
      if (child instanceof GComponent && child.lendsMembers) yield* child.members();
    }
  }
  /**
   * Makes named children properties of the component, as in `view.btn_close`. Existing properties of the class are
   * kept; a controller or transition goes before a child of the same name.
   */
  bindParts(): void {
    this.bindAll(this.transitions);
    this.bindAll(this.controllers);
    this.bindAll(this.children);
  }
  private bindAll(parts: readonly { name: string }[]): void {
    const fields = this as unknown as Record<string, unknown>;
    for (const part of parts) {
      const { name } = part;
      if (name && !(name in this) && !AUTOMATIC.test(name)) fields[name] = part;
      if (part instanceof GComponent && part.lendsMembers) this.bindAll(part.children);
    }
  }
  protected get lendsMembers(): boolean {
    return false;
  }

  getChild<T extends GObject = GObject>(name: string): T | null {
    for (const member of this.members()) if (member.name === name) return member as T;
    return null;
  }
  getController(name: string): Controller | null {
    return this.controllers.find((controller) => controller.name === name) ?? null;
  }
  getTransition(name: string): Transition | null {
    return this.transitions.find((transition) => transition.name === name) ?? null;
  }

  /** The texts and pictures that buttons and labels show by convention. */
  get title(): string {
    return this.labelled('title')?.text ?? '';
  }
  set title(value: string) {
    const label = this.labelled('title');
    if (label) label.text = value;
  }
  get text(): string {
    return this.title;
  }
  set text(value: string) {
    this.title = value;
  }
  get titleColor(): string {
    return this.labelled('title')?.color ?? '';
  }
  set titleColor(value: string) {
    const label = this.labelled('title');
    if (label) label.color = value;
  }
  get titleFontSize(): number {
    return this.labelled('title')?.fontSize ?? 0;
  }
  set titleFontSize(value: number) {
    const label = this.labelled('title');
    if (label) label.fontSize = value;
  }
  get icon(): string {
    return this.labelled('icon')?.url ?? '';
  }
  set icon(url: string) {
    const picture = this.labelled('icon');
    if (picture) picture.url = url;
  }

  /** Runs when the object has been built from its package, before its owner sets its texts; classes override it. */
  constructFromXML(_description: unknown): void {}

  childResized(): void {
    if (this.flow) this.flow.run(this);
    else this.scrollPane?.contentChanged();
  }

  /** Lets the children be scrolled along an axis. */
  set scrollable(axis: ScrollAxis) {
    if (!this.scrollPane) new ScrollPane(this, axis);
  }

  get clipped(): boolean {
    return !!this.clip;
  }
  set clipped(value: boolean) {
    if (value === this.clipped) return;
    if (value) {
      this.clip = this.display.addChild(new Graphics());
      this.viewport.mask = this.clip;
      this.drawClip();
    } else {
      this.viewport.mask = null;
      this.clip?.destroy();
      this.clip = undefined;
    }
  }

  override stageChanged(entered: boolean): void {
    super.stageChanged(entered);
    for (const child of [...this.made]) child.stageChanged(entered);
  }

  override dispose(): void {
    if (this.isDisposed) return;
    for (const transition of this.transitions) transition.stop();
    for (const child of [...this.made]) child.dispose();
    super.dispose();
  }

  protected override showGrey(grey: boolean): void {
    for (const child of this.made) child.inheritGrey(grey);
  }

  protected override onResize(grownX: number, grownY: number): void {
    for (const child of this.made) if (child.growth) child.follow(child.growth, grownX, grownY);
    this.drawClip();
    this.scrollPane?.resized();
  }

  protected override hitLocal(x: number, y: number): GObject | null {
    const inside = this.contains(x, y);
    if (this.clip && !inside) return null;
    const moved = this.holder !== this.display;
    const innerX = moved ? x - this.holder.x : x;
    const innerY = moved ? y - this.holder.y : y;
    for (let i = this.made.length - 1; i >= 0; i--) {
      const found = this.made[i]!.hit(innerX, innerY);
      if (found) return found;
    }
    return this.opaque && inside ? this : null;
  }

  private drawClip(): void {
    this.clip?.clear().rect(0, 0, this.width, this.height).fill(0);
  }

  private labelled(name: string): { text: string; color: string; fontSize: number; url: string } | null {
    return this.getChild(name) as unknown as { text: string; color: string; fontSize: number; url: string } | null;
  }
}
