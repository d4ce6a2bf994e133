import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { NetProxy } from '#protocol/NetProxy';

export class ShopMarketProxy {
  /** Buys goods. With slot 0 the server finds the row by its sell id. */
  buyItem(id: number, sellId: number, num: number, bought?: () => void): void {
    NetProxy.shop.async_buyItem(this, bought ?? null, null, id, sellId, num);
  }
  /** Refreshes the goods; the server uses up free refreshes first. */
  refresh(shopCode: number, refreshed?: () => void): void {
    const done = (): void => {
      notices.roll(Lang.get('刷新成功'));
      refreshed?.();
    };
    NetProxy.shop.async_refresh(this, done, null, shopCode);
  }
}
