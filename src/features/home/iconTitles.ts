import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { ActiveTemplateUtil } from '#rules/activities/ActiveTemplateUtil';
import { IconResId } from '#widgets/IconResId';

/** Races of new servers; the first one that runs stands for all. */
const RACES = [902, 901, 900, 903];

/** The time left of the first activity that runs; nothing once it is over. */
function timeLeft(...types: number[]): string {
  const running = types.find((type) => ActiveTemplateUtil.isOpenActiveTemplate(type));
  const end = running && Cache.activeTemplate.getActivityInfoByType(running)?.endDt;
  const seconds = end ? Math.ceil((end - ClockManager.inst.nowMillisecond) / 1000) : 0;
  return seconds > 0 ? DateUtil.formatTime7(seconds) : '';
}
function nextLoginReward(): string {
  const { claimedNum, loginDayItems } = Cache.sevenDayLogin;
  const row = loginDayItems[claimedNum];
  return row ? Lang.get('领') + row.name : '';
}

/** What stands below an icon. It is looked at each second, so times run down. */
export const iconTitles: Partial<Record<IconResId, () => string>> = {
  [IconResId.SevenDayLogin]: nextLoginReward,
  [IconResId.NewServerRank]: () => timeLeft(...RACES),
  [IconResId.LimitActiveSeriesLottry]: () => Cache.serialLottery.getConditionSeriesLottery(),
  [IconResId.OnlineDiamond]: () => {
    const { isGet, secondsLeft } = Cache.onlineDiamond;
    return isGet || !secondsLeft ? '' : DateUtil.formatTime8(secondsLeft);
  },
};
