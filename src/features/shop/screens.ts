/*
 * Registers the module, the windows and the list components of the shop. LimitExchangeShopWindow
 * is absent from the views because ShopModule holds it as a tab.
 */
import { contribute } from '#ui/contribute';
import { LimitExchangeBuyWindow, ShopBuyWindow } from './views/buyWindows';
import { LimitExchangeShopCell } from './views/LimitExchangeShopWindow';
import { ShopGodEquipItem, ShopGodEquipWindow } from './views/ShopGodEquipWindow';
import { ShopButton, ShopModule } from './views/ShopModule';

contribute({
  modules: { Shop: ShopModule },
  views: { LimitExchangeBuyWindow, ShopBuyWindow, ShopGodEquipWindow },
  components: { Shop: [LimitExchangeShopCell, ShopButton, ShopGodEquipItem] },
});
