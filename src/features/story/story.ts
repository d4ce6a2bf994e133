/*
 * Registers the cache and controller of the plots directly and their screens through a dynamic
 * import, and adds the types for Cache.story and the plot argument.
 */
import type { ModuleType } from '#core/screens/ModuleType';
import { contribute } from '#ui/contribute';
import { StoryCache } from './StoryCache';
import { StoryController } from './StoryController';

declare module '#core/cache/Cache' {
  interface Caches {
    story: StoryCache;
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    [ModuleType.Story]: { plot: number };
  }
}

contribute({
  caches: { story: StoryCache },
  controllers: { Story: StoryController },
  screens: { Story: () => import('./screens') },
});
