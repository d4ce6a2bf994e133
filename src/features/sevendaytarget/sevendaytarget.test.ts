/*
 * Drives the activity's screen through its lists, its chests and dispatched events, with spies in
 * place of clock values, notices and requests. The tests share one Cache, so each sets the server
 * record it needs before it creates a module.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { OpenConfig } from '#core/config/OpenConfig';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { ClockManager } from '#core/time/ClockManager';
import { Seconds } from '#core/time/units';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { record } from '#net/records';
import { SSevenDayTarget } from '#protocol/target';
import { ViewManager } from '#ui/ViewManager';
import { Alert, type AlertMessage, AlertType } from '#ui/views/Alert';
import { openGame } from '../../../test/openWidgets';
import type { Target } from './SevenDayTargetCache';
import type { SevenDayTagetAwardCell } from './views/SevenDayTagetAwardCell';
import { SevenDayTargetModule } from './views/SevenDayTargetModule';

beforeAll(async () => {
  // The game is opened first; importing the screens then registers the module and the cells that
  // the tests create.
  await openGame(['SevenDayTarget']);
  await import('./screens');
});

test('a gift that was just bought moves to the end, and a second tap buys no other', () => {
  vi.useFakeTimers();
  const { sevenTarget } = Cache;
  // Without an end, updateAll returns before it shows a day, and the tabs and the gift list would
  // stay without data.
  vi.spyOn(sevenTarget, 'endDt', 'get').mockReturnValue(
    ClockManager.inst.nowMillisecond + (6 * Seconds.day + Seconds.hour) * 1000,
  );
  sevenTarget.sSevenDayTarget = record(SSevenDayTarget, {});
  const module = new SevenDayTargetModule();
  module.show();
  const { list_tab, TaskRewardList } = module.view;
  const gifts = (): number[] => (TaskRewardList.data as Target[]).map(({ data }) => data.id);
  // Index 3 is the last entry of TABS, the gifts, so TaskRewardList holds gift rows from here on.
  list_tab.selectedIndex = 3;
  const before = gifts();
  // Changes the record in place, as if the server had marked the first gift as bought. The event
  // then makes the module fetch the list again.
  sevenTarget.sSevenDayTarget.target.push(before[0]!);
  Dispatcher.event(NetEventName.SevenTargetReward);
  expect(gifts()).toEqual([...before.slice(1), before[0]]);
  expect((TaskRewardList.children.at(-1) as SevenDayTagetAwardCell).view.finishImg.visible).toBe(true);
  expect(TaskRewardList.touchable).toBe(false);
  // 600 milliseconds exceed the 500 of SETTLE, so the timer that makes the list touchable again
  // has run.
  timer.advance(600);
  expect(TaskRewardList.touchable).toBe(true);
});

test('a press on a chest shows what it holds; a full one is claimed, too', () => {
  const { sevenTarget } = Cache;
  const told: unknown[] = [];
  vi.spyOn(Alert, 'show').mockImplementation((message, { callBack } = {}) => {
    told.push((message as AlertMessage).alertStr);
    callBack?.(AlertType.YES);
    return undefined;
  });
  vi.spyOn(notices, 'roll').mockImplementation((text) => void told.push(text));
  vi.spyOn(GameProxy.sevenDayTarget, 'getSevenTargetActive').mockImplementation((_, id) => void told.push(id));
  // The first chest is marked as claimed, and the points are set to exactly what the second asks
  // for, which must already count as full. The third is neither claimed nor full.
  const [opened, full] = sevenTarget.getTasksActiveData().map(({ now }) => now);
  sevenTarget.sSevenDayTarget = record(SSevenDayTarget, { active: full!.points, activeTarget: [opened!.id] });
  const module = new SevenDayTargetModule();
  module.show();
  for (const chest of module.view.taskNumList.children.slice(0, 3)) chest.event('click', {});
  const shown = '当前活跃度奖励';
  // Every press gives the alert's text. The claimed chest adds a notice, the full one adds its id
  // through the request, and the third adds nothing.
  expect(told).toEqual([shown, '您已领取这份奖励', shown, full!.id, shown]);
});

test('when the week is over, its open screen says so and closes', () => {
  Cache.sevenTarget.sSevenDayTarget = record(SSevenDayTarget, {});
  vi.spyOn(OpenConfig, 'isOpen').mockReturnValue(true);
  // Day 7 still belongs to the week, so the first DateUpdate must stay silent. isOpen is held at
  // true, which leaves the step to day 8 as the only change before the second.
  const day = vi.spyOn(ClockManager.inst, 'roleCreateDayNum', 'get').mockReturnValue(7);
  const said = vi.spyOn(notices, 'roll').mockClear();
  const closes = vi.spyOn(ViewManager, 'hideView');
  new SevenDayTargetModule().show();
  Dispatcher.event(LocalEventName.DateUpdate);
  expect(said).not.toHaveBeenCalled();
  day.mockReturnValue(8);
  Dispatcher.event(LocalEventName.DateUpdate);
  timer.advance(20);
  expect(said).toHaveBeenCalledWith('该活动已结束！');
  expect(closes).toHaveBeenCalledWith(ModuleType.SevenDayTarget);
});
