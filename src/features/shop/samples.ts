/*
 * Supplies sample arguments with which the shop's screens can be opened without a running
 * activity.
 */
import type { Samples } from '#ui/samples';

export default {
  // The remainder gives counts of 0, 1 and 2, so the cells differ in what was bought.
  Shop: () => ({ activeId: 19801, eventName: 0, bought: (goodsId: number) => goodsId % 3, exchange() {} }),
  LimitExchangeBuyWindow: ({ ConfigMgr }) => ({
    shop: { activeId: 19801, eventName: 0, bought: () => 0, exchange() {} },
    goodsId: Number(ConfigMgr.getAllConfig('t_shop_sell_active')[0]![2]),
    max: 3,
  }),
  ShopBuyWindow: ({ Cache, ConfigMgr }) => {
    // Prefers an owned item that is sold, and takes the first owned one otherwise.
    const sold = ConfigMgr.getAllConfig('t_shop_sell').flatMap((row) => (row[1] === 100 ? row[13] : []));
    const owned = Cache.pack.itemPack.itemDatas;
    return { itemData: owned.find(({ id }) => sold.includes(id)) ?? owned[0]! };
  },
} satisfies Samples;
