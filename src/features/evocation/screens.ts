/*
 * Registers the screens and cells of the summon feature as a side effect of being imported, so
 * importing it without using any name is enough. The altar is entered as a module, the windows
 * opened from it or after a draw as views, and the parts they are built from as components of the
 * Evocation package. The keys of the views are the class names, so renaming a class changes its
 * key.
 */
import { contribute } from '#ui/contribute';
import { HeroShowItem } from '#widgets/cells/HeroShowItem';
import { EvocationAlertView } from './views/EvocationAlertView';
import { EvocationMainView } from './views/EvocationMainView';
import { EvocationRewardBoxView } from './views/EvocationRewardBoxView';
import { EvocationUseTipView } from './views/EvocationUseTipView';
import {
  EvocationDescComCell,
  EvocationDescComTxtCell,
  EvocationDescWindow,
  EvocationHeroRateItem,
  EvocationPoolHeroItem,
  EvocationRewardShowView,
} from './views/oddsWindows';
import { EvocationTabCell, RewardBox } from './views/poolCells';
import { EvocationHeroItem, EvocationNewHeroShowView, EvocationRewardEndShowView } from './views/resultViews';

contribute({
  modules: { EvocationMainView: EvocationMainView },
  views: {
    EvocationDescWindow,
    EvocationNewHeroShowView,
    EvocationRewardBoxView,
    EvocationRewardEndShowView,
    EvocationRewardShowView,
    EvocationUseTipView,
  },
  components: {
    Evocation: [
      EvocationAlertView,
      EvocationDescComCell,
      EvocationDescComTxtCell,
      EvocationHeroItem,
      EvocationHeroRateItem,
      EvocationPoolHeroItem,
      EvocationTabCell,
      HeroShowItem,
      RewardBox,
    ],
  },
});
