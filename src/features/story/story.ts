import { contribute } from '#ui/contribute';
import { StoryController } from './StoryController';

contribute({
  controllers: { Story: StoryController },
  screens: { Story: () => import('./screens') },
});
