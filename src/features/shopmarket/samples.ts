/*
 * Gives the buy window one sell row as its sample data.
 */
import type { ShopSellRow } from '#core/tables/t_shop_sell';
import type { Samples } from '#ui/samples';

export default {
  ShopMarketBuyView: ({ ConfigMgr }) => ({ cfg: ConfigMgr.getAllConfig('t_shop_sell')[12] as ShopSellRow }),
} satisfies Samples;
