/** The activities that have a tab, by their number in `t_active_template`. */
export enum ActivityType {
  RechargeDays = 100,
  TotalRecharge = 101,
  DailyRecharge = 106,
  LevelGifts = 193,
  Exchange = 195,
  MidasTouch = 196,
  GrowUpGift = 204,
  Target = 210,
  FireProtection = 221,
  DiscountGifts = 223,
  HeroGathering = 224,
  Valhalla = 226,
  BlackWeekCard = 302,
}
