/*
 * Joins the story book to the rest of the game: contribute registers its cache, proxy, controller
 * and screens, and the module declarations add their names to the shared types. The controller
 * passes what the server pushes to the cache, along with the event on which the open book redraws
 * itself.
 */
import { Cache } from '#core/cache/Cache';
import { LocalEventName } from '#core/events/LocalEventName';
import type { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import type { HeroRow } from '#core/tables/t_hero';
import { CMD_NEW_HERO_STORY_AWARD } from '#protocol/heromark';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { HeroStoryCache } from './HeroStoryCache';
import { HeroStoryProxy } from './HeroStoryProxy';

declare module '#ui/ViewManager' {
  interface Opens {
    [ModuleType.HeroStory]: { hero?: HeroRow };
  }
}
declare module '#core/cache/Cache' {
  interface Caches {
    heroStory: HeroStoryCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    heroStory: HeroStoryProxy;
  }
}

class HeroStoryController extends BaseController {
  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    this.addQueryMsg(CMD_NEW_HERO_STORY_AWARD, (info) =>
      Cache.heroStory.hear('heroStoryInfo', info, LocalEventName.HeroStoryInfoUpdate),
    );
  }
}

// The screens are given as a function with a dynamic import, so the code of the book is not loaded
// until that function is called.
contribute({
  caches: { heroStory: HeroStoryCache },
  proxies: { heroStory: HeroStoryProxy },
  controllers: { HeroStory: HeroStoryController },
  screens: { HeroStory: () => import('./screens') },
});
