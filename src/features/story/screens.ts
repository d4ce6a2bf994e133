/*
 * Registers the Story view and its list item when loaded.
 */
import { contribute } from '#ui/contribute';
import { StoryModule, StoryTxtItem } from './views/StoryModule';

contribute({
  modules: { Story: StoryModule },
  components: { Story: [StoryTxtItem] },
});
