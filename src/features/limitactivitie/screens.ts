/*
 * Registers the module, the windows and the list cells of the feature, as the part that is loaded
 * on demand through the dynamic import in its registration. Importing it pulls in the views, so
 * code needed at the start should not depend on it.
 */
import { contribute } from '#ui/contribute';
import { LimitActiveButton, LimitActivitieModule } from './views/LimitActivitieModule';
import { LimitBlackWeekCardItem } from './views/LimitBlackWeekCard';
import { DiscountGiftItem } from './views/LimitDiscountGiftView';
import { LimitRiseLevelCell } from './views/LimitRiseLevelGiftView';
import { LimitSpiritGodTempleRankCell } from './views/LimitSpiritGodTempleView';
import {
  LimitMidasTouchRank,
  LimitMidasTouchRankCell,
  LimitMidasTouchReworld,
  LimitMidasTouchReworldCell,
} from './views/midasWindows';
import {
  HeroGatherItem,
  LimitDailyRechargeCell,
  LimitMidasTouchCell,
  LimitTargetCell,
  LimitTotalRechargeCell,
} from './views/stepPages';
import {
  LimitTargetRankCell,
  LimitTargetRankWindow,
  LimitTargetRewardCell,
  LimitTargetReworldWindow,
} from './views/targetWindows';

// Modules and views have a key, which may differ from the class: LimitTargetRank stands for
// LimitTargetRankWindow. The cells are listed as bare classes under their package, and the tests
// create them by those same names.
contribute({
  modules: { LimitActivitie: LimitActivitieModule },
  views: {
    LimitMidasTouchRank,
    LimitMidasTouchReworld,
    LimitTargetRank: LimitTargetRankWindow,
    LimitTargetReworld: LimitTargetReworldWindow,
  },
  components: {
    LimitActivitie: [
      LimitActiveButton,
      LimitRiseLevelCell,
      LimitMidasTouchCell,
      LimitTotalRechargeCell,
      LimitDailyRechargeCell,
      LimitTargetCell,
      HeroGatherItem,
      DiscountGiftItem,
      LimitBlackWeekCardItem,
      LimitSpiritGodTempleRankCell,
      LimitMidasTouchRankCell,
      LimitMidasTouchReworldCell,
      LimitTargetRankCell,
      LimitTargetRewardCell,
    ],
  },
});
