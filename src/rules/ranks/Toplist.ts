/** Rankings, as `t_toplist_config` numbers them: their rewards go by these numbers. */
export enum Toplist {
  Combat = 1,
  Trail = 3,
  ArenaDay,
  ArenaSeason,
  Guild,
  Champion,
  Campaign,
  SkyLadder = 10,
  CrossArena = 12,
  PeakCup,
  GuildWar,
  TianJie,
  WeekCup,
  TeamExpedition,
  TrialTower = 39,
  RaceTemple,
  WeeklyTarget,
  Valhalla,
}
/** Places that rankings tell. */
export const LAST_PLACE = 100;
