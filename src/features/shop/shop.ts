/*
 * Adds the shop to the game: its cache, its controller and its screens. The controller listens for
 * the shop info message and passes the reply to the cache under the field's name, along with the
 * event that tells the views. The screens are imported through a function, so their code is loaded
 * only when it is called.
 */
import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import type { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { NetEventName } from '#net/NetEventName';
import { CMD_MO_NENG_SHOP_INFO, type SMoNengShopInfo } from '#protocol/bag';
import type { ItemData } from '#rules/items/ItemData';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import type { Exchange, ExchangeShop } from './ExchangeShop';

declare module '#core/cache/Cache' {
  interface Caches {
    shop: ShopCache;
  }
}
/**
 * Ties each panel to the data it is opened with. These types have to match the parameter of
 * updateAll in the window concerned.
 */
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.LimitExchangeShopWindow]: ExchangeShop;
    [PanelType.LimitExchangeBuyWindow]: Exchange;
    [PanelType.ShopBuyWindow]: { itemData: ItemData; max?: number };
  }
}

class ShopCache extends CacheBase {
  moMenegShopInfo?: SMoNengShopInfo;
}
class ShopController extends BaseController {
  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    this.addQueryMsg(CMD_MO_NENG_SHOP_INFO, (info) =>
      Cache.shop.hear('moMenegShopInfo', info, NetEventName.MoNengShopInfo),
    );
  }
}

contribute({
  caches: { shop: ShopCache },
  controllers: { Shop: ShopController },
  screens: { Shop: () => import('./screens') },
});
