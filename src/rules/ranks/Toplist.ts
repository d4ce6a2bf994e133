/** Rankings, as `t_toplist_config` numbers them: their rewards go by these numbers. */
export enum Toplist {
  Combat = 1,
  Trail = 3,
  ArenaDay,
  ArenaSeason,
  Guild,
  Campaign = 8,
  SkyLadder = 10,
  CrossArena = 12,
  GuildWar = 14,
  TianJie,
  TeamExpedition = 17,
  TrialTower = 39,
  RaceTemple,
  WeeklyTarget,
  Valhalla,
}
