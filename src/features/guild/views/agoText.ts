import { Lang } from '#core/config/Lang';
import { ClockManager } from '#core/time/ClockManager';

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
export const DAY = 24 * HOUR;

/** How long ago a moment of the server was. */
export function agoText(time: number, countsMinutes = false): string {
  const ago = ClockManager.inst.nowMillisecond - time;
  if (ago > DAY) return Lang.get('{0}天前', Math.floor(ago / DAY));
  if (ago > HOUR) return Lang.get('{0}小时前', Math.floor(ago / HOUR));
  if (!countsMinutes) return Lang.get('1小时内');
  return ago > MINUTE ? Lang.get('{0}分钟前', Math.floor(ago / MINUTE)) : Lang.get('1分钟内');
}
