/** The activities that have a page, by their number in `t_active_template`. */
export enum ActivityType {
  RechargeDays = 100,
  TotalRecharge = 101,
  DailyRecharge = 106,
  LevelGifts = 193,
  Exchange = 195,
  MidasTouch = 196,
  GrowUpGift = 204,
  Target = 210,
  LuckyPacks = 211,
  FestivalRecharge = 212,
  ThemeHeroes = 215,
  FestivalLogins = 216,
  FireProtection = 221,
  DiscountGifts = 223,
  HeroGathering = 224,
  PartyGift = 225,
  Valhalla = 226,
  BlackWeekCard = 302,
  MagicSummon = 304,
  NewServerExclusive = 307,
  SummonTargets = 309,
  BookRace = 900,
  StarRace,
  PowerRace,
  DiamondRace,
}

/** Days of an activity that never ends. */
export const FOREVER = 9999;
/** Brings diamonds for time in the game; it has no page. */
export const ONLINE_DIAMONDS = 306;
