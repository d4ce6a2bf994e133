import { contribute } from '#ui/contribute';
import { OnlineDiamondRewardWindow } from './views/OnlineDiamondRewardWindow';
import { OnlineRewardItem, OnlineRewardModule } from './views/OnlineRewardModule';

contribute({
  modules: { OnlineReward: OnlineRewardModule, OnlineDiamondReward: OnlineDiamondRewardWindow },
  components: { OnlineReward: [OnlineRewardItem] },
});
