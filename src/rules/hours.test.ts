/*
 * Checks the closing hours around the weekend at fixed moments, and that `serverMoment` doesn't
 * depend on the time zone of the machine.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { ClockManager } from '#core/time/ClockManager';
import { crossArenaHours, isCrossArenaReckoned, isGuildBossReckoned, ladderHours, serverMoment } from './hours';

const HOUR = 3_600_000;
afterEach(() => {
  // A plain static field, which restoring the mocks leaves as it is.
  ClockManager.distime = 0;
  vi.restoreAllMocks();
});

test.each([
  [1, 12, 0, false, 0, false],
  [2, 22.5, 1.5, false, 0, false],
  [6, 0, 23, false, 47, false],
  [6, 23.5, 0, true, 23.5, false],
  [7, 22, 0, false, 1, false],
  [7, 23, 0, false, 0, true],
])('day %i at %f: arena %f hours more, ladder %f', (weekday, hour, arena, arenaEnds, ladder, bossEnds) => {
  const moment = { weekday, hour };
  expect([crossArenaHours(moment), isCrossArenaReckoned(moment)]).toEqual([arena, arenaEnds]);
  expect([ladderHours(moment), isGuildBossReckoned(moment)]).toEqual([ladder, bossEnds]);
});

test('the hour is that of the servers, wherever the player is', () => {
  // Saturday 23:30 where the servers stand, eight hours before Greenwich
  const now = Date.UTC(2026, 11, 26, 15, 30);
  // Adding the local offset cancels the machine's own zone: the sum is 8 hours on a machine at UTC
  // and 0 on one at UTC+8.
  ClockManager.distime = 8 * HOUR + new Date().getTimezoneOffset() * 60_000;
  vi.spyOn(ClockManager.inst, 'nowMillisecond', 'get').mockReturnValue(now);
  expect(serverMoment()).toEqual({ weekday: 6, hour: 23.5 });
});
