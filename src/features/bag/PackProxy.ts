import { Cache } from '#core/cache/Cache';
import { NetProxy } from '#protocol/NetProxy';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';

export class PackProxy {
  /** `value` is the position of the chosen gift, where the item offers several. */
  use(item: ItemData, count = 1, value = 0, done?: () => void): void {
    // the answer brings the gains alone, without the time that they stand for
    if (ItemUtil.isQuickHandUp(item)) Cache.pack.curQuickHandUp = new ItemData(item.id, count);
    NetProxy.pack.async_use(this, done ?? null, null, item.bagType, item.uid, count, value);
  }
  sellEquip(id: number, count: number): void {
    NetProxy.equip.async_sellEquip(this, null, null, id, count);
  }
  sell(items: readonly ItemData[], done?: () => void): void {
    const uids = items.map((item) => item.uid);
    NetProxy.pack.async_sell(this, done ?? null, null, false, uids);
  }
}
