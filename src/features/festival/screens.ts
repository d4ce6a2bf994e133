/*
 * Registers the hall, the two windows that open apart from it and the cells drawn inside them,
 * once the festival's screens are loaded.
 */
import { contribute } from '#ui/contribute';
import { FestivalBtnItem, FestivalModule } from './views/FestivalModule';
import { FestivalChooseWindow, FestivalHeroShowItem, FestivalPropagateWindow } from './views/festivalWindows';
import { FestivalLuckDogGiftItem } from './views/packPages';
import { FestivalHeroCell } from './views/stepPages';

contribute({
  modules: { Festival: FestivalModule },
  views: { FestivalChooseWindow, FestivalPropagateWindow },
  components: { Festival: [FestivalBtnItem, FestivalHeroCell, FestivalLuckDogGiftItem, FestivalHeroShowItem] },
});
