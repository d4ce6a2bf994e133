import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { ViewManager } from '#ui/ViewManager';

/** The tasks have a window and no screen: ways to the feature lead there. */
class ChapterTaskController extends BaseController {
  override readonly leadsOn = true;
  override show(): void {
    ViewManager.showView(ModuleType.ChapterTask, PanelType.ChapterTaskWindow);
  }
}

contribute({
  controllers: { ChapterTask: ChapterTaskController },
  screens: { ChapterTask: () => import('./screens') },
});
