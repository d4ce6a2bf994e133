/*
 * Keeps long lists light by holding objects only for the places in view. A place is a running
 * number that in a looping list goes past both ends and may be negative; indexAt folds it back to
 * an item index. On layout, objects that left the view become spares, showLine fills the visible
 * lines from them or from the list's pool, and the pane is told the resulting length. Layout,
 * refresh and the lookups all work on the same map of shown objects.
 */
import type { GList } from './GList';
import type { GObject } from './GObject';
import { LineStarts } from './LineStarts';

/**
 * The items of a virtual list. Objects exist for visible lines only: those that scroll out are used for lines that
 * scroll in. A looping list repeats its items on both sides; they all have one size.
 */
export class VirtualItems {
  count = 0;
  private readonly shown = new Map<number, GObject>();
  private readonly lines = new LineStarts();
  private itemWidth = 0;
  private itemHeight = 0;

  constructor(private readonly list: GList) {}

  /** Updates all visible items. Rows that now use another component replace their objects. */
  refresh(): void {
    const { list } = this;
    for (const [place, item] of this.shown) {
      const index = this.indexAt(place);
      if (this.isPlace(place) && list.isMadeFrom(item, list.addressOf(index))) list.renderItem(index, item);
      else {
        // Leaves a gap in `shown` that the next layout fills. A Map allows deleting entries while
        // it is looped over.
        this.shown.delete(place);
        list.removeChildToPool(item);
      }
    }
  }
  /**
   * Forgets the objects without taking them out of the list; the measured item size stays.
   */
  clear(): void {
    this.shown.clear();
    this.lines.forget();
  }

  indexOf(item: GObject): number {
    for (const [place, each] of this.shown) if (each === item) return this.indexAt(place);
    return -1;
  }
  itemAt(index: number): GObject | null {
    const item = this.shown.get(index);
    if (item || !this.list.looping) return item ?? null;
    // Another round may show the item, such as place 7 for index 2 of 5.
    for (const [place, each] of this.shown) if (this.indexAt(place) === index) return each;
    return null;
  }

  /** Where an item's line lies along the list. */
  spanOf(index: number): { start: number; length: number } {
    this.measureItem();
    const line = Math.floor(index / this.perLine);
    const span = { start: this.lines.startOf(line), length: this.lines.lengthOf(line) };
    if (!this.list.looping) return span;
    // the copy of the item that is nearest to the visible part
    const round = this.lines.startOf(this.count);
    // With a round of 500 and a position of 1210, an item at 200 moves by round(2.02) = 2 rounds
    // to 1200.
    span.start += Math.round((this.position - span.start) / round) * round;
    return span;
  }

  layout(): void {
    const { list, lines, shown } = this;
    const pane = list.scrollPane;
    if (!pane) throw new Error(`list ${list.name}: only lists that scroll can be virtual`);
    // Must come before perLine is read, which divides by the item's width.
    this.measureItem();
    lines.gap = list.gap;
    this.tellLength();
    pane.resized();

    const { perLine } = this;
    const lineCount = list.looping && this.count ? Number.POSITIVE_INFINITY : Math.ceil(this.count / perLine);
    const room = this.isRow ? list.width : list.height;
    const seen = lines.lineAt(this.position);
    const firstLine = list.looping ? seen : Math.max(0, seen);
    const lastLine = Math.min(lineCount - 1, lines.lineAt(this.position + room));
    const spare: GObject[] = [];
    const leave = (isOut: (place: number) => boolean): void => {
      for (const [place, item] of shown) {
        if (!isOut(place)) continue;
        spare.push(item);
        shown.delete(place);
      }
    };
    leave((place) => place < firstLine * perLine || place >= (lastLine + 1) * perLine);
    let line = firstLine;
    // Start and position are read anew for each line, as measuring and shifting can change both.
    for (; line < lineCount && lines.startOf(line) < this.position + room; line++) {
      const length = this.showLine(line, spare);
      if (list.looping) continue;
      const longer = lines.measure(line, length);
      // a line above that turns out longer must not move what the player looks at
      if (longer && lines.startOf(line) < this.position) pane.shift(this.isRow ? longer : 0, this.isRow ? 0 : longer);
    }
    // lines that were longer than assumed have pushed others out of view
    leave((place) => place >= line * perLine);
    // Not sooner, as any further line could still have used them.
    for (const item of spare) list.removeChildToPool(item);
    this.tellLength();
  }

  private showLine(line: number, spare: GObject[]): number {
    const { list, perLine, isRow } = this;
    const start = this.lines.startOf(line);
    let length = 0;
    for (let column = 0; column < perLine; column++) {
      const place = line * perLine + column;
      if (!this.isPlace(place)) break;
      const item = this.shown.get(place) ?? this.enter(place, spare);
      if (isRow) item.setXY(start, 0);
      else item.setXY(column * (this.itemWidth + list.columnGap), start);
      length = Math.max(length, isRow ? item.width : item.height);
    }
    return length;
  }

  private enter(place: number, spare: GObject[]): GObject {
    const { list } = this;
    const index = this.indexAt(place);
    const url = list.addressOf(index);
    const reusable = spare.findIndex((item) => list.isMadeFrom(item, url));
    const item = reusable < 0 ? list.addItemFromPool(url) : spare.splice(reusable, 1)[0]!;
    // Entered before rendering, so that indexOf already knows the item by then.
    this.shown.set(place, item);
    list.renderItem(index, item);
    return item;
  }

  private isPlace(place: number): boolean {
    return place < this.count || (this.list.looping && this.count > 0);
  }
  private indexAt(place: number): number {
    // The remainder keeps its sign: of 5 items, place -1 gives -1, then 4. With no items this is
    // NaN, so isPlace must hold before the result is used.
    return ((place % this.count) + this.count) % this.count;
  }
  private get isRow(): boolean {
    return this.list.axis === 'row';
  }
  private get position(): number {
    const pane = this.list.scrollPane!;
    return this.isRow ? pane.posX : pane.posY;
  }
  private get perLine(): number {
    const { axis, width, columnGap } = this.list;
    if (axis !== 'grid') return 1;
    // A line of n items has n - 1 gaps, hence the gap added to the width. With a width of 320,
    // items of 100 and gaps of 10, 330.5 / 110 gives 3.
    return Math.max(1, Math.floor((width + columnGap + 0.5) / (this.itemWidth + columnGap)));
  }

  private tellLength(): void {
    const pane = this.list.scrollPane!;
    const lineCount = Math.ceil(this.count / this.perLine);
    // The last line has no gap after it; an empty list gets 0 instead of a negative length.
    const length = lineCount ? this.lines.startOf(lineCount) - this.lines.gap : 0;
    if (this.isRow) pane.contentWidth = length;
    else pane.contentHeight = length;
  }
  private measureItem(): void {
    // Measured once, on an item borrowed from the pool for index 0; its length is what lines are
    // assumed to have until they are measured.
    if (this.itemWidth) return;
    const item = this.list.getFromPool(this.list.addressOf(0));
    this.itemWidth = item.width;
    this.itemHeight = item.height;
    this.list.returnToPool(item);
    this.lines.usual = this.isRow ? this.itemWidth : this.itemHeight;
  }
}
