/*
 * Registers the two reward screens and the cell of the tiered list. The tiered module is entered
 * twice, as a screen and as a sub-view.
 */
import { contribute } from '#ui/contribute';
import { OnlineDiamondRewardWindow } from './views/OnlineDiamondRewardWindow';
import { OnlineRewardItem, OnlineRewardModule } from './views/OnlineRewardModule';

contribute({
  modules: { OnlineReward: OnlineRewardModule, OnlineDiamondReward: OnlineDiamondRewardWindow },
  views: { OnlineRewardSubView: OnlineRewardModule },
  components: { OnlineReward: [OnlineRewardItem] },
});
