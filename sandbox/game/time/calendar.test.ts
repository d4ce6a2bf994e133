/*
 * Checks the starts of day, week and month and the weekday at moments where they are easily
 * confused: one second before and at midnight, across a year's end, and around a leap day.
 */
import { expect, test } from 'vitest';
import { dayOf, monthOf, weekdayOf, weekOf } from './calendar';

/** Moments in Greenwich; what they belong to as clocks and calendars in the servers' zone show it. */
test.each([
  ['2026-12-31T15:59:59Z', '2026-12-31', '2026-12-28', '2026-12', 4],
  ['2026-12-31T16:00:00Z', '2027-01-01', '2026-12-28', '2027-01', 5],
  ['2027-01-03T15:59:59Z', '2027-01-03', '2026-12-28', '2027-01', 7],
  ['2027-01-03T16:00:00Z', '2027-01-04', '2027-01-04', '2027-01', 1],
  ['2028-02-28T23:30:00Z', '2028-02-29', '2028-02-28', '2028-02', 2],
  ['2028-02-29T20:00:00Z', '2028-03-01', '2028-02-28', '2028-03', 3],
])('%s is on %s, in the week from %s and in %s', (moment, day, monday, month, weekday) => {
  const now = Date.parse(moment);
  // The offset is written out here, so the expected times don't depend on the calendar's own ZONE.
  const midnight = (date: string): number => Date.parse(`${date}T00:00:00+08:00`);
  expect([dayOf(now), weekOf(now), monthOf(now), weekdayOf(now)]).toEqual([
    midnight(day),
    midnight(monday),
    midnight(`${month}-01`),
    weekday,
  ]);
});
