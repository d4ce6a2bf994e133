import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { ActiveTemplateUtil } from '#rules/activities/ActiveTemplateUtil';
import { RACES } from '#rules/activities/races';
import { IconResId } from '#widgets/IconResId';

/** The race whose name and time stand below the icon of all races. */
const raceNow = () => RACES.find((type) => ActiveTemplateUtil.isOpenActiveTemplate(type));
function raceLeft(): string {
  const running = raceNow();
  const end = running && Cache.activeTemplate.getActivityInfoByType(running)?.endDt;
  const seconds = end ? Math.floor((end - ClockManager.inst.nowMillisecond) / 1000) : 0;
  return seconds > 0 ? DateUtil.formatTime7(seconds) : '';
}
function nextLoginReward(): string {
  const { claimedNum, loginDayItems } = Cache.sevenDayLogin;
  const row = loginDayItems[claimedNum];
  return row ? Lang.get('领') + row.name : '';
}

/** The text below an icon. It is read each second, so that times count down. */
export const iconTitles: Partial<Record<IconResId, () => string>> = {
  [IconResId.SevenDayLogin]: nextLoginReward,
  [IconResId.NewServerRank]: raceLeft,
  // a second line would cover the icon below
  [IconResId.LimitActiveSeriesLottry]: () => Cache.serialLottery.getConditionSeriesLottery().replace('\n', ''),
  [IconResId.OnlineDiamond]: () => {
    const { isGet, secondsLeft } = Cache.onlineDiamond;
    return isGet || !secondsLeft ? '' : DateUtil.formatTime8(secondsLeft);
  },
};

/** Icons whose picture depends on the present event. */
export const iconPictures: Partial<Record<IconResId, () => string>> = {
  [IconResId.NewServerRank]() {
    const race = raceNow();
    return race ? URLManager.getImgUrl(`icon_${race}.png`, PackNameEnum.NewServerRank) : '';
  },
};
