/*
 * Runs the claim animation and the finished-mission banner on real views in an opened game. Time
 * moves by hand, by advancing tweens and timers, so no test waits for the clock. The setup opens
 * the game and loads the screens before either test builds a view.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { OpenConfig } from '#core/config/OpenConfig';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { type MissionRow, missionTable } from '#core/tables/t_mission';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { GameProxy } from '#net/GameProxy';
import { MissionType } from '#rules/missions/MissionType';
import { MissionUtil } from '#rules/missions/MissionUtil';
import { openGame } from '../../../test/openWidgets';
import { DailyTasksUtil } from './DailyTasksUtil';
import type { DailyActivityView } from './views/DailyActivityView';
import { DailyTaskFinishedTipWindow } from './views/DailyTaskFinishedTipWindow';
import type { DailyTasksCell } from './views/DailyTasksCell';
import { DailyTasksModule } from './views/DailyTasksModule';

beforeAll(async () => {
  await openGame(['DailyTasks']);
  await import('./screens');
});

test('a claimed task slides out, the others close up, and then it is claimed', () => {
  const [first] = DailyTasksUtil.getMissionListByType(MissionType.Daily);
  // Just the first row counts as completed, and it is the one whose claim button is pressed below.
  vi.spyOn(MissionUtil, 'hasCompleted').mockImplementation((id) => id === first!.id);
  // The spy stands in for the request, so the test sees when it would go out without sending it.
  const claimed = vi.spyOn(GameProxy.daily, 'claimTask').mockImplementation(() => {});
  vi.spyOn(OpenConfig, 'isOpen').mockReturnValue(true);
  const module = new DailyTasksModule();
  module.show();
  module.openTab(null);
  const { dailyList } = (module.curPanel as DailyActivityView).view;
  const shown = (): number[] => (dailyList.data as MissionRow[]).map(({ id }) => id);
  const before = shown();
  expect(before[0]).toBe(first!.id);
  (dailyList.itemAt(0) as DailyTasksCell).view.btn_claim.event('click', {});
  // The press only starts the slide; the request belongs to its end.
  expect(claimed).not.toHaveBeenCalled();
  // Twenty steps of 16 ms make 320 ms, enough for the slide of 200 ms to end and the list to be
  // drawn again.
  for (let i = 0; i < 20; i++) {
    Tween.advance(16);
    timer.advance(16);
  }
  expect(claimed).toHaveBeenCalledWith(first!.id);
  expect(shown()).toEqual(before.slice(1));
  // The cell must be back at its old place, or the row now drawn at index 0 would stand off to the
  // side.
  expect((dailyList.itemAt(0) as DailyTasksCell).x).toBe(0);
});

test('the banner of a finished task makes way for a line-up', () => {
  const banner = new DailyTaskFinishedTipWindow();
  banner.show(missionTable.all()[0] as never);
  // Raises the event of an opened screen and tells whether the banner outlived it. The level-up
  // window is tried first because the line-up closes the banner for good.
  const isThereWith = (screen: number): boolean => {
    Dispatcher.raise(LocalEventName.ModuleShowed, screen, ViewIndex.Two);
    return banner.isShow;
  };
  // a new level often finishes a task
  expect([PanelType.PlayerLevelUpWindow, ModuleType.Formation].map(isThereWith)).toEqual([true, false]);
});
