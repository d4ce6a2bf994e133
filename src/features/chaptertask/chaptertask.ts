import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';

class ChapterTaskController extends BaseController {}

contribute({
  controllers: { ChapterTask: ChapterTaskController },
  screens: { ChapterTask: () => import('./screens') },
});
