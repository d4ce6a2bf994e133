/*
 * Registers the module, the windows and the list items of the run with one call that happens on
 * import. It exports nothing, so importing it for its effect is enough, as the tests do. The
 * feature's entry hands over a function that imports it dynamically, which keeps the views apart
 * from the cache, proxy and controller that are registered directly.
 */
import { contribute } from '#ui/contribute';
import { ShenJieExploreBoxWindow, ShenJieExploreNpcItem, ShenJieExploreNpcWindow } from './views/encounterWindows';
import { ShenJieExploreBossItem, ShenJieExploreBossItem2, ShenJieExploreHeroItem } from './views/fighterItems';
import { ShenJieExploreChallengeWindow, ShenJieExplorePotionWindow } from './views/fightWindows';
import { ShenJieExploreCallItem, ShenJieExploreCallWindow } from './views/merchantWindow';
import { ShenJieExploreAnswerItem, ShenJieExploreAnswerWindow, ShenJieExploreBrainsWindow } from './views/quizWindows';
import {
  ShenJieExploreAttrWindow,
  ShenJieExploreEarningItem,
  ShenJieExploreEarningWindow,
  ShenJieExploreRankItem,
  ShenJieExploreRankWindow,
  ShenJieExploreRewardItem,
  ShenJieExploreRewardWindow,
} from './views/runWindows';
import {
  ShenJieExploreBetItem,
  ShenJieExploreFingerItem,
  ShenJieExploreFingerWindow,
} from './views/ShenJieExploreFingerWindow';
import { ShenJieExploreFormationWindow } from './views/ShenJieExploreFormationWindow';
import { ShenJieExploreModule } from './views/ShenJieExploreModule';
import { ShenJieExploreShopItem, ShenJieExploreShopWindow } from './views/ShenJieExploreShopWindow';

// The shorthand entries under `views` make the imported name of each class its key, so renaming
// one here also changes the name it is registered by. The list items come as a plain array under
// the module's name, without keys of their own.
contribute({
  modules: { ShenJieExplore: ShenJieExploreModule },
  views: {
    ShenJieExploreRewardWindow,
    ShenJieExploreFormationWindow,
    ShenJieExploreAttrWindow,
    ShenJieExploreRankWindow,
    ShenJieExplorePotionWindow,
    ShenJieExploreCallWindow,
    ShenJieExploreShopWindow,
    ShenJieExploreChallengeWindow,
    ShenJieExploreBrainsWindow,
    ShenJieExploreAnswerWindow,
    ShenJieExploreNpcWindow,
    ShenJieExploreFingerWindow,
    ShenJieExploreBoxWindow,
    ShenJieExploreEarningWindow,
  },
  components: {
    ShenJieExplore: [
      ShenJieExploreHeroItem,
      ShenJieExploreBossItem,
      ShenJieExploreBossItem2,
      ShenJieExploreAnswerItem,
      ShenJieExploreNpcItem,
      ShenJieExploreBetItem,
      ShenJieExploreFingerItem,
      ShenJieExploreCallItem,
      ShenJieExploreShopItem,
      ShenJieExploreRewardItem,
      ShenJieExploreRankItem,
      ShenJieExploreEarningItem,
    ],
  },
});
