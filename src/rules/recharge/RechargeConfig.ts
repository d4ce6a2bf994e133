/*
 * Finds products sold for money in the reward table, unpacks what they bring, and translates a
 * base price into the one of the player's operator. The lookups keep no state, and a search
 * without a match gives undefined, so callers must expect a missing row.
 */
import { Cache } from '#core/cache/Cache';
import { mapRmbRechargeTable } from '#core/tables/t_map_rmb_recharge';
import { type RechargeRewardRow, rechargeRewardTable } from '#core/tables/t_recharge_reward';
import { type WeekCardRow, weekCardTable } from '#core/tables/t_week_card';
import { readRewards } from '#rules/items/rewardText';

/** Kinds of products in `t_recharge_reward`. */
export enum RechargeRewardType {
  /**
   * These numbers are not those of PayType: diamonds are 7 here but 1 there, where 7 is the super
   * fund.
   */
  diamonds = 7,
  customGift = 200,
  beginnerGift = 203,
  growUpGift = 204,
  weekLimitBuy = 207,
  luckDogGift = 211,
  partGift = 225,
  limitDiscountGift = 223,
  blackWeekCard = 302,
  newServerExclusive = 307,
  privilegeShop = 1000,
  newServerLimitBuy = 1001,
  grouthFund = 1002,
  superFund = 1003,
  dailyWeekMonthGift = 1004,
  fiveStarHero = 1005,
  guildRedBag = 1006,
  ExclusivePrivilege = 9001,
  skinShop = 9002,
  hugeDiscountGift = 10000,
}

/** What is sold for money. Prices are in tenths of a yuan. */
export class RechargeConfig {
  static getCfgById(id: number): RechargeRewardRow | undefined {
    return rechargeRewardTable.get(id);
  }
  static getCfgByType(type: number): readonly RechargeRewardRow[] {
    return rechargeRewardTable.where({ type });
  }
  /** Counts from 1. */
  static getCfgByTypeAndNum(type: number, num: number): RechargeRewardRow | undefined {
    return rechargeRewardTable.where({ type })[num - 1];
  }
  static getCfgByTypeAndId(type: number, id: number): RechargeRewardRow | undefined {
    // Unlike getCfgById, this gives nothing when the id belongs to another type.
    return rechargeRewardTable.where({ type, id })[0];
  }
  static getCfgByTypeAndIndex(type: number, index: number): RechargeRewardRow | undefined {
    return rechargeRewardTable.where({ type, index })[0];
  }
  static getCfgByTypeAndRecharge(type: number, price: number): RechargeRewardRow | undefined {
    // The price must match exactly; among products of one type with equal prices the first row
    // wins.
    return rechargeRewardTable.where({ type, price })[0];
  }
  static getRewards(row: RechargeRewardRow | undefined): { itemId: number; num: number } | undefined {
    // Only the first reward counts; further ones are dropped, and without any the result is
    // undefined.
    const [reward] = readRewards(row?.reward);
    return reward && { itemId: reward.id, num: reward.count };
  }
}

/** What the player's operator charges, where it differs from the game's own price. */
export class MapRmbRechargeConfig {
  static getMapRmbRecharge(basePrice: number): number {
    // Until the role has an identity, the prices of proxy 0 apply.
    const proxy = Cache.role.entityId?.proxy ?? 0;
    // Without a row for this proxy and price the base price stays, so 1280 comes back as 1280.
    return mapRmbRechargeTable.where({ proxy, basePrice })[0]?.operatorPrice ?? basePrice;
  }
}

export class WeekCardConfig {
  static getCfgBy(): WeekCardRow | undefined {
    return weekCardTable.get(1);
  }
}
