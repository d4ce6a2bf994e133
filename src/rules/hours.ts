import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds } from '#core/time/units';

/** A moment on the servers' calendar: Monday is day 1, Sunday 7; hours run on from midnight. */
export interface Moment {
  weekday: number;
  hour: number;
}
const [SATURDAY, SUNDAY] = [6, 7];
const CROSS_ARENA = [2, 4, SATURDAY];
/** The last hour of a season, in which nobody fights any more. */
export const RECKONS = 23;
/** Hours from the beginning of a week until the weekend, and until the seasons of ladder and cross-server arena end. */
export const WEEKEND = (SATURDAY - 1) * 24;
export const [CROSS_ARENA_ENDS, LADDER_ENDS] = [WEEKEND + RECKONS, (SUNDAY - 1) * 24 + RECKONS];

/** The hour of the day at which the ladder and the bosses of guilds close. */
export const closesToday = ({ weekday }: Moment): number => (weekday === SUNDAY ? RECKONS : 24);
export const isGuildBossReckoned = ({ weekday, hour }: Moment): boolean => weekday === SUNDAY && hour >= RECKONS;
export const isGradeMatchReckoned = ({ hour }: Moment): boolean => hour >= RECKONS;
export const isCrossArenaReckoned = ({ weekday, hour }: Moment): boolean => weekday === SATURDAY && hour >= RECKONS;
/** Hours for which matches of the cross-server arena are still fought today. */
export const crossArenaHours = ({ weekday, hour }: Moment): number =>
  CROSS_ARENA.includes(weekday) ? Math.max(0, (weekday === SATURDAY ? RECKONS : 24) - hour) : 0;
/** Hours until the weekend's ladder closes; 0 while it isn't open. */
export const ladderHours = ({ weekday, hour }: Moment): number =>
  weekday < SATURDAY ? 0 : Math.max(0, (SUNDAY - weekday) * 24 + RECKONS - hour);

/** The present moment, wherever the player is. */
export function serverMoment(): Moment {
  const { inst } = ClockManager;
  const now = inst.nowMillisecond;
  return {
    weekday: ClockManager.newDateInServer(now).getDay() || SUNDAY,
    hour: (now - inst.getDayStart(now)) / Milliseconds.hour,
  };
}
