import { Cache } from '#core/cache/Cache';
import { ConstConfig } from '#core/config/ConstConfig';
import { ClockManager } from '#core/time/ClockManager';

const RULE = 'HeroRebrith';
/** How many rebirths are possible in a day. */
export const rebirthsADay = (): number => ConstConfig.getValue3(RULE);
/** Neither a young server nor a beginner has any. */
export const isRebirthOpen = (): boolean =>
  Cache.role.level >= ConstConfig.getValue2(RULE) && ClockManager.inst.serverOpenDateNum >= ConstConfig.getValue(RULE);
export const rebirthsLeft = (): number =>
  isRebirthOpen() ? Math.max(0, rebirthsADay() - Cache.hero.todayRebirthNum) : 0;
