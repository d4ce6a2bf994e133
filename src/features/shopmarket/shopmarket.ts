import type { PanelType } from '#core/screens/PanelType';
import { ShopMarketCache } from '#rules/shops/ShopMarketCache';
import { contribute } from '#ui/contribute';
import { ShopMarketController } from './ShopMarketController';
import { ShopMarketProxy } from './ShopMarketProxy';
import { ShopProxy } from './ShopProxy';
import type { Wanted } from './views/ShopMarketBuyView';

declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.ShopMarketBuyView]: Wanted;
    /** The number of a shop among those that take points, and the coin that the player came to spend. */
    [PanelType.IntegrationShopPanel]: { index: number; coin?: number };
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    shopMarket: ShopMarketProxy;
    shopProxy: ShopProxy;
  }
}

contribute({
  caches: { shopMarket: ShopMarketCache },
  proxies: { shopMarket: ShopMarketProxy, shopProxy: ShopProxy },
  controllers: { ShopMarket: ShopMarketController },
  screens: { ShopMarket: () => import('./screens') },
});
