import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { readRewards } from '../items/rewardText';

/** Hours and minutes; minutes only where there are some, hours always unless told otherwise. */
function inWords(minutes: number, hasHours = true): string {
  const hours = Math.floor(minutes / 60);
  const rest = minutes % 60;
  return (hours || hasHours ? Lang.get('{0}小时', hours) : '') + (rest ? Lang.get('{0}分钟', rest) : '');
}

/** Minutes a day that minors may play. */
export function dailyLimit(isHoliday: boolean): number {
  return isHoliday ? ConstConfig.getValue('MoreAddictionLimit') : ConstConfig.getValue2('MoreAddictionLimit');
}
export function limitsInWords(): string {
  const [workday, holiday] = [dailyLimit(false), dailyLimit(true)].map((minutes) => inWords(minutes));
  return Lang.get('工作日每天游戏时长最多为{0}，法定节假日每天游戏时长最多为{1}', workday, holiday);
}
export function usedUpText(isHoliday: boolean): string {
  return Lang.get('你今日的在线时间已满{0}。（未成年用户{1}）', inWords(dailyLimit(isHoliday)), limitsInWords());
}

/** What the time played today means for the player's income, as a text. */
export function incomeText(seconds: number): string {
  const minutes = Math.ceil(seconds / 60);
  const steps = readRewards(ConstConfig.getMap('AddictionLimit')).sort((a, b) => b.id - a.id);
  const cut = steps.find(({ id }) => id <= minutes)?.count ?? 0;
  const played = inWords(minutes, false);
  if (cut >= 100) return noIncomeText(ConstConfig.getValue('AddictionLimit') / 60);
  if (cut > 0) return Lang.get('您已累计在线{0}，当前收益变成正常的{1}%，请合理安排游戏时间。', played, 100 - cut);
  return Lang.get('您累计在线时间已满{0}，请合理安排游戏时间。', played);
}
export const noIncomeText = (hours: number): string =>
  Lang.get('您已进入不健康游戏时间，当前收益降为零，直到您的累计下线时间满{0}小时后，才能恢复正常', hours);
