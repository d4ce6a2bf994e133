import type { Moment } from '#rules/hours';
import type { Session } from '../Session';

export const MINUTE = 60_000;
export const HOUR = 60 * MINUTE;
export const DAY = 24 * HOUR;
/** The servers' zone. It never changes, so every day has 24 hours. */
export const ZONE = 8 * HOUR;
/** A Monday. */
const MONDAY = 4 * DAY - ZONE;

/** The latest time at which something began that repeats every so often. */
export const lastOf = (now: number, every: number, first = -ZONE): number =>
  first + Math.floor((now - first) / every) * every;
export const dayOf = (now: number): number => lastOf(now, DAY);
export const weekOf = (now: number): number => lastOf(now, 7 * DAY, MONDAY);
/** The number by which records name a day. */
export const dayNumber = (time: number): number => Math.round((dayOf(time) - dayOf(Date.UTC(2000, 0, 1))) / DAY);
/** The time with the servers' offset added: read as UTC it shows the servers' calendar, as tables write dates. */
export const asWritten = (now: number): number => now + ZONE;
/** 1 for Monday to 7 for Sunday. */
export const weekdayOf = (now: number): number => Math.floor((now - weekOf(now)) / DAY) + 1;
export const momentOf = (now: number): Moment => ({ weekday: weekdayOf(now), hour: (now - dayOf(now)) / HOUR });
/** When the month began. */
export function monthOf(now: number): number {
  const date = new Date(now + ZONE);
  return Date.UTC(date.getUTCFullYear(), date.getUTCMonth()) - ZONE;
}
/** The days of the player's server; the one on which it opened is the first. */
export const openDay = ({ world, player, now }: Session): number =>
  Math.floor((now - dayOf(world.server(player.server).opened)) / DAY) + 1;
