/*
 * Registers the races' window, its tab button and the cells of its pages when it is imported,
 * which the feature does only once its screens are needed.
 */
import { contribute } from '#ui/contribute';
import { NewServerCommonRankCell, NewServerCommonRewardCell } from './views/NewServerCommonRankView';
import { NewServerCommonTargetCell } from './views/NewServerCommonTargetView';
import { NewServerRankModule, NewServerRankTabButton } from './views/NewServerRankModule';

contribute({
  modules: { NewServerRank: NewServerRankModule },
  components: {
    NewServerRank: [
      NewServerRankTabButton,
      NewServerCommonRankCell,
      NewServerCommonRewardCell,
      NewServerCommonTargetCell,
    ],
  },
});
