import type { PointerEvent2D } from '../stage/Stage';
import { timer } from '../stage/Timer';
import { arrangeItems } from './arrangeItems';
import { buildObject } from './buildObject';
import { GButton } from './GButton';
import { GComponent } from './GComponent';
import type { GObject } from './GObject';
import { LateRows } from './LateRows';
import { ScrollPane } from './ScrollPane';
import { VirtualItems } from './VirtualItems';

export const CLICK_ITEM = 'clickItem';

/** Items in a column, a row or a grid. A virtual list keeps objects only for the rows in view. */
export class GList extends GComponent {
  axis: 'col' | 'row' | 'grid' = 'col';
  columnGap = 0;
  /** Package address of the usual item. */
  defaultItem = '';
  selectable = true;
  /** Whether hidden items give up their room. */
  foldInvisibleItems = false;
  /** Whether few items stand in the middle. */
  center = false;
  itemRenderer?: (index: number, item: GObject) => void;
  itemProvider?: (index: number) => string;
  private lineDistance = 0;
  private selection = -1;
  private isLooping = false;
  private stale = false;
  private virtual?: VirtualItems;
  private late?: LateRows;
  private readonly pool = new Map<string, GObject[]>();
  private readonly addresses = new WeakMap<GObject, string>();

  makeScrollable(): void {
    const pane = new ScrollPane(this, this.axis === 'row' ? 'x' : 'y');
    pane.complete = () => this.makeAll();
    pane.measure = () => {
      this.makeAll();
      this.layoutNow();
    };
    this.on('scroll', this, this.onScroll);
  }

  get gap(): number {
    return this.lineDistance;
  }
  set gap(value: number) {
    this.lineDistance = value;
    this.childResized();
  }
  get lineGap(): number {
    return this.gap;
  }
  set lineGap(value: number) {
    this.gap = value;
  }
  /** Virtual lists only: the first item follows the last one, without end. */
  get looping(): boolean {
    return this.isLooping;
  }
  set looping(value: boolean) {
    this.isLooping = value;
    if (this.scrollPane) this.scrollPane.isEndless = value;
  }

  // ---- items

  /** Rows that nobody has asked for yet are made now. */
  override get children(): GObject[] {
    this.makeAll();
    return super.children;
  }
  override get numChildren(): number {
    return super.numChildren + (this.late?.left ?? 0);
  }
  override getChildAt(index: number): GObject | null {
    this.makeTo(index + 1);
    return this.made[index] ?? null;
  }
  /** Makes the rows in sight. The others follow in the next frames, or when somebody asks for them. */
  protected addItemsFromPool(count: number, make: (index: number) => void): void {
    const late = new LateRows(count, make);
    if (!this.scrollPane || this.foldInvisibleItems) {
      late.makeTo(count);
      return;
    }
    this.late = late;
    this.makeSeen();
    if (this.late) timer.frameOnce(1, this, this.makeSome);
  }
  /** How high all rows are together, up to a limit. */
  heightUpTo(most: number): number {
    this.makeSeen(most);
    this.layoutNow();
    return Math.min(most, this.scrollPane?.contentHeight ?? 0);
  }
  /** Makes the rows in sight, or those that a higher list would show; returns the size of all that exist. */
  private makeSeen(room = this.axis === 'row' ? this.width : this.height): { width: number; height: number } {
    const pane = this.scrollPane;
    const isRow = this.axis === 'row';
    const end = room + (isRow ? (pane?.posX ?? 0) : (pane?.posY ?? 0));
    let size = arrangeItems(this, this.made);
    // how many stand side by side is known once there is one
    while (this.late?.left && ((isRow ? size.width : size.height) < end || this.made.length % this.perLine)) {
      this.late.makeMore(this.perLine - (this.made.length % this.perLine));
      size = arrangeItems(this, this.made);
    }
    if (!this.late?.left) this.late = undefined;
    return size;
  }
  private makeSome(): void {
    if (!this.onStage || !this.late) return;
    this.late.makeSome();
    if (this.late?.left) timer.frameOnce(1, this, this.makeSome);
    else this.late = undefined;
  }
  /** Makes no more rows for so many milliseconds, unless somebody asks for them. */
  protected makeLater(time: number): void {
    if (this.late) timer.once(time, this, this.makeSome);
  }
  protected makeAll(): void {
    if (this.late) this.makeTo(Number.POSITIVE_INFINITY);
  }
  private makeTo(count: number): void {
    if (!this.late || count <= this.made.length) return;
    const hadPlaces = !this.stale;
    this.late.makeTo(count);
    if (!this.late?.left) this.late = undefined;
    if (hadPlaces) this.layoutNow();
  }
  /** The room that rows which don't exist yet will take. */
  private get restLength(): number {
    const last = this.made.at(-1);
    if (!this.late || !last) return 0;
    return Math.ceil(this.late.left / this.perLine) * ((this.axis === 'row' ? last.width : last.height) + this.gap);
  }
  private get perLine(): number {
    const first = this.made[0];
    if (this.axis !== 'grid' || !first) return 1;
    return Math.max(1, Math.floor((this.width + this.columnGap + 0.5) / (first.width + this.columnGap)));
  }
  getFromPool(url = this.defaultItem): GObject {
    const pooled = this.pool.get(url)?.pop();
    if (pooled) return pooled;
    const item = buildObject(url);
    if (!item) throw new Error(`list ${this.name}: no item ${url}`);
    this.addresses.set(item, url);
    return item;
  }
  returnToPool(item: GObject): void {
    const url = this.addresses.get(item) ?? this.defaultItem;
    if (!this.pool.has(url)) this.pool.set(url, []);
    this.pool.get(url)!.push(item);
  }
  isMadeFrom(item: GObject, url: string): boolean {
    return this.addresses.get(item) === url;
  }
  /** What the item of an index is made from. */
  addressOf(index: number): string {
    return this.itemProvider?.(index) || this.defaultItem;
  }
  addItemFromPool(url?: string): GObject {
    return this.addChild(this.getFromPool(url));
  }
  removeChildToPool(item: GObject): void {
    this.removeChild(item);
    this.returnToPool(item);
  }
  removeChildrenToPool(): void {
    this.virtual?.clear();
    this.late = undefined;
    // returned in reverse order, so that a refilled list gets the same objects for the same items
    for (const item of this.children.toReversed()) this.removeChildToPool(item);
  }

  override addChildAt<T extends GObject>(item: T, index: number): T {
    super.addChildAt(item, index);
    item.on('click', this, this.onItemClick, [item]);
    return item;
  }
  override removeChild(item: GObject): void {
    item.off('click', this, this.onItemClick);
    item.display.renderable = true;
    super.removeChild(item);
  }

  setVirtual(on = true): void {
    this.removeChildrenToPool();
    this.virtual = on ? new VirtualItems(this) : undefined;
  }
  get isVirtual(): boolean {
    return !!this.virtual;
  }

  get numItems(): number {
    return this.virtual?.count ?? this.numChildren;
  }
  set numItems(count: number) {
    if (this.virtual) {
      this.virtual.count = count;
      this.refreshVirtualList();
      return;
    }
    while (this.children.length > count) this.removeChildToPool(this.children.at(-1)!);
    while (this.children.length < count) this.addItemFromPool(this.addressOf(this.children.length));
    this.children.forEach((item, index) => this.itemRenderer?.(index, item));
  }

  /** Shows the items again as they are now, without moving the list. */
  refreshVirtualList(): void {
    if (this.virtual) {
      this.virtual.refresh();
      this.layoutNow();
    } else this.numItems = this.children.length;
  }
  renderItem(index: number, item: GObject): void {
    this.itemRenderer?.(index, item);
    if (this.selectable && item instanceof GButton) item.selected = index === this.selection;
  }

  itemIndexOf(item: GObject): number {
    return this.virtual?.indexOf(item) ?? this.made.indexOf(item);
  }
  itemAt(index: number): GObject | null {
    return this.virtual ? this.virtual.itemAt(index) : this.getChildAt(index);
  }
  itemIndexToChildIndex(index: number): number {
    const item = this.itemAt(index);
    return item ? this.made.indexOf(item) : -1;
  }

  // ---- selection

  get selectedIndex(): number {
    return this.selection;
  }
  set selectedIndex(index: number) {
    this.setSelectedIndex(index);
  }
  setSelectedIndex(index: number): void {
    this.mark(this.selection, false);
    this.selection = index;
    this.mark(index, true);
  }
  private mark(index: number, selected: boolean): void {
    const item = this.itemAt(index);
    if (item instanceof GButton) item.selected = selected;
  }
  private onItemClick(item: GObject, event: PointerEvent2D): void {
    if (this.selectable) this.setSelectedIndex(this.itemIndexOf(item));
    this.event(CLICK_ITEM, item, event);
  }

  // ---- places

  override childResized(): void {
    if (this.stale) return;
    this.stale = true;
    timer.callLater(this, this.layoutLater);
  }
  /** Code may have asked for the places meanwhile, and moved the items since. */
  private layoutLater(): void {
    if (this.stale) this.layoutNow();
  }

  /** Places the items; also called by code that needs their places at once. */
  layoutNow(): void {
    if (this.isDisposed) return;
    this.stale = true; // what happens to the items here needs no further layout
    if (this.virtual) this.virtual.layout();
    else {
      const { width, height } = this.makeSeen();
      if (this.scrollPane) {
        this.scrollPane.contentWidth = width + (this.axis === 'row' ? this.restLength : 0);
        this.scrollPane.contentHeight = height + (this.axis === 'row' ? 0 : this.restLength);
        this.scrollPane.resized();
        this.cull();
      }
    }
    this.stale = false;
  }

  isChildInView(item: GObject): boolean {
    const pane = this.scrollPane;
    if (!pane) return true;
    const inside = (start: number, length: number, from: number, room: number): boolean =>
      start + length > from && start < from + room;
    return inside(item.x, item.width, pane.posX, this.width) && inside(item.y, item.height, pane.posY, this.height);
  }

  /** Scrolls just far enough to show an item, or puts it first. */
  scrollToView(index: number, animate = false, first = false): void {
    if (this.stale) this.layoutNow();
    const pane = this.scrollPane;
    const span = this.virtual?.spanOf(index) ?? this.spanOf(index);
    if (!pane || !span) return;
    const { start, length } = span;
    const row = this.axis === 'row';
    const position = row ? pane.posX : pane.posY;
    const room = row ? this.width : this.height;
    let to = position;
    if (first || start < position) to = start;
    else if (start + length > position + room) to = start + length - room;
    pane.setPos(row ? to : pane.posX, row ? pane.posY : to, animate);
  }
  private spanOf(index: number): { start: number; length: number } | undefined {
    const item = this.getChildAt(index);
    if (!item) return undefined;
    return this.axis === 'row' ? { start: item.x, length: item.width } : { start: item.y, length: item.height };
  }

  override stageChanged(entered: boolean): void {
    super.stageChanged(entered);
    if (entered && this.late) timer.frameOnce(1, this, this.makeSome);
  }
  override dispose(): void {
    this.late = undefined;
    for (const items of this.pool.values()) for (const item of items) item.dispose();
    this.pool.clear();
    super.dispose();
  }

  protected override onResize(grownX: number, grownY: number): void {
    super.onResize(grownX, grownY);
    this.childResized();
  }

  private onScroll(): void {
    if (!this.virtual && !this.late) this.cull();
    else if (!this.stale) this.layoutNow();
  }
  /** Items outside the view are not drawn. */
  private cull(): void {
    for (const item of this.made) item.display.renderable = this.isChildInView(item);
  }
}
