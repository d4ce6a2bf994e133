import { NetProxy } from '#protocol/NetProxy';

export class PackProxy {
  /** `value` is the position of the chosen gift, where the item offers several. */
  use(bagType: number, itemUid: number, num = 1, value = 0, handler?: () => void): void {
    NetProxy.pack.async_use(this, handler ?? null, null, bagType, itemUid, num, value);
  }
  sellEquip(id: number, count: number): void {
    NetProxy.equip.async_sellEquip(this, null, null, id, count);
  }
  sell(itemUids: number[], handler?: () => void): void {
    NetProxy.pack.async_sell(this, handler ?? null, null, false, itemUids);
  }
}
