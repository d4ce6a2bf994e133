import type { Samples } from '#ui/samples';

const shop = {
  activeId: 19801,
  eventName: 0,
  bought: (goodsId: number) => goodsId % 3,
  exchange() {},
};

export default {
  LimitExchangeShopWindow: () => shop,
  LimitExchangeBuyWindow: ({ ConfigMgr }) => ({
    shop,
    goodsId: Number(ConfigMgr.getAllConfig('t_shop_sell_active')[0]![2]),
    max: 3,
  }),
  ShopBuyWindow: ({ Cache, ConfigMgr }) => {
    const sold = ConfigMgr.getAllConfig('t_shop_sell').flatMap((row) => (row[1] === 100 ? row[13] : []));
    return { itemData: Cache.pack.itemPack.itemDatas.find(({ id }) => sold.includes(id))! };
  },
} satisfies Samples;
