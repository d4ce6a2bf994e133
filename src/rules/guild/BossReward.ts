/** What a reward for places among a guild's bosses is for, as `t_guild_copy_rank_reward` numbers it. */
export enum BossReward {
  Realm = 2,
  Hurt = 3,
  Kills = 4,
}
