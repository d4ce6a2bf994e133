import { guide } from '#ui/hooks/guide';
import { host3d, type UI3DHost } from '#ui/hooks/host3d';
import { GButton } from './GButton';
import type { GList } from './GList';

/**
 * The base of every list item. `Data` is what the list hands it, `Fields` the named parts of its component, which it
 * reads through `view`.
 */
export class ListRenderer<Data = unknown, Fields extends object = object> extends GButton {
  /** Place of the element in the list. */
  itemIndex = -1;
  /** The list that filled the item last. */
  benloneList?: GList;
  /** Whether a list uses the item now. */
  isShow = false;
  /** Whether a press does something at once: those of other rows only choose or show something. */
  isDeed = false;
  /** Whether the tutorial points at parts of items like this. */
  isHaveGuide = false;
  private element?: Data;
  private host?: UI3DHost;

  get view(): this & Fields {
    return this as this & Fields;
  }

  override constructFromXML(description: unknown): void {
    super.constructFromXML(description);
    this.isHaveGuide = guide.registerGuide(this);
    this.initOptUI();
  }
  /** Wires the item's parts, once. */
  initOptUI(): void {}
  /** Called when a list begins to use the item, and when it stops. */
  onShow(): void {}
  onHide(): void {}

  /** Shows an element; subclasses call the base first. */
  setData(data: Data | undefined, _index?: number, _length?: number, _extData?: unknown): void {
    this.element = data;
  }
  getData(): Data | undefined {
    return this.element;
  }
  /** Shows the same element again, with all that its list has given. */
  refresh(): void {
    const { benloneList: list } = this;
    this.setData(this.element, this.itemIndex, list?.data?.length ?? 0, list?.extData);
  }
  isMarked = false;
  /** A marked item ignores further taps. */
  set btnSelected(value: boolean) {
    this.isMarked = value;
    this.selected = value;
    this.touchable = !value;
  }

  get ui3dEffect(): UI3DHost {
    this.host ??= host3d.create(this);
    return this.host;
  }
  override dispose(): void {
    if (this.isShow) this.onHide();
    this.host?.dispose();
    this.benloneList = undefined;
    super.dispose();
  }
}
