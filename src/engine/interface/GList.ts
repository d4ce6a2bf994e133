import type { PointerEvent2D } from '../stage/Stage';
import { timer } from '../stage/Timer';
import { buildObject } from './buildObject';
import { GButton } from './GButton';
import { GComponent } from './GComponent';
import type { GObject } from './GObject';
import { ScrollPane } from './ScrollPane';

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
  /** After the last item comes the first one again. */
  looping = false;
  itemRenderer?: (index: number, item: GObject) => void;
  itemProvider?: (index: number) => string;
  private lineDistance = 0;
  private selection = -1;
  private virtual = false;
  private count = 0;
  private stale = false;
  private readonly pool = new Map<string, GObject[]>();
  private readonly addresses = new WeakMap<GObject, string>();
  /** Virtual lists: the shown items by index, and the heights of the lines seen so far. */
  private readonly shown = new Map<number, GObject>();
  private readonly lineLengths = new Map<number, number>();
  private usualWidth = 0;
  private usualHeight = 0;

  makeScrollable(): void {
    const pane = new ScrollPane(this, this.axis === 'row' ? 'x' : 'y');
    pane.measure = () => this.layoutNow();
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

  // ---- items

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
  addItemFromPool(url?: string): GObject {
    return this.addChild(this.getFromPool(url));
  }
  removeChildToPool(item: GObject): void {
    this.removeChild(item);
    this.returnToPool(item);
  }
  removeChildrenToPool(): void {
    for (const item of [...this.children]) this.removeChildToPool(item);
    this.shown.clear();
  }

  override addChildAt<T extends GObject>(item: T, index: number): T {
    item.on('click', this, this.onItemClick, [item]);
    return super.addChildAt(item, index);
  }
  override removeChild(item: GObject): void {
    item.off('click', this, this.onItemClick);
    super.removeChild(item);
  }

  setVirtual(on = true): void {
    this.removeChildrenToPool();
    this.virtual = on;
  }
  get isVirtual(): boolean {
    return this.virtual;
  }

  get numItems(): number {
    return this.virtual ? this.count : this.children.length;
  }
  set numItems(count: number) {
    this.count = count;
    if (this.virtual) {
      for (const item of this.shown.values()) this.removeChildToPool(item);
      this.shown.clear();
      this.lineLengths.clear();
      this.layoutNow();
      return;
    }
    while (this.children.length > count) this.removeChildToPool(this.children.at(-1)!);
    while (this.children.length < count) this.addItemFromPool(this.itemProvider?.(this.children.length));
    this.children.forEach((item, index) => this.itemRenderer?.(index, item));
  }

  /** Shows the items again as they are now, without moving the list. */
  refreshVirtualList(): void {
    if (!this.virtual) {
      this.numItems = this.children.length;
      return;
    }
    for (const [index, item] of this.shown) this.itemRenderer?.(index, item);
    this.layoutNow();
  }

  itemIndexOf(item: GObject): number {
    if (!this.virtual) return this.children.indexOf(item);
    for (const [index, each] of this.shown) if (each === item) return index % this.count;
    return -1;
  }
  itemAt(index: number): GObject | null {
    return (this.virtual ? this.shown.get(index) : this.children[index]) ?? null;
  }
  itemIndexToChildIndex(index: number): number {
    const item = this.itemAt(index);
    return item ? this.children.indexOf(item) : -1;
  }
  childIndexToItemIndex(index: number): number {
    const item = this.children[index];
    return item ? this.itemIndexOf(item) : -1;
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
  clearSelection(): void {
    this.setSelectedIndex(-1);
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
    timer.callLater(this, this.layoutNow);
  }

  /** Places the items; also called by code that needs their places at once. */
  layoutNow(): void {
    this.stale = false;
    if (this.isDisposed) return;
    if (this.virtual) this.layoutVirtual();
    else this.layoutAll();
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
    if (this.stale || !this.virtual) this.layoutNow();
    const pane = this.scrollPane;
    if (!pane) return;
    const row = this.axis === 'row';
    const line = Math.floor(index / this.perLine);
    const item = this.children[index];
    let start = 0;
    if (this.virtual) for (let i = 0; i < line; i++) start += this.lineLength(i) + this.gap;
    else if (item) start = row ? item.x : item.y;
    const length = this.virtual ? this.lineLength(line) : ((row ? item?.width : item?.height) ?? 0);
    const position = row ? pane.posX : pane.posY;
    const room = row ? this.width : this.height;
    let to = position;
    if (first || start < position) to = start;
    else if (start + length > position + room) to = start + length - room;
    pane.setPos(row ? to : pane.posX, row ? pane.posY : to, animate);
  }

  override dispose(): void {
    for (const items of this.pool.values()) for (const item of items) item.dispose();
    this.pool.clear();
    timer.clearAll(this);
    super.dispose();
  }

  protected override onResize(grownX: number, grownY: number): void {
    super.onResize(grownX, grownY);
    this.childResized();
  }

  private layoutAll(): void {
    const items = this.foldInvisibleItems ? this.children.filter((item) => item.display.visible) : this.children;
    const grid = this.axis === 'grid';
    let x = 0;
    let y = 0;
    let lineHeight = 0;
    for (const item of items) {
      if (grid && x > 0 && x + item.width > this.width + 0.5) {
        x = 0;
        y += lineHeight + this.gap;
        lineHeight = 0;
      }
      item.setXY(x, y);
      lineHeight = Math.max(lineHeight, item.height);
      if (this.axis === 'col') y += item.height + this.gap;
      else x += item.width + (grid ? this.columnGap : this.gap);
    }
    const contentWidth = Math.max(0, ...items.map((item) => item.x + item.width));
    const contentHeight = Math.max(0, ...items.map((item) => item.y + item.height));
    if (this.center) this.centre(items, contentWidth, contentHeight);
    if (!this.scrollPane) return;
    this.scrollPane.contentWidth = contentWidth;
    this.scrollPane.contentHeight = contentHeight;
    this.scrollPane.resized();
    this.cull();
  }

  private centre(items: GObject[], contentWidth: number, contentHeight: number): void {
    if (this.axis === 'col') {
      const free = Math.max(0, this.height - contentHeight) / 2;
      for (const item of items) item.y += free;
    } else if (this.axis === 'row') {
      const free = Math.max(0, this.width - contentWidth) / 2;
      for (const item of items) item.x += free;
    } else {
      for (const line of groupByLine(items).values()) {
        const last = line.at(-1)!;
        const free = (this.width - last.x - last.width) / 2;
        for (const item of line) item.x += free;
      }
    }
  }

  private onScroll(): void {
    if (this.virtual) this.layoutVirtual();
    else this.cull();
  }
  /** Items outside the view are not drawn. */
  private cull(): void {
    for (const item of this.children) item.display.renderable = this.isChildInView(item);
  }

  private get perLine(): number {
    if (this.axis !== 'grid') return 1;
    this.measureUsualItem();
    return Math.max(1, Math.floor((this.width + this.columnGap) / (this.usualWidth + this.columnGap)));
  }
  private lineLength(line: number): number {
    return this.lineLengths.get(line) ?? (this.axis === 'row' ? this.usualWidth : this.usualHeight);
  }
  private measureUsualItem(): void {
    if (this.usualWidth) return;
    const item = this.getFromPool(this.defaultItem || this.itemProvider?.(0));
    this.usualWidth = item.width;
    this.usualHeight = item.height;
    this.returnToPool(item);
  }

  /** Objects that leave the view show the rows that enter it; only a surplus goes back to the pool. */
  private layoutVirtual(): void {
    const pane = this.scrollPane;
    if (!pane) throw new Error(`list ${this.name}: only lists that scroll can be virtual`);
    this.stale = true; // what happens to the items here needs no further layout
    this.measureUsualItem();
    const row = this.axis === 'row';
    const perLine = this.perLine;
    const lines = Math.ceil((this.count * (this.looping ? 3 : 1)) / perLine);
    const from = row ? pane.posX : pane.posY;
    const to = from + (row ? this.width : this.height);

    let line = 0;
    let at = 0;
    for (; line < lines && at + this.lineLength(line) + this.gap <= from; line++)
      at += this.lineLength(line) + this.gap;
    const firstLine = line;
    let lastLine = line;
    for (let end = at; lastLine < lines && end < to; lastLine++) end += this.lineLength(lastLine) + this.gap;

    const spare: GObject[] = [];
    for (const [index, item] of this.shown) {
      if (index >= firstLine * perLine && index < lastLine * perLine) continue;
      spare.push(item);
      this.shown.delete(index);
    }
    for (; line < lines && at < to; line++) {
      let length = 0;
      for (let column = 0; column < perLine; column++) {
        const index = line * perLine + column;
        if (index >= this.count * (this.looping ? 3 : 1)) break;
        const item = this.shown.get(index) ?? this.enter(index, spare);
        if (row) item.setXY(at, 0);
        else item.setXY(column * (this.usualWidth + this.columnGap), at);
        length = Math.max(length, row ? item.width : item.height);
      }
      this.lineLengths.set(line, length);
      at += length + this.gap;
    }
    // rows that turned out taller than expected push others out
    for (const [index, item] of this.shown) {
      if (index < line * perLine) continue;
      spare.push(item);
      this.shown.delete(index);
    }
    for (const item of spare) this.removeChildToPool(item);
    for (; line < lines; line++) at += this.lineLength(line) + this.gap;
    const total = Math.max(0, at - this.gap);
    if (row) pane.contentWidth = total;
    else pane.contentHeight = total;
    this.stale = false;
    if (this.looping) this.loopAround(total);
  }

  private enter(index: number, spare: GObject[]): GObject {
    const real = index % this.count;
    const url = this.itemProvider?.(real) ?? this.defaultItem;
    const reusable = spare.findIndex((item) => this.addresses.get(item) === url);
    const item = reusable < 0 ? this.addChild(this.getFromPool(url)) : spare.splice(reusable, 1)[0]!;
    this.shown.set(index, item);
    this.itemRenderer?.(real, item);
    if (item instanceof GButton) item.selected = real === this.selection;
    return item;
  }

  /** A looping list shows its items three times over and stays in the middle run. */
  private loopAround(total: number): void {
    const pane = this.scrollPane!;
    const run = (total + this.gap) / 3;
    const row = this.axis === 'row';
    const position = row ? pane.posX : pane.posY;
    const shift = position < run * 0.5 ? run : position > run * 1.5 ? -run : 0;
    if (shift && !pane.isScrolling) pane.setPos(pane.posX + (row ? shift : 0), pane.posY + (row ? 0 : shift));
  }
}

function groupByLine(items: GObject[]): Map<number, GObject[]> {
  const lines = new Map<number, GObject[]>();
  for (const item of items) lines.set(item.y, [...(lines.get(item.y) ?? []), item]);
  return lines;
}
