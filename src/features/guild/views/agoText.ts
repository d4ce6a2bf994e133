/*
 * Turns a moment in the past into a rounded-down age in days, hours or, if wanted, minutes.
 */
import { Lang } from '#core/config/Lang';
import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds } from '#core/time/units';

/** A time of the server as text: "3 hours ago". */
export function agoText(time: number, countsMinutes = false): string {
  // An age of 250 minutes gives 4 hours. The comparisons are strict, so exactly one hour isn't yet
  // told in hours.
  const ago = ClockManager.inst.nowMillisecond - time;
  if (ago > Milliseconds.day) return Lang.get('{0}天前', Math.floor(ago / Milliseconds.day));
  if (ago > Milliseconds.hour) return Lang.get('{0}小时前', Math.floor(ago / Milliseconds.hour));
  if (!countsMinutes) return Lang.get('1小时内');
  return ago > Milliseconds.minute ? Lang.get('{0}分钟前', Math.floor(ago / Milliseconds.minute)) : Lang.get('1分钟内');
}
