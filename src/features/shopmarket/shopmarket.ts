import { ShopMarketCache } from '#rules/shops/ShopMarketCache';
import { contribute } from '#ui/contribute';
import { ShopMarketController } from './ShopMarketController';
import { ShopMarketProxy } from './ShopMarketProxy';
import { ShopProxy } from './ShopProxy';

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
});
