import { NetEventName } from '#net/NetEventName';
import { BaseTabView } from '#ui/views/BaseTabView';

/** The data with which all pages of a ship are shown. */
export interface ShipData {
  zhanjianId: number;
}

/** A page for developing the chosen ship; drawn again when the ship or the player's items change. */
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
