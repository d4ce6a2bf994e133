/*
 * Supplies sample opening data for the purchase window: one shop row and a ceiling of three.
 */
import type { Samples } from '#ui/samples';

export default {
  HolyFeatherShopBuyWindow: ({ ConfigMgr }) => ({
    cfg: ConfigMgr.getAllConfig('t_shop_sell').find((row) => row[1] === 1005) as never,
    max: 3,
  }),
} satisfies Samples;
