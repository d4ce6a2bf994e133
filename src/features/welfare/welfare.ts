import type { PanelType } from '#core/screens/PanelType';
import type { ShopSellRow } from '#core/tables/t_shop_sell';
import { contribute } from '#ui/contribute';
import { WelfareCache } from './WelfareCache';
import { WelfareController } from './WelfareController';
import { WelfareProxy } from './WelfareProxy';

declare module '#core/cache/Cache' {
  interface Caches {
    welfare: WelfareCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    welfare: WelfareProxy;
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    /** The goods, and how many of them the player can pay. */
    [PanelType.HolyFeatherShopBuyWindow]: { cfg: ShopSellRow; max: number };
  }
}

contribute({
  caches: { welfare: WelfareCache },
  proxies: { welfare: WelfareProxy },
  controllers: { Welfare: WelfareController },
  screens: { Welfare: () => import('./screens') },
});
