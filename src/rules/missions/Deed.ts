/**
 * What missions ask for, by the numbers that tables and messages have for it. Servers may ask for more kinds than these;
 * no table of the game has them. The sandbox tells of each by `session.report`, or in `facts`;
 * `missionPlaces` leads to it.
 */
export enum Deed {
  /** A plot was played; the number says which one. */
  Plot = 1,
  SidePlot = 2,
  Checkpoint = 3,
  /** A copy was entered, by its id. */
  Copy = 4,
  Nothing = 6,
  Naming = 7,
  FriendGift = 8,
  Level = 9,
  HeroesOfLevel = 10,
  Summon = 11,
  ArenaWin = 12,
  VoyageDone = 13,
  QuickBattle = 14,
  GuildBoss = 16,
  TowerTop = 17,
  Power = 18,
  HeroesOfStar = 19,
  ProphetDraw = 23,
  /** The highest layer of the exploration. */
  ExploredLayer = 26,
  Login = 27,
  IdleGains = 38,
  Guide = 41,
  CheckpointLost = 44,
  DailyPoints = 49,

  // what must be so before a mission can be taken
  NeedsLevel = 101,
  NeedsMission = 102,
  NeedsCheckpoint = 103,
  NeedsMoreThanCheckpoint = 104,
  NeedsServerDay = 105,
  NeedsVip = 106,
  MidasTouch = 107,
  NeedsPlayerDay = 108,

  CopyToday = 301,
  QuickBattleToday = 302,
  VoyageSent = 303,
  TrailFloor = 304,
  DailyCopy = 306,
  /** A copy of a type was entered; the number is the type. */
  CopyOfType = 307,
  CopyEver = 309,
  ArenaRank = 310,
  ArenaPlace = 311,
  TowerFloor = 312,
  CupPlace = 314,
  Warships = 316,
  ThunderGuard = 321,
  ThunderCrossing = 322,
  WarshipLevel = 324,

  Friends = 401,
  Guild = 403,
  /** Equipment of a colour, or a better one, was forged. */
  ForgedColor = 404,
  StarHeroes = 405,
  RuneMelted = 406,
  HeroLevelUp = 409,
  Forged = 411,
  /** Something was bought in the shop with this code. */
  Purchase = 413,
  ElementTemple = 417,
  FestivalSummon = 421,
  HeroDecomposed = 422,
  Recharge = 423,
  TreasureSeeking = 428,
  /** A hero of a kind has so many stars. */
  OwnHero = 429,
  RechargeToday = 430,

  GuildSign = 1010,
  /** How many kinds of heroes the player has ever had. */
  HeroKinds = 1101,
}
