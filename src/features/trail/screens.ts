/*
 * Registers the trail's module, its windows and the items of their lists under the names the rest
 * of the program opens them by. trail.ts loads it with a dynamic import, while the tests import it
 * directly for this side effect.
 */
import { contribute } from '#ui/contribute';
import { TrailModule } from './views/TrailModule';
import { TrailRankRewardItem, TrailRankRoleItem, TrailRankWindow } from './views/TrailRankWindow';
import { TrailRewardItem, TrailRewardWindow } from './views/TrailRewardWindow';
import { TrailSkillSelectItem, TrailSkillSelectWindow } from './views/TrailSkillSelectWindow';
import { TrailSupportFriendItem, TrailSupportMyItem, TrailSupportWindow } from './views/TrailSupportWindow';

contribute({
  modules: { Trail: TrailModule },
  views: { TrailRankWindow, TrailRewardWindow, TrailSkillSelectWindow, TrailSupportWindow },
  components: {
    Trail: [
      TrailRankRewardItem,
      TrailRankRoleItem,
      TrailRewardItem,
      TrailSkillSelectItem,
      TrailSupportFriendItem,
      TrailSupportMyItem,
    ],
  },
});
