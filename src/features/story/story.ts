import { contribute } from '#ui/contribute';
import { StoryCache } from './StoryCache';
import { StoryController } from './StoryController';

contribute({
  caches: { story: StoryCache },
  controllers: { Story: StoryController },
  screens: { Story: () => import('./screens') },
});
