import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { NetProxy } from '#protocol/NetProxy';

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.ShopCompoundSuccess]: [items: Record<number, number>];
  }
}

/** Buys, sells and converts items of the bag. The changes come as a push. */
export class ShopProxy {
  buy(id: number, itemId: number, realPrice: number, num: number, bought?: () => void): void {
    NetProxy.shop.async_buy(this, bought ?? null, null, id, itemId, realPrice, num);
  }
  /** Takes items apart: the numbers by the uid of their stack. */
  resycle(items: Record<string, number>, recycled?: (items: Record<string, number>) => void): void {
    NetProxy.shop.async_recycle(this, () => recycled?.(items), null, items);
  }
  compound(ids: Record<number, number>): void {
    NetProxy.shop.async_compound(this, () => Dispatcher.raise(LocalEventName.ShopCompoundSuccess, ids), null, ids);
  }
  sellItem(items: Record<number, number>, sold?: () => void): void {
    NetProxy.shop.async_sellItem(this, sold ?? null, null, items);
  }
  /** Buys back items that were sold since the login. */
  repoItem(itemId: number, num: number, bought?: () => void): void {
    NetProxy.shop.async_buyItemDirec(this, bought ?? null, null, itemId, num);
  }
}
