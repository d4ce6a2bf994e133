/*
 * Tests the diamond reward: the window's change from countdown to claim button, and the rule for
 * the last day.
 */
import { readFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds } from '#core/time/units';
import { UIPackage } from '#engine/interface/UIPackage';
import { openWidgets, shownIn } from '../../../test/openWidgets';
import './onlinereward';
import { OnlineDiamondRewardWindow } from './views/OnlineDiamondRewardWindow';

test('when their time has come, the diamonds lie there to be taken', async () => {
  await openWidgets();
  // The window is built from its package, which therefore has to be added before the constructor
  // runs.
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/OnlineDiamondReward.bin', 'utf8'));
  const left = vi.spyOn(Cache.onlineDiamond, 'secondsLeft', 'get').mockReturnValue(60);
  const window = new OnlineDiamondRewardWindow();
  const seen = (): string[] => shownIn(window).map(({ name }) => name);
  window.show();
  expect(seen()).toContain('txt_timeVariable');
  left.mockReturnValue(0);
  // Called directly in place of the timer's next tick, so the test needs no waiting.
  window.updateAll();
  expect(seen()).toEqual(expect.arrayContaining(['rewardBaseItem', 'btn_claim']));
  expect(seen()).not.toContain('txt_timeVariable');
  window.hide();
});

test('on the last day there is nothing to come again for', () => {
  const midnight = ClockManager.inst.todayZeroTimeStamp;
  // An activity that ends at today's midnight has no day after today, and one that ends a day
  // later has one more. The cache entry is replaced by a stub that returns nothing but the end
  // time.
  const isLast = [midnight, midnight + Milliseconds.day].map((endDt) => {
    Object.assign(Cache, { activeTemplate: { getActivityInfoByType: () => ({ endDt }) } });
    return Cache.onlineDiamond.isLastDay;
  });
  expect(isLast).toEqual([true, false]);
});
