/*
 * Tests the red dot of the login rewards against the loaded tables, with the present day held at
 * 3.
 */
import { expect, test, vi } from 'vitest';
import { ClockManager } from '#core/time/ClockManager';
import { record } from '#net/records';
import { SPlayerSevenDayLogin } from '#protocol/signin';
import { loadTables } from '../../../sandbox/game/loadTables';
import { SevenDayLoginCache } from './SevenDayLoginCache';

test('a dot says that a gift of this day or an earlier one waits', async () => {
  await loadTables();
  vi.spyOn(ClockManager.inst, 'roleCreateDayNum', 'get').mockReturnValue(3);
  const cache = new SevenDayLoginCache();
  const dotAfter = (...rewardState: number[]): number => {
    cache.sPlayerSevenDayLogin = record(SPlayerSevenDayLogin, { rewardState });
    return cache.redGetReward();
  };
  // Claims of 1 and 2 leave day 3, and claims of 1 and 3 leave day 2; after all three, day 4 is
  // still to come.
  expect([dotAfter(), dotAfter(1, 2), dotAfter(1, 3), dotAfter(1, 2, 3)]).toEqual([1, 1, 1, 0]);
});
