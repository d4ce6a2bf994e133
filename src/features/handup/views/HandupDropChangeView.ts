/*
 * Shows for a short while, in a window that is not modal, how the income of each item changes with
 * a new checkpoint. The window hands the changes to its list, and each row sets the old amount
 * beside the new one per minute.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { DropChange } from '#rules/campaign/HandupCache';
import type { HandupDropChangeView as Fields, HandupDropChangeItem as ItemFields } from '#ui/fields/Handup';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';

const SHOWN_FOR = 2;

export class HandupDropChangeItem extends ListRenderer<DropChange, ItemFields> {
  override setData(change: DropChange): void {
    super.setData(change);
    const { view } = this;
    view.newBaseItem.itemData = change.new;
    view.txt_itemName.text = change.new.itemInfo?.name ?? '';
    // An item that did not drop before has no old entry and counts as 0, so a fresh drop of 12
    // reads as 0 against 12.
    view.txt_oldAmount.text = String(change.old?.itemAmount ?? 0);
    view.txt_newAmount.text = `${change.new.itemAmount}${Lang.get('/分钟')}`;
  }
}

/** Shows how much more the new checkpoint brings than the last one; closes by itself. */
export class HandupDropChangeView extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Handup, 'HandupDropChangeView');
    this.modal = false;
  }
  override updateAll({ changes }: { changes: DropChange[] }): void {
    this.view.txt_currentCheckpointName.text = Cache.handup.tcheckpoint?.name ?? '';
    this.view.list_dropChangePairs.data = changes;
    this.closeIn(SHOWN_FOR);
  }
}
