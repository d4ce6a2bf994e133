/*
 * Shows the received items in a window that a press anywhere closes; whoever opens it passes the
 * items, which go straight to the list.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { ItemData } from '#rules/items/ItemData';
import type { Main } from '#ui/fields/GetItem';
import { BaseWindow } from '#ui/views/BaseWindow';

/** Lists what was received. */
export class GetItemView extends BaseWindow<Main> {
  constructor() {
    super(PackNameEnum.GetItem, 'Main');
  }
  override initOptUI(): void {
    this.closeAnywhere();
  }
  override updateAll(items: readonly ItemData[]): void {
    this.view.list_receivedItems.data = items;
  }
}
