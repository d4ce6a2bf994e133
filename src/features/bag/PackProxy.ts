import { NetProxy } from '#protocol/NetProxy';
import type { ItemData } from '#rules/items/ItemData';

export class PackProxy {
  /** `value` is the position of the chosen gift, where the item offers several. */
  use({ bagType, uid }: ItemData, count = 1, value = 0, done?: () => void): void {
    NetProxy.pack.async_use(this, done ?? null, null, bagType, uid, count, value);
  }
  sell(items: readonly ItemData[], done?: () => void): void {
    const uids = items.map((item) => item.uid);
    NetProxy.pack.async_sell(this, done ?? null, null, false, uids);
  }
}
