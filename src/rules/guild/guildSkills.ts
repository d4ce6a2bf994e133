import { type GuildSkillRow, guildSkillTable } from '#core/tables/t_guild_skill';
import { type Reward, readRewards } from '#rules/items/rewardText';

/** Levels of a line that the screen shows at a time. */
export const TIER = 6;
/** Each career has a line of its own. */
export const CAREERS = [1, 2, 4, 8];

export const skillRow = (career: number, level: number): GuildSkillRow | undefined =>
  guildSkillTable.where({ level, career })[0];

/** What a reset gives back: all of the first kind of cost, half of the second. */
export function getResetItems(level: number, career: number): Reward[] {
  const sums: Reward[] = [];
  for (const row of guildSkillTable.where({ career })) {
    if (row.level > level) continue;
    for (const [i, { id, count }] of readRewards(row.cost).entries()) (sums[i] ??= { id, count: 0 }).count += count;
  }
  return sums.map(({ id, count }, i) => ({ id, count: i ? Math.floor(count / 2) : count }));
}
