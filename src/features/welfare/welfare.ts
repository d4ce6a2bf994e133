import { Cache } from '#core/cache/Cache';
import type { PanelType } from '#core/screens/PanelType';
import type { ShopSellRow } from '#core/tables/t_shop_sell';
import { ClockManager } from '#core/time/ClockManager';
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

/** The player's day from which on the shop for holy feathers is open. */
const FEATHER_DAY = 7;
contribute({
  gates: {
    GrowthFundView: () => Cache.welfare.isFundLeft,
    HolyFeatherShop: () => ClockManager.inst.roleCreateDayNum >= FEATHER_DAY,
    WeekLimitBuyView: () => false,
  },
  caches: { welfare: WelfareCache },
  proxies: { welfare: WelfareProxy },
  controllers: { Welfare: WelfareController },
  screens: { Welfare: () => import('./screens') },
});
