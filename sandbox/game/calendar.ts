export const MINUTE = 60_000;
export const HOUR = 60 * MINUTE;
export const DAY = 24 * HOUR;
/** The servers' zone. It never changes, so every day has 24 hours. */
const ZONE = 8 * HOUR;
/** A Monday. */
const MONDAY = 4 * DAY - ZONE;

/** The latest beginning of something that comes again and again. */
export const lastOf = (now: number, every: number, first = -ZONE): number =>
  first + Math.floor((now - first) / every) * every;
export const dayOf = (now: number): number => lastOf(now, DAY);
export const weekOf = (now: number): number => lastOf(now, 7 * DAY, MONDAY);
/** When the month began. */
export function monthOf(now: number): number {
  const date = new Date(now + ZONE);
  return Date.UTC(date.getUTCFullYear(), date.getUTCMonth()) - ZONE;
}
