/*
 * Registers the feature with the game: cache, proxy and controller directly, the screens through a
 * function that imports them when called. The module declarations add the matching types, so that
 * uses of the daily cache and proxy and the data of both windows are checked. It also offers a
 * shortcut with a red dot.
 */
import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import type { MissionRow } from '#core/tables/t_mission';
import { Deed } from '#rules/missions/Deed';
import { missionCounts } from '#rules/missions/MissionUtil';
import { contribute } from '#ui/contribute';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { offerShortcut } from '#widgets/shortcuts';
import { DailyTasksCache } from './DailyTasksCache';
import { DailyTasksController } from './DailyTasksController';
import { DailyTasksProxy } from './DailyTasksProxy';

declare module '#core/cache/Cache' {
  interface Caches {
    daily: DailyTasksCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    daily: DailyTasksProxy;
  }
}
/**
 * Ties each panel to the data it is opened with; the share menu takes the type of its updateAll
 * from here.
 */
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.DailyTaskFinishedTipWindow]: MissionRow;
    [PanelType.DaillyTasksShareView]: { cfg: MissionRow; x: number; y: number };
  }
}

contribute({
  caches: { daily: DailyTasksCache },
  proxies: { daily: DailyTasksProxy },
  controllers: { DailyTasks: DailyTasksController },
  screens: { DailyTasks: () => import('./screens') },
  manners: { DailyTaskFinishedTipWindow: { staysOpen: true } },
});
offerShortcut({
  type: 2,
  name: '任务',
  isOpen: () => ModuleUtil.isModuleOpen(ModuleType.DailyTasks, null, false),
  press: () => ViewManager.showView(ModuleType.DailyTasks),
  dot: () => Cache.daily.dailyTasksRed(),
});
// Read afresh at each call, and 0 until the activity data has come.
missionCounts.set(Deed.DailyPoints, () => Cache.daily.SDailyActivity?.dailyActivity ?? 0);
