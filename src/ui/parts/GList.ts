import { Lang } from '#core/config/Lang';
import { Framework } from '#core/device/Framework';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { CLICK_ITEM, GList as LibraryList } from '#engine/interface/GList';
import type { GObject } from '#engine/interface/GObject';
import { GTextField } from '#engine/interface/GTextField';
import { UIObjectFactory } from '#engine/interface/UIObjectFactory';
import { UIPackage } from '#engine/interface/UIPackage';
import { Tween } from '#engine/stage/Tween';
import { host3d, type UI3DHost } from '#ui/hooks/host3d';
import { ListRenderer } from './ListRenderer';

const DIM = '#9ca9c0';
const MARGIN = 24;
/** Milliseconds in which rows fly in. */
export const FLIGHT = 300;

/** Rows have come or gone. */
export const FILLED = 'filled';

/** How items come in when `doAnimateShow` asks for it. */
export enum ListAnimation {
  None = 0,
  ScaleIn = 1,
  FlyUp = 4,
  FadeIn = 5,
}

/** The client's list: creates an item for each element of its data. */
export class GList extends LibraryList {
  /** Handed to every item as its last argument. */
  extData?: unknown;
  /** Addresses of single items, where they differ. */
  itemUrls?: string[] | null;
  /** The package in which item classes are looked up first. */
  pkg?: PackNameEnum;
  /** Called for each row after it was filled. */
  onFill?: (item: ListRenderer) => void;
  animateType = ListAnimation.None;
  animateCenterTime = 30;
  animateCenterOneByOneShowDelayTime = 10;
  animateAlphaTime = 20;
  animateAlphaOneByOneShowDelayTime = 60;
  private elements?: unknown[];
  /** Rows that slide out. */
  private readonly leaving = new Set<GObject>();
  private host?: UI3DHost;
  /** A window is as high as this list of it needs. */
  fits = false;
  private words = '';
  private label?: GTextField;

  /** Text in the middle of an empty list: why it is empty, and what to do. */
  override get text(): string {
    return this.words;
  }
  override set text(words: string) {
    this.words = words;
    this.tellEmpty();
  }
  /** The text isn't a row, so it lies beside them. */
  private tellEmpty(): void {
    const isEmpty = !!this.words && this.elements?.length === 0;
    if (this.label) this.label.visible = isEmpty;
    if (!isEmpty) return;
    if (!this.label) {
      this.label = new GTextField();
      this.label.setup({ size: 22, color: DIM, align: 'center' });
      Object.assign(this.label, { parent: this, wrap: true, autoSize: 'height' });
      this.display.addChild(this.label.display);
      if (this.onStage) this.label.stageChanged(true);
    }
    this.label.width = this.width - 2 * MARGIN;
    this.label.text = this.words;
    this.label.setXY(MARGIN, Math.max(0, (this.height - this.label.height) / 2));
  }
  override stageChanged(entered: boolean): void {
    super.stageChanged(entered);
    this.label?.stageChanged(entered);
  }
  protected override onResize(grownX: number, grownY: number): void {
    super.onResize(grownX, grownY);
    if (this.label?.visible) this.tellEmpty();
  }

  override get data(): unknown[] | undefined {
    return this.elements;
  }
  /**
   * Fills the list again; all items are returned to the pool first. While the server is asked for the elements it takes
   * null: an empty list would say that there are none.
   */
  override set data(elements: readonly unknown[] | null | undefined) {
    this.elements = elements ? (elements as unknown[]) : undefined;
    if (this.isVirtual) this.setVirtual(false);
    this.removeChildrenToPool();
    this.setSelectedIndex(-1);
    const urls = this.itemUrls && elements && this.itemUrls.length >= elements.length ? this.itemUrls : undefined;
    const rows = [...(elements ?? [])];
    this.addItemsFromPool(rows.length, (i) => this.fill(this.addItemFromPool(urls?.[i]), rows[i], i));
    this.event(FILLED);
    this.tellEmpty();
  }

  /** Fills the list, with objects for visible elements only. */
  setVirtualData(
    elements: readonly unknown[] | null,
    renderer?: GList['itemRenderer'],
    provider?: GList['itemProvider'],
    isLoop = false,
  ): void {
    // the old selection means nothing for new data
    if (elements !== this.elements) this.setSelectedIndex(-1);
    this.elements = elements ? (elements as unknown[]) : undefined;
    this.itemRenderer = renderer ?? ((index, item) => this.fill(item, this.elements?.[index], index));
    if (provider) this.itemProvider = provider;
    this.looping = isLoop;
    if (!this.isVirtual) this.setVirtual();
    this.numItems = elements?.length ?? 0;
    this.event(FILLED);
    this.tellEmpty();
  }

  /** Updates all rows in place. The selection stays, and no event is raised. */
  redraw(): void {
    if (this.isVirtual) this.refreshVirtualList();
    else this.children.forEach((item, i) => this.fill(item, this.elements?.[i], i));
  }
  /** Creates the rows again and selects the chosen one again, with its event. `redraw` does that silently. */
  refresh(): void {
    if (this.isVirtual) {
      this.setVirtualData(this.elements ?? null, this.itemRenderer, undefined, this.looping);
      return;
    }
    const selected = this.selectedIndex;
    this.data = this.elements;
    this.selectedIndex = selected;
  }
  pushItem(element: unknown): void {
    this.makeAll();
    this.elements ??= [];
    this.elements.push(element);
    this.fill(this.addItemFromPool(), element, this.elements.length - 1);
    this.event(FILLED);
    this.tellEmpty();
  }
  /** Removes a row and its element. The selection stays, unless that row was selected. */
  removeItem(index: number, slides = false, toLeft = true): void {
    this.makeAll();
    const item = this.getChildAt(index);
    if (!item) return;
    const remove = (): void => {
      const at = this.getChildIndex(item);
      if (at < 0) return;
      const chosen = this.selectedIndex;
      if (at === chosen) this.setSelectedIndex(-1);
      this.removeChildToPool(item);
      this.elements?.splice(at, 1);
      this.event(FILLED);
      this.tellEmpty();
      if (at < chosen) this.setSelectedIndex(chosen - 1);
      this.children.forEach((each, i) => {
        if (each instanceof ListRenderer) each.itemIndex = i;
      });
    };
    if (!slides) {
      remove();
      return;
    }
    this.leaving.add(item);
    Tween.to(item, { x: item.x + (toLeft ? -item.width : item.width) }, 200, 'linear', remove);
  }
  removeByItem(item: GObject, slides = false, toLeft = true): void {
    this.foldInvisibleItems = false;
    this.removeItem(this.getChildIndex(item), slides, toLeft);
  }
  /** Calls a method of every row. */
  callItemsFunc(name: string, ...args: unknown[]): void {
    for (const item of this.children) (item as unknown as Record<string, (...args: unknown[]) => void>)[name]!(...args);
  }

  /** Setting it counts as a tap on the item, and scrolls to it; `setSelectedIndex` does neither. */
  override get selectedIndex(): number {
    return super.selectedIndex;
  }
  override set selectedIndex(index: number) {
    this.setSelectedIndex(index);
    const item = index < 0 ? null : this.getItemByIndex(index);
    if (item) this.event(CLICK_ITEM, item);
  }
  get selectedItem(): GObject | null {
    return this.itemAt(this.selectedIndex);
  }
  get selectedData(): unknown {
    return this.elements?.[this.selectedIndex] ?? null;
  }
  /** The item of an element; a virtual list scrolls there first. */
  getItemByIndex(index: number): GObject | null {
    if (this.isVirtual) this.scrollToView(index);
    return this.itemAt(index);
  }

  /**
   * Every object made of the component that bears the class's name is an instance of it from now on, in the whole game:
   * families name their rows among the `components` that they contribute instead.
   */
  setItemRender(cls: new () => ListRenderer, name = cls.name): void {
    const pkg = this.pkg === undefined ? null : UIPackage.getItemURL(PackNameEnum[this.pkg], name);
    const url = pkg ?? UIPackage.getItemURL('Common', name);
    if (url) UIObjectFactory.setPackageItemExtension(url, cls);
    else
      Framework.logError(Lang.get('注册自定义组件失败：') + PackNameEnum[this.pkg ?? PackNameEnum.Common], '-', name);
  }

  override getFromPool(url?: string): GObject {
    const item = super.getFromPool(url || undefined);
    if (item instanceof ListRenderer && !item.isShow) {
      item.isShow = true;
      item.onShow();
    }
    return item;
  }
  /** A row that now shows another element loses its mark. */
  override renderItem(index: number, item: GObject): void {
    if (item instanceof ListRenderer && item.isMarked && index !== this.selectedIndex) item.btnSelected = false;
    super.renderItem(index, item);
  }
  override returnToPool(item: GObject): void {
    if (item instanceof ListRenderer) {
      if (item.isShow) {
        item.isShow = false;
        item.onHide();
      }
      // the next element isn't selected
      if (item.selected || item.isMarked) item.btnSelected = false;
    }
    // a list that is filled anew uses the row again
    if (this.leaving.delete(item)) Tween.clearAll(item);
    super.returnToPool(item);
  }

  doAnimateShow(): void {
    this.layoutNow();
    if (this.animateType === ListAnimation.FlyUp) {
      this.scrollToView(0);
      // further rows would put these into their places
      this.makeLater(FLIGHT);
    }
    // those that are made later aren't in sight
    this.made.forEach((item, i) => {
      Tween.clearAll(item);
      if (this.animateType === ListAnimation.ScaleIn) {
        item.setPivot(0.5, 0.5);
        item.setScale(0, 0);
        Tween.to(
          item,
          { scaleX: 1, scaleY: 1 },
          this.animateCenterTime,
          'quadOut',
          undefined,
          i * this.animateCenterOneByOneShowDelayTime,
        );
      } else if (this.animateType === ListAnimation.FadeIn) {
        item.alpha = 0;
        Tween.to(
          item,
          { alpha: 1 },
          this.animateAlphaTime,
          'linear',
          undefined,
          i * this.animateAlphaOneByOneShowDelayTime,
        );
      } else if (this.animateType === ListAnimation.FlyUp) {
        const y = item.y;
        item.y = y + this.height;
        // who scrolled meanwhile found it elsewhere, or moved it
        Tween.to(item, { y }, FLIGHT, 'quadOut', () => this.childResized());
      }
    });
  }

  get ui3dEffect(): UI3DHost {
    this.host ??= host3d.create(this);
    return this.host;
  }
  override dispose(): void {
    this.host?.dispose();
    this.label?.dispose();
    super.dispose();
  }

  private fill(item: GObject, element: unknown, index: number): void {
    if (!(item instanceof ListRenderer)) {
      // otherwise sample texts of the panel would look like data
      const { pkg, name } = item.packageItem ?? {};
      Framework.logError(Lang.get('注册自定义组件失败：') + pkg, '-', name);
      return;
    }
    item.benloneList = this;
    item.itemIndex = index;
    item.setData(element, index, this.elements?.length ?? 0, this.extData);
    this.onFill?.(item);
    if (item.isHaveGuide) Dispatcher.raise(LocalEventName.ViewOpenComplete, item.constructor.name);
  }
}
