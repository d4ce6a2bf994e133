/*
 * Keeps the ticks of a list as a set of keys apart from its rows, so they survive when rows are
 * reused. Ticks puts a test into the list's extData; TickRow asks it whenever it gets data and
 * selects itself accordingly. A click changes the set, redraws the list and then calls changed.
 */
import type { GList } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';

/** A list in which several rows can be ticked. */
export class Ticks<T> {
  readonly chosen = new Set<T>();
  constructor(
    private readonly list: GList,
    private readonly keyOf: (element: unknown, index: number) => T,
    private readonly mayLeave: () => boolean = () => true,
    private readonly changed: () => void = () => {},
  ) {
    list.selectable = false;
    list.extData = { isTicked: (element: unknown, index: number) => this.chosen.has(this.keyOf(element, index)) };
    list.on('clickItem', this, this.toggle);
  }
  /**
   * Adding is free, while mayLeave is asked only when the last tick would go.
   */
  private toggle(item: ListRenderer): void {
    const key = this.keyOf(item.getData(), item.itemIndex);
    if (!this.chosen.has(key)) this.chosen.add(key);
    else if (this.chosen.size > 1 || this.mayLeave()) this.chosen.delete(key);
    this.list.redraw();
    this.changed();
  }
  /**
   * Does not call changed, so a caller must refresh whatever it derives from the ticks.
   */
  reset(...keys: T[]): void {
    this.chosen.clear();
    for (const key of keys) this.chosen.add(key);
    this.list.redraw();
  }
}

/** A row of such a list, with its tick. */
export class TickRow<Data, Fields extends object> extends ListRenderer<Data, Fields> {
  override setData(data: Data, index = 0): void {
    super.setData(data);
    // A row outside a list, or in one without extData, counts as not ticked.
    const ticks = this.benloneList?.extData as { isTicked(element: unknown, index: number): boolean } | undefined;
    this.selected = !!ticks?.isTicked(data, index);
  }
}
