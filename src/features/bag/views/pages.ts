import { Cache } from '#core/cache/Cache';
import { NetEventName } from '#net/NetEventName';
import type { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { BaseTabView } from '#ui/BaseTabView';
import type { PackDebrisItem as DebrisFields, PackPropPanel as PropFields } from '#ui/fields/Pack';
import type { GList } from '#ui/GList';
import { ListRenderer } from '#ui/ListRenderer';
import { ModuleType } from '#ui/ModuleType';
import { PanelType } from '#ui/PanelType';
import { ViewManager } from '#ui/ViewManager';
import { BaseItem } from '#widgets/cells/BaseItem';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { ToolTipSouceEnum } from '#widgets/tooltips/ToolTipManager';

const SELL_FROM = 20;

const byColor = (a: ItemData, b: ItemData): number => b.color - a.color || b.id - a.id;
const composableFirst = (a: ItemData, b: ItemData): number => b.debrisSort - a.debrisSort || byColor(a, b);

/** A fragment, and how many are still missing for the whole. */
export class PackDebrisItem extends ListRenderer<ItemData, DebrisFields> {
  override setData(item: ItemData): void {
    super.setData(item);
    const cell = this.view.baseItem as unknown as BaseItem;
    cell.toolTipSource = ToolTipSouceEnum.Pack;
    cell.itemData = item;
    this.view.bar_num.max = item.effectEx;
    this.view.bar_num.value = item.itemAmount;
    RedTipUtil.setCompRedTip(this, Cache.pack.itemPack.isCanComposite(item));
  }
  set enabledToolTip(isEnabled: boolean) {
    (this.view.baseItem as unknown as BaseItem).enableToolTip = isEnabled;
  }
}

/** A page lists the items of one kind, the best first. */
export abstract class PackPage<Fields extends { list_item: GList } = { list_item: GList }> extends BaseTabView<Fields> {
  protected readonly cell: new () => ListRenderer = BaseItem;
  protected readonly order = byColor;
  protected abstract fits(item: ItemData): boolean;

  override initOptUI(): void {
    this.view.list_item.setItemRender(this.cell);
    // tool-tips then offer what can be done with the items
    this.view.list_item.extData = { toolTipSource: ToolTipSouceEnum.Pack };
    this.view.list_item.setVirtual();
  }
  override updateAll(): void {
    this.updateItems();
    this.view.list_item.doAnimateShow();
    this.view.list_item.scrollToView(0);
  }
  updateItems(): void {
    const items = Cache.pack.itemPack.getItemsByFun((item) => !item.isNoTakeSpace && this.fits(item));
    this.view.list_item.data = items.sort(this.order);
  }
}

export class PackEquipPanel extends PackPage {
  protected override fits(item: ItemData): boolean {
    return item.type === 2 && !ItemUtil.isRune(item);
  }
}
export class PackPropPanel extends PackPage<PropFields> {
  protected override fits(item: ItemData): boolean {
    return ItemUtil.isProp(item);
  }
  override initOptUI(): void {
    super.initOptUI();
    this.view.btn_sell.on('click', this, () => ViewManager.showView(ModuleType.Pack, PanelType.PackPropSellWindow));
  }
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
export class PackDebrisPanel extends PackPage {
  protected override readonly cell = PackDebrisItem as new () => ListRenderer;
  protected override readonly order = composableFirst;
  protected override fits(item: ItemData): boolean {
    return ItemUtil.isDebris(item);
  }
}
export class PackCorePanel extends PackPage {
  protected override fits(item: ItemData): boolean {
    return ItemUtil.isRune(item);
  }
}
export class PackMachinePanel extends PackPage {
  protected override fits(item: ItemData): boolean {
    return ItemUtil.isMachine(item);
  }
}
export class PackMechPanel extends PackPage {
  protected override fits(item: ItemData): boolean {
    return ItemUtil.isMech(item);
  }
}
