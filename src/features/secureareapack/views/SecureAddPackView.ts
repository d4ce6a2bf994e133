/*
 * Lists the items of the player's bag that can be given to the guild's warehouse, one tab for each
 * kind. A press on a tab, or a change in the player's items, runs list, which asks the warehouse
 * cache for the items of the chosen kind. A press on an item opens the window for donating it.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { NetEventName } from '#net/NetEventName';
import type { ItemData } from '#rules/items/ItemData';
import type { SecureAddPackCell as CellFields, SecureAddPackView as Fields } from '#ui/fields/SecureAreaCopy';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { KINDS } from '../SecureAreaPackCache';

/**
 * Keyed by the values in KINDS, so a kind added there needs a name here. The key -1 stands for
 * items of other kinds.
 */
const NAMES: Record<number, string> = { 2: '装备', 3: '道具', 4: '碎片', [-1]: '特殊' };

export class TabButtonGuildCell extends ListRenderer<number> {
  override setData(kind: number): void {
    super.setData(kind);
    this.title = Lang.get(NAMES[kind]);
  }
}
export class SecureAddPackCell extends ListRenderer<ItemData, CellFields> {
  override initOptUI(): void {
    // A press on an item is meant to choose it for donation, so the icon's own tooltip is turned
    // off.
    this.view.baseItem.enableToolTip = false;
  }
  override setData(item: ItemData): void {
    super.setData(item);
    this.view.baseItem.itemData = item;
  }
}

/** Chooses the items to give to the warehouse. */
export class SecureAddPackView extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.SecureAreaCopy, 'SecureAddPackView');
  }
  override initOptUI(): void {
    const { list_tab, list_itemsCanDonated: items } = this.view;
    list_tab.data = KINDS;
    list_tab.on('clickItem', this, this.list);
    items.on('clickItem', this, () =>
      ViewManager.showView(ModuleType.SecureAreaPack, PanelType.SecureAddDonateView, items.selectedData as ItemData),
    );
  }
  override addListenerOnShow(): void {
    const { PackItemsUpdate, PackStorehouseUpdate, PackRoleEquipUpdate } = NetEventName;
    // Each of these can change what may be donated, so the list is built again for the tab in use.
    for (const event of [PackItemsUpdate, PackStorehouseUpdate, PackRoleEquipUpdate])
      this.addAutoNetEvent(event, this, this.list);
  }
  override updateAll(): void {
    this.view.list_tab.selectedIndex = 0;
  }
  private list(): void {
    const { list_tab, list_itemsCanDonated } = this.view;
    // With no tab selected the index is -1, which is taken as the first tab.
    const kind = KINDS[Math.max(0, list_tab.selectedIndex)]!;
    list_itemsCanDonated.setVirtualData(Cache.secureAreaPack.donatable(kind));
  }
}
