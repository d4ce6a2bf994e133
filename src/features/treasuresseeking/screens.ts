/*
 * Registers the lottery module, its two windows and its list components with the UI. The window
 * keys are spelt unlike their classes and match those in samples.ts, so both must change together.
 */
import { contribute } from '#ui/contribute';
import { TreasureRewardItem, TreasureRewardList } from './views/TreasureRewardList';
import {
  TreasureSeekRewardListItem,
  TreasureSeekRewardListWindow,
  TreasureSeekRewardWindow,
} from './views/TreasureSeekRewardWindow';
import { TreasuresSeekingModule } from './views/TreasuresSeekingModule';

contribute({
  modules: { TreasuresSeeking: TreasuresSeekingModule },
  views: {
    TresuresSeekRewardListWindow: TreasureSeekRewardListWindow,
    TresuresSeekRewardWindow: TreasureSeekRewardWindow,
  },
  components: { TreasuresSeeking: [TreasureRewardItem, TreasureRewardList, TreasureSeekRewardListItem] },
});
