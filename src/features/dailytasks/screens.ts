/*
 * Registers the tab module, both windows and the list cells. It is reached through a dynamic
 * import, so the view classes it pulls in load apart from the controller and cache. The tab pages
 * aren't listed because the module names them itself.
 */
import { contribute } from '#ui/contribute';
import { DaillyTasksShareView, DailyTasksShareCell } from './views/DaillyTasksShareView';
import { DailyTasksActivityCell } from './views/DailyActivityView';
import { DailyExperienceCell, DailyExperienceTypeButton } from './views/DailyExperienceView';
import { DailyTaskFinishedTipWindow } from './views/DailyTaskFinishedTipWindow';
import { DailyTasksCell, DailyTasksReworldCell } from './views/DailyTasksCell';
import { DailyTasksModule, DailyTasksTypeCell } from './views/DailyTasksModule';

contribute({
  modules: { DailyTasks: DailyTasksModule },
  views: { DaillyTasksShareView, DailyTaskFinishedTipWindow },
  components: {
    DailyTasks: [
      DailyTasksActivityCell,
      DailyTasksCell,
      DailyTasksReworldCell,
      DailyTasksShareCell,
      DailyTasksTypeCell,
      DailyExperienceCell,
      DailyExperienceTypeButton,
    ],
  },
});
