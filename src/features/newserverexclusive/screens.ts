/*
 * Registers the tabbed module and the cells of its lists as a side effect of being loaded; a
 * static import from code that loads at the start would pull all these views in with it.
 */
import { contribute } from '#ui/contribute';
import { NewServerExclusiveCustomGiftItem } from './views/customGifts';
import { NewServerExclusiveDailyItem } from './views/dailyGifts';
import { NewServerExclusiveItem } from './views/exclusivePacks';
import { NewServerExclusiveModule, NewServerExclusiveTabButton } from './views/NewServerExclusiveModule';
import { NewServerExclusiveWeekItem } from './views/periodGifts';

contribute({
  modules: { NewServerExclusive: NewServerExclusiveModule },
  components: {
    NewServerExclusive: [
      NewServerExclusiveTabButton,
      NewServerExclusiveItem,
      NewServerExclusiveDailyItem,
      NewServerExclusiveWeekItem,
      NewServerExclusiveCustomGiftItem,
    ],
  },
});
