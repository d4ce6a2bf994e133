/*
 * Shows the pack as tab pages, one for each kind of item. PackPage does the common work:
 * updateItems filters the cache with the subclass's fits, sorts, fills the list and sets the text
 * for an empty page, and updateAll adds the animation and scrolls to the top. The subclasses
 * supply fits and, where they need it, a button that leads to a window, another order or further
 * steps. updateItems can also run alone, to refresh without animation or scrolling.
 */
import { Cache } from '#core/cache/Cache';
import { AudioManager } from '#core/device/AudioManager';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import type { GObject } from '#engine/interface/GObject';
import { NetEventName } from '#net/NetEventName';
import type { ItemData } from '#rules/items/ItemData';
import { ItemType } from '#rules/items/ItemType';
import { ItemUtil } from '#rules/items/ItemUtil';
import type {
  PackDebrisItem as DebrisFields,
  PackDebrisPanel as DebrisPageFields,
  PackEquipPanel as EquipFields,
  PackMechPanel as MechFields,
  PackPropPanel as PropFields,
} from '#ui/fields/Pack';
import { type GList, ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { ToolTipSouceEnum } from '#widgets/tooltips/ToolTipManager';

/**
 * Player level from which the prop page shows its sell button.
 */
const SELL_FROM = 20;
const RUNE_GONE = 'UI_ysqs_01';

/**
 * Higher colour first, and the higher id first within a colour. The windows for taking fragments
 * apart sort with it too.
 */
export const byColor = (a: ItemData, b: ItemData): number => b.color - a.color || b.id - a.id;
/**
 * The higher debrisSort comes first, whatever the colour; byColor only settles ties.
 */
const composableFirst = (a: ItemData, b: ItemData): number => b.debrisSort - a.debrisSort || byColor(a, b);

/** A fragment, and how many are still missing for the whole. */
export class PackDebrisItem extends ListRenderer<ItemData, DebrisFields> {
  override setData(item: ItemData): void {
    super.setData(item);
    const cell = this.view.baseItem;
    cell.toolTipSource = ToolTipSouceEnum.Pack;
    cell.itemData = item;
    // The bar sets the owned amount against the amount needed for a whole, such as 35 of 50.
    this.view.bar_num.max = item.effectEx;
    this.view.bar_num.value = item.itemAmount;
    RedTipUtil.setCompRedTip(this, Cache.pack.itemPack.isCanComposite(item));
  }
  set enabledToolTip(isEnabled: boolean) {
    this.view.baseItem.enableToolTip = isEnabled;
  }
}

/**
 * The parts that a page's view must have for updateItems to work.
 */
interface PageFields {
  list_item: GList;
  txt_none: GObject;
  shelf: GObject;
}
/** A page lists the items of one kind, the best first. */
export abstract class PackPage<Fields extends PageFields = PageFields> extends BaseTabView<Fields> {
  /**
   * A subclass may replace this field. Its value is not yet in place while the base constructor
   * runs, so the order must be read later, as updateItems does.
   */
  protected readonly order = byColor;
  /**
   * Decides whether an item belongs on the page. Items with isNoTakeSpace are dropped before this
   * is asked.
   */
  protected abstract fits(item: ItemData): boolean;

  override initOptUI(): void {
    // the tool-tips then have buttons to use or sell the item
    this.view.list_item.extData = { toolTipSource: ToolTipSouceEnum.Pack };
  }
  /**
   * The list gets its items first, so that the animation runs on the new rows.
   */
  override updateAll(): void {
    this.updateItems();
    this.view.list_item.animateType = ListAnimation.ScaleIn;
    this.view.list_item.doAnimateShow();
    this.view.list_item.scrollToView(0);
  }
  /**
   * Refills the page from the cache. The list is filled before the shelf is set, because whether
   * it scrolls depends on the new items; a missing scroll pane or a maxY of 0 counts as not
   * scrolling.
   */
  updateItems(): void {
    const items = Cache.pack.itemPack.getItemsByFun((item) => !item.isNoTakeSpace && this.fits(item));
    const { list_item, shelf, txt_none } = this.view;
    list_item.setVirtualData(items.sort(this.order));
    txt_none.visible = !items.length;
    // a list that scrolls would leave it behind
    shelf.visible = !list_item.scrollPane?.maxY;
  }
  /** Lets the button beneath the list open a window. */
  protected leadTo(panel: PanelType, button: GObject): void {
    button.on('click', this, () => ViewManager.showView(ModuleType.Pack, panel));
  }
}

export class PackEquipPanel extends PackPage<EquipFields> {
  override initOptUI(): void {
    super.initOptUI();
    this.leadTo(PanelType.PackEquipSellWindow, this.view.btn_sell);
  }
  protected override fits(item: ItemData): boolean {
    // Runes are kept out because PackCorePanel lists them.
    return item.type === ItemType.Equipment && !ItemUtil.isRune(item);
  }
}
export class PackPropPanel extends PackPage<PropFields> {
  protected override fits(item: ItemData): boolean {
    return ItemUtil.isProp(item);
  }
  override initOptUI(): void {
    super.initOptUI();
    this.leadTo(PanelType.PackPropSellWindow, this.view.btn_sell);
  }
  /**
   * Lets the button appear when the player reaches the level with the page open: hidden at 19,
   * shown from 20 on.
   */
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.PlayerLevelUpdate, this, this.updateSellBtnVisible);
  }
  override updateAll(): void {
    super.updateAll();
    this.updateSellBtnVisible();
  }
  updateSellBtnVisible(): void {
    this.view.btn_sell.visible = Cache.role.level >= SELL_FROM;
  }
}
export class PackDebrisPanel extends PackPage<DebrisPageFields> {
  protected override readonly order = composableFirst;
  override initOptUI(): void {
    super.initOptUI();
    this.leadTo(PanelType.PackDecomposeWindow, this.view.btn_decompose);
  }
  override updateAll(): void {
    super.updateAll();
    this.keepStill(this.view.list_item);
  }
  protected override fits(item: ItemData): boolean {
    return ItemUtil.isDebris(item);
  }
}
export class PackCorePanel extends PackPage {
  protected override fits(item: ItemData): boolean {
    return ItemUtil.isRune(item);
  }
  override updateItems(): void {
    // The effect sits on a cell, and after new data that cell may show another rune, so it is
    // removed first.
    this.view.list_item.ui3dEffect.removeEffect3d(RUNE_GONE);
    super.updateItems();
  }
  /** Plays the end of a rune in the list. */
  onCompose(uid: number): void {
    const list = this.view.list_item;
    // Searches the data that the list shows, not the cache, so this has to run before updateItems
    // takes the rune off the list.
    const index = ((list.data ?? []) as ItemData[]).findIndex((item) => item.uid === uid);
    // A rune that is not listed, or has no cell at the moment, ends the method with neither effect
    // nor sound.
    const cell = index < 0 ? null : (list.getItemByIndex(index) as ListRenderer | null);
    if (!cell) return;
    list.ui3dEffect.addEffect3d2(RUNE_GONE, cell, cell);
    AudioManager.playUISound('pack_compose');
  }
}
export class PackMachinePanel extends PackPage {
  protected override fits(item: ItemData): boolean {
    return ItemUtil.isMachine(item);
  }
}
export class PackMechPanel extends PackPage<MechFields> {
  override initOptUI(): void {
    super.initOptUI();
    this.leadTo(PanelType.MechComposeWindow, this.view.btn_compose);
  }
  protected override fits(item: ItemData): boolean {
    return ItemUtil.isMech(item);
  }
}
