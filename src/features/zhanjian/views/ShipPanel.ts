import { NetEventName } from '#net/NetEventName';
import { BaseTabView } from '#ui/views/BaseTabView';

/** What all development pages are shown with. */
export interface ShipData {
  zhanjianId: number;
}

/** A page on which the chosen ship grows; it follows the ship and what there is to pay with. */
export abstract class ShipPanel<Fields extends object> extends BaseTabView<Fields> {
  protected ship = 0;

  override addListenerOnShow(): void {
    for (const event of [NetEventName.ZhanJianInfoUpdate, NetEventName.PackItemsUpdate, NetEventName.MoneyUpdate])
      this.addAutoNetEvent(event, this, this.refresh);
  }
  override updateAll(data?: ShipData): void {
    if (data?.zhanjianId) this.ship = data.zhanjianId;
    this.refresh();
  }
  protected abstract refresh(): void;
}
