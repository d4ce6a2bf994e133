/*
 * Registers the controller of the hero illustration and loads its screen on demand. The two
 * declarations give types to the event raised on closing and to the data the page opens with.
 */
import type { LocalEventName } from '#core/events/LocalEventName';
import type { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import type { HeroRow } from '#core/tables/t_hero';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import type { ViewFromData } from '#ui/views/ViewFromData';

declare module '#core/events/Dispatcher' {
  interface Events {
    /**
     * from is left undefined if the page was opened with a bare hero.
     */
    [LocalEventName.HeroIllustrationClosed]: [from?: ViewFromData];
  }
}

declare module '#ui/ViewManager' {
  interface Opens {
    [ModuleType.HeroIllustration]: ViewFromData | { hero?: HeroRow };
  }
}

class HeroIllustrationController extends BaseController {
  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
}

contribute({
  controllers: { HeroIllustration: HeroIllustrationController },
  screens: { HeroIllustration: () => import('./screens') },
});
