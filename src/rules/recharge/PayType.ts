/** What an order is for. The numbers travel. */
export enum PayType {
  Diamonds = 1,
  NewServerLimitBuy = 6,
  SuperFund = 7,
  GrowthFund = 8,
  FiveStarHero = 9,
  PrivilegeShop = 10,
  Pass = 11,
  /** Custom, grow-up and optional gifts; the activity tells them apart. */
  GrowUpGift = 12,
  BeginnerGift = 13,
  TimedGift = 14,
  WeekLimitBuy = 16,
  LuckyPack = 18,
  LimitDiscountGift = 21,
  ExclusivePrivilege = 22,
  PartyGift = 23,
  HugeDiscountGift = 24,
  SkinShop = 25,
  Hero = 26,
  BlackWeekCard = 27,
  KingProof = 28,
  NewServerExclusive = 29,
  WeekCard = 30,
  OneRMBSnapped = 31,
}

/** Payments are counted in tenths of a yuan. */
export const YUAN = 10;
