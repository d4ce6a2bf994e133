/** What an activity's page opens the exchange shop with. */
export interface ExchangeShop {
  title?: string;
  /** Of `t_shop_sell_active`. */
  shopType?: number;
  activeId: number;
  /** After which the shop draws itself anew. */
  eventName: number;
  /** How often something was exchanged in this run. */
  bought(goodsId: number): number;
  exchange(activeId: number, goodsId: number, num: number, done: () => void): void;
}
/** How many exchanges of one kind of goods? */
export interface Exchange {
  shop: ExchangeShop;
  goodsId: number;
  max: number;
}
