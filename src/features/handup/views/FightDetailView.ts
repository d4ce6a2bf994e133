/*
 * Lists up to four kinds of income with their amounts per minute, and leads to the full list. The
 * rows are taken from the campaign's cache at each update, and again when the campaign's info
 * changes while the view is shown.
 */
import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { GTextField } from '#engine/interface/GTextField';
import { NetEventName } from '#net/NetEventName';
import type { ItemData } from '#rules/items/ItemData';
import type { FightDetailView as Fields, FightSmallItem as ItemFields } from '#ui/fields/Fight';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';

const SHOWN = 4;

export class FightSmallItem extends ListRenderer<ItemData, ItemFields> {
  override setData(item: ItemData): void {
    super.setData(item);
    this.view.img_loader.url = item.getIconRes();
    this.view.getChild<GTextField>('count')!.text = `${item.itemAmount}/m`;
  }
}

/** The income of one minute of marching. */
export class FightDetailView extends BaseModule<Fields> {
  constructor() {
    super(null, PackNameEnum.Fight, 'FightDetailView');
  }
  override initOptUI(): void {
    // `detail` asks for the list of what can drop, which the window shows without waiting for
    // income that is on the way.
    this.view.btn_details.onClick(this, () =>
      ViewManager.showView(ModuleType.Handup, PanelType.HandupOffline, { detail: true }),
    );
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.HandupInfoUpdate, this, this.updateAll);
  }
  override updateAll(): void {
    // `slice` makes a new array, so the cache's own stays apart from the list's. Fewer than four
    // rewards are shown as they are.
    this.view.list_idleRates.data = Cache.handup.handupRewards.slice(0, SHOWN);
  }
}
