import { expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { ClockManager } from '#core/time/ClockManager';
import { Seconds } from '#core/time/units';
import { NetEventName } from '#net/NetEventName';
import { record } from '#net/records';
import { SSevenDayTarget } from '#protocol/target';
import { openGame } from '../../../test/openWidgets';
import type { Target } from './SevenDayTargetCache';
import type { SevenDayTagetAwardCell } from './views/SevenDayTagetAwardCell';
import { SevenDayTargetModule } from './views/SevenDayTargetModule';

test('a gift that was just bought keeps its place, so that the next tap buys no other', async () => {
  await openGame(['SevenDayTarget']);
  await import('./screens');
  const { sevenTarget } = Cache;
  vi.spyOn(sevenTarget, 'endDt', 'get').mockReturnValue(
    ClockManager.inst.nowMillisecond + (6 * Seconds.day + Seconds.hour) * 1000,
  );
  sevenTarget.sSevenDayTarget = record(SSevenDayTarget, {});
  const module = new SevenDayTargetModule();
  module.show();
  const { list_tab, TaskRewardList } = module.view;
  const gifts = (): number[] => (TaskRewardList.data as Target[]).map(({ data }) => data.id);
  list_tab.selectedIndex = 3;
  const before = gifts();
  sevenTarget.sSevenDayTarget.target.push(before[0]!);
  Dispatcher.event(NetEventName.SevenTargetReward);
  expect(gifts()).toEqual(before);
  expect((TaskRewardList.getChildAt(0) as SevenDayTagetAwardCell).view.finishImg.visible).toBe(true);
  list_tab.selectedIndex = 3;
  expect(gifts()).toEqual([...before.slice(1), before[0]]);
});
