import { Lang } from '#core/config/Lang';
import { type GuildSkillRow, guildSkillTable } from '#core/tables/t_guild_skill';
import { type Reward, readRewards } from '#rules/items/rewardText';

/** Levels of a line that the screen shows at a time. */
export const TIER = 6;
/** Each career has a line of its own. */
export const CAREERS = [1, 2, 4, 8];
const LINES: Record<number, string> = { 1: '力量', 2: '智慧', 4: '勇气', 8: '治疗' };
const TITLES: Record<number, string> = {
  1: '联盟技能等级-战士',
  2: '联盟技能等级-魔法',
  4: '联盟技能等级-坦克',
  8: '联盟技能等级-医疗',
};
/** What the line of a career is called on the screen of the skills. */
export const getSkillNameByCareer = (career: number): string => Lang.get(LINES[career]);
/** What it is called among the things that strengthen a hero. */
export const getCareerNameByCareer = (career: number): string => Lang.get(TITLES[career]);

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
