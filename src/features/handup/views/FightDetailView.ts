import { Cache } from '#core/cache/Cache';
import type { GTextField } from '#engine/interface/GTextField';
import { NetEventName } from '#net/NetEventName';
import type { ItemData } from '#rules/items/ItemData';
import { BaseModule } from '#ui/BaseModule';
import type { FightDetailView as Fields, FightSmallItem as ItemFields } from '#ui/fields/Fight';
import { ListRenderer } from '#ui/ListRenderer';
import { ModuleType } from '#ui/ModuleType';
import { PackNameEnum } from '#ui/PackNameEnum';
import { PanelType } from '#ui/PanelType';
import { ViewManager } from '#ui/ViewManager';

const SHOWN = 4;

export class FightSmallItem extends ListRenderer<ItemData, ItemFields> {
  override setData(item: ItemData): void {
    super.setData(item);
    this.view.img_loader.url = item.getIconRes();
    this.view.getChild<GTextField>('count')!.text = `${item.itemAmount}/m`;
  }
}

/** What a minute of marching brings. */
export class FightDetailView extends BaseModule<Fields> {
  constructor() {
    super(ModuleType.Handup, PackNameEnum.Fight, 'FightDetailView');
    this.moduleType = undefined;
  }
  override initOptUI(): void {
    this.view.list_idleRates.setItemRender(FightSmallItem);
    this.view.btn_details.on('click', this, () =>
      ViewManager.showView(ModuleType.Handup, PanelType.HandupOffline, { detail: true }),
    );
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.HandupInfoUpdate, this, this.updateAll);
  }
  override updateAll(): void {
    this.view.list_idleRates.data = Cache.handup.handupRewards.slice(0, SHOWN);
  }
}
