/*
 * Registers the shop window, the buy window and the list cells; shopmarket.ts loads them by a
 * dynamic import, when the screens are needed.
 */
import { contribute } from '#ui/contribute';
import { ShopMarketBuyView } from './views/ShopMarketBuyView';
import { ShopMarketCell, ShopMarketCell1 } from './views/ShopMarketCell';
import { ShopMarketModuleView, ShopMarketTabCell } from './views/ShopMarketModuleView';

contribute({
  modules: { ShopMarket: ShopMarketModuleView },
  views: { ShopMarketBuyView },
  components: { ShopMarket: [ShopMarketCell, ShopMarketCell1, ShopMarketTabCell] },
});
