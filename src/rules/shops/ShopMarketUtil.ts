import { Cache } from '#core/cache/Cache';
import { OpenConfig } from '#core/config/OpenConfig';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { ShopSellRow } from '#core/tables/t_shop_sell';
import { ClockManager } from '#core/time/ClockManager';
import type { SPlayerShop, SShopItem } from '#protocol/shop';
import { isOffered, ShopCode } from './ShopConfig';

/** Something on offer: a slot of the shop's record, or with `id` 0 a row that the shop always has. */
export interface ShopGoods {
  id: number;
  info: SShopItem | ShopSellRow;
}

/** What is on offer, and how much of it was bought. */
export class ShopMarketUtil {
  /** True until the shops were opened: then free refreshes don't light a red dot any more. */
  private static isFirst = true;

  static getShopInfoByShopCode(shopCode: number): SPlayerShop | undefined {
    return Cache.shopMarket.shopInfoList.get(shopCode);
  }
  /** The goods that the server has chosen for a shop, by slot. */
  static getShopCellByShopCode(shopCode: number): { id: number; info: SShopItem }[] {
    return Object.entries(ShopMarketUtil.getShopInfoByShopCode(shopCode)?.goods ?? {})
      .map(([id, info]) => ({ id: Number(id), info }))
      .sort((a, b) => a.id - b.id);
  }
  static getShopSellBuyNumByShopCodeAndId(shopCode: number, id: number): number {
    return ShopMarketUtil.getShopInfoByShopCode(shopCode)?.goods[id]?.bought ?? 0;
  }
  private static find(shopCode: number, sellId: number): { id: number; info: SShopItem } | undefined {
    return ShopMarketUtil.getShopCellByShopCode(shopCode).find(({ info }) => info.itemId === sellId);
  }
  static getShopSellTagIdByShopCpdeAndSellId(shopCode: number, sellId: number): number {
    return ShopMarketUtil.find(shopCode, sellId)?.id ?? 0;
  }
  static getShopSellBuyNumByShopCodeAndSellId(shopCode: number, sellId: number): number {
    return ShopMarketUtil.find(shopCode, sellId)?.info.bought ?? 0;
  }
  /** How many more the player may buy; nothing where there is no limit. */
  static getLeft(
    { limit, shopCode, sellId }: ShopSellRow,
    bought = ShopMarketUtil.getShopSellBuyNumByShopCodeAndSellId(shopCode, sellId),
  ): number | undefined {
    return limit ? Math.max(0, limit - bought) : undefined;
  }
  /** The rows that are offered on this day of the server. */
  static getShopSellListBySeverOpenDay(list: readonly ShopSellRow[]): { id: 0; info: ShopSellRow }[] {
    return list.filter((row) => isOffered(row, ClockManager.inst.serverOpenDateNum)).map((info) => ({ id: 0, info }));
  }

  /** Puts out the red dot for free refreshes. */
  static noteSeen(): void {
    if (!ShopMarketUtil.isFirst) return;
    ShopMarketUtil.isFirst = false;
    Dispatcher.event(LocalEventName.initShopMarkInfo);
  }
  static isShopRed(): number {
    const isOpen = OpenConfig.isOpen('ShopMarket', false) && OpenConfig.isOpen('SpriteShopPanel', false);
    const free = ShopMarketUtil.getShopInfoByShopCode(ShopCode.Lucky)?.refresh_free ?? 0;
    return Number(isOpen && ShopMarketUtil.isFirst && free > 0);
  }
}
