import type { PanelType } from '#core/screens/PanelType';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';

declare module '#ui/ViewManager' {
  interface Opens {
    /** `true` where the chapter begins, otherwise the last checkpoint was won. */
    [PanelType.HeroPlotChapterView]: { open: boolean };
  }
}

class HeroPlotController extends BaseController {}

contribute({
  controllers: { HeroPlot: HeroPlotController },
  manners: { HeroPlotChapterView: { staysOpen: true } },
  screens: { HeroPlot: () => import('./screens') },
});
