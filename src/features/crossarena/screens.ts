/*
 * Registers the module, the windows and the list components of the cross arena when it is loaded,
 * which the feature's entry does through a dynamic import. Three components need no behaviour
 * beyond their base and are declared here.
 */
import { contribute } from '#ui/contribute';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { GoodsCell } from '#widgets/shops/GoodsCell';
import {
  CrossArenaChallengeWindow,
  CrossArenaTeamGridItem,
  CrossArenaTeamItem,
} from './views/CrossArenaChallengeWindow';
import { CrossArenaModule } from './views/CrossArenaModule';
import { CrossArenaBoxItem } from './views/CrossArenaPanel';
import { CrossArenaPlayerItem } from './views/CrossArenaPlayerItem';
import { CrossArenaRankItem, CrossArenaRankWindow } from './views/CrossArenaRankWindow';
import {
  CrossArenaResultPlayerItem,
  CrossArenaResultRewardItem,
  CrossArenaResultWindow,
} from './views/CrossArenaResultWindow';
import { CrossArenaRewardItem, CrossArenaRewardWindow } from './views/CrossArenaRewardWindow';
import { CrossArenaShopWindow } from './views/CrossArenaShopWindow';

/**
 * Empty classes, but each gives a component a class of its own. The names of the two tab items are
 * also the ends of the URLs that the module returns from getTabItemUrls.
 */
class CrossArenaShopItem extends GoodsCell {}
class TabCrossArenaItem extends ListRenderer {}
class TabCrossHonourItem extends ListRenderer {}

contribute({
  modules: { CrossArena: CrossArenaModule },
  views: {
    CrossArenaChallengeWindow,
    CrossArenaRankWindow,
    CrossArenaResultWindow,
    CrossArenaRewardWindow,
    CrossArenaShopWindow,
  },
  components: {
    CrossArena: [
      CrossArenaBoxItem,
      CrossArenaPlayerItem,
      CrossArenaRankItem,
      CrossArenaResultPlayerItem,
      CrossArenaResultRewardItem,
      CrossArenaRewardItem,
      CrossArenaShopItem,
      CrossArenaTeamGridItem,
      CrossArenaTeamItem,
      TabCrossArenaItem,
      TabCrossHonourItem,
    ],
  },
});
