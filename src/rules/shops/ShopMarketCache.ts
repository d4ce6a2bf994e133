import { CacheBase } from '#core/cache/CacheBase';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { SPlayerShop, SShopsInfo } from '#protocol/shop';

declare module '#core/cache/Cache' {
  interface Caches {
    shopMarket: ShopMarketCache;
  }
}

/** What each shop offers the player now, and what was bought there. */
export class ShopMarketCache extends CacheBase {
  readonly shopInfoList = new Map<number, SPlayerShop>();

  /** Shops without a record keep the one they had. */
  addShopInfoList(shop?: SPlayerShop | null): void {
    if (shop) this.shopInfoList.set(shop.shopCode, shop);
  }
  initDateShopInfo({ shops }: SShopsInfo): void {
    for (const shop of Object.values(shops)) this.addShopInfoList(shop);
    Dispatcher.event(LocalEventName.initShopMarkInfo);
  }
  updateShopInfo(shop: SPlayerShop): void {
    this.addShopInfoList(shop);
    Dispatcher.event(LocalEventName.updateShopMarkInfo);
  }
}
