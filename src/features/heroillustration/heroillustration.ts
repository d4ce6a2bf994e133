import type { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';

class HeroIllustrationController extends BaseController {
  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
}

contribute({
  controllers: { HeroIllustration: HeroIllustrationController },
  screens: { HeroIllustration: () => import('./screens') },
});
