import { type ShopRow, shopTable } from '#core/tables/t_shop';
import { type ShopSellRow, shopSellTable } from '#core/tables/t_shop_sell';
import { type ShopSellActiveRow, shopSellActiveTable } from '#core/tables/t_shop_sell_active';

/** The most pieces of one purchase. */
export const MOST_AT_ONCE = 999;
/** Shops with rules of their own. */
export enum ShopCode {
  Direct = 100,
  Items = 1000,
  Heroes = 1001,
  Skills = 1002,
  Skins = 1003,
  Lucky = 1004,
  HolyFeather = 1005,
  Thunder = 2001,
  Arena = 2002,
  Guild = 2003,
  Grade = 2005,
  Ladder = 2101,
  WeekCup = 2102,
  PeakCup = 2103,
  Prophet = 2104,
  TreasureSeeking = 2105,
  GodEquip = 2106,
  CrossArena = 2107,
}

/** All shops and what they sell. */
export class ShopConfig {
  static getShopSell(itemId: number, shopCode: number = ShopCode.Items): ShopSellRow | null {
    return shopSellTable.where({ shopCode, itemId })[0] ?? null;
  }
  static getSellsByCode(shopCode: number): readonly ShopSellRow[] {
    return shopSellTable.where({ shopCode });
  }
  static getShopSellById(sellId: number): ShopSellRow | undefined {
    return shopSellTable.where({ sellId })[0];
  }
  static getShopCfgByType2(type2: number): readonly ShopRow[] {
    return shopTable.where({ type2 });
  }
  static getShopSellProphe(phyle: number, shopCode: number = ShopCode.Prophet): readonly ShopSellRow[] {
    return shopSellTable.where({ shopCode, phyle });
  }
}

/** What the exchange shops of activities offer. */
export class ShopSellActiveConfig {
  static getCfgByShopType(shopType: number): readonly ShopSellActiveRow[] {
    return shopSellActiveTable.where({ shopType });
  }
}

/** Offered from one day of the server to another, or always. */
export const isOffered = ({ firstDay, lastDay }: ShopSellRow, day: number): boolean =>
  !firstDay || !lastDay || (firstDay <= day && day <= lastDay);
/** Pieces that one purchase brings. */
export const piecesOf = ({ count }: ShopSellRow): number => Math.max(1, count || 0);

/** The chapter of TianJie that the player has reached: it opens goods of the god-equipment shop. TianJie sets it. */
export const shopProgress = { chapter: (): number => 1 };
