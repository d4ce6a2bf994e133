/** The settings with which an activity opens its exchange shop. */
export interface ExchangeShop {
  title?: string;
  /** The type in the table `t_shop_sell_active`. */
  shopType?: number;
  activeId: number;
  /** The event after which the shop is drawn again. */
  eventName: number;
  /** How often goods were exchanged in this run. */
  bought(goodsId: number): number;
  exchange(activeId: number, goodsId: number, num: number): void;
}
/** The goods whose number the player chooses. */
export interface Exchange {
  shop: ExchangeShop;
  goodsId: number;
  max: number;
}
