/*
 * Opens a popup list on a click and takes the pressed item as the new selection. The popup is
 * built at the first opening, kept for later ones and hung into the root, not into the button, so
 * the button has to remove and dispose of it itself. While it is open, a listener on the stage
 * closes it on a press elsewhere.
 */
import { type PointerEvent2D, stage } from '../stage/Stage';
import { timer } from '../stage/Timer';
import { buildObject } from './buildObject';
import { GButton } from './GButton';
import type { GComponent } from './GComponent';
import type { GList } from './GList';
import type { GObject } from './GObject';
import { root } from './GRoot';

/**
 * Limits the height of the list's content, without the popup's border; longer lists scroll.
 */
const TALLEST = 400;
const DISTANCE = 4;

/** A button that drops a list of its items; the list is a component with a child "list". */
export class GComboBox extends GButton {
  /**
   * `items`, `values` and `icons` run parallel: one index picks from all three.
   */
  items: string[] = [];
  values: string[] = [];
  icons: string[] = [];
  /**
   * Read only when the popup is first built; a later change has no effect.
   */
  popup = 'ui://Common/ComboPopup';
  private index = -1;
  private box?: GComponent;

  get selectedIndex(): number {
    return this.index;
  }
  /**
   * Raises no `changed`; only a choice by the player does. An index outside the items, such as -1,
   * empties the title.
   */
  set selectedIndex(index: number) {
    this.index = index;
    this.title = this.items[index] ?? '';
    if (this.icons.length) this.icon = this.icons[index] ?? '';
  }
  get value(): string {
    return this.values[this.index] ?? '';
  }
  /**
   * An unknown value gives -1 and so clears the selection.
   */
  set value(value: string) {
    this.selectedIndex = this.values.indexOf(value);
  }

  override stageChanged(entered: boolean): void {
    super.stageChanged(entered);
    if (!entered) this.close();
  }
  override dispose(): void {
    this.close();
    this.box?.dispose();
    super.dispose();
  }

  /**
   * Replaces the click of GButton entirely, so `mode` and a bound page play no part.
   */
  protected override onClicked(): void {
    if (this.box?.parent) {
      this.close();
      return;
    }
    this.box ??= buildObject(this.popup) as GComponent;
    const list = this.box.getChild<GList>('list')!;
    list.itemRenderer = (index, item) => {
      (item as GComponent).title = this.items[index]!;
      if (this.icons.length) (item as GComponent).icon = this.icons[index] ?? '';
    };
    list.numItems = this.items.length;
    // The content height read below needs the rows in place.
    list.layoutNow();
    list.on('clickItem', this, this.choose);
    // What the popup needs around its list. With a border of 20, content of 80 gives a height of
    // 100, content of 900 gives 420.
    const border = this.box.height - list.height;
    this.box.setSize(this.width, Math.min(list.scrollPane!.contentHeight, TALLEST) + border);
    this.placePopup(this.box);
    root.addChild(this.box);
    // the press that opened the list must not close it
    timer.callLater(this, () => stage.on('down', this, this.pressedElsewhere));
  }

  /** Beneath the button, or above it where the screen ends. */
  private placePopup(box: GComponent): void {
    const corner = this.localToGlobal(0, this.height + DISTANCE);
    const at = root.globalToLocal(corner.x, corner.y);
    const fits = at.y + box.height <= stage.height;
    // For a button 30 high and a popup of 100, y goes from 34 below the button's top to 104 above
    // it, which leaves the same gap of 4.
    box.setXY(at.x, fits ? at.y : at.y - box.height - this.height - 2 * DISTANCE);
  }
  private choose(item: GObject): void {
    const list = this.box!.getChild<GList>('list')!;
    // The index is set before the event, so listeners read the new value. Choosing the current
    // item again raises it, too.
    this.selectedIndex = list.itemIndexOf(item);
    this.close();
    this.event('changed');
  }
  private pressedElsewhere(event: PointerEvent2D): void {
    for (let object = event.target as GObject | null; object; object = object.parent)
      if (object === this.box || object === this) return;
    this.close();
  }
  private close(): void {
    this.box?.removeFromParent();
    stage.off('down', this, this.pressedElsewhere);
  }
}
