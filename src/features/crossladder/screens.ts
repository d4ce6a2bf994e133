/*
 * Contributes the ladder's main module, its windows and the components of the CrossLadder package.
 * This happens when the dynamic import in crossladder.ts resolves, so none of these views is
 * registered before that. Of the result window only the player row is listed here.
 */
import { contribute } from '#ui/contribute';
import { GoodsCell } from '#widgets/shops/GoodsCell';
import { CrossLadderChallengeWindow } from './views/CrossLadderChallengeWindow';
import { CrossLadderItem, CrossLadderModule } from './views/CrossLadderModule';
import { CrossLadderRankItem, CrossLadderRankWindow } from './views/CrossLadderRankWindow';
import { CrossLadderResultPlayerItem } from './views/CrossLadderResultWindow';
import { CrossLadderRewardItem, CrossLadderRewardWindow } from './views/CrossLadderRewardWindow';
import { CrossLadderShopWindow } from './views/CrossLadderShopWindow';
import { CrossLadderTempleItem, CrossLadderTempleWindow } from './views/CrossLadderTempleWindow';

/**
 * Behaves exactly like GoodsCell and exists to give the CrossLadder components a class of their
 * own.
 */
class CrossLadderShopItem extends GoodsCell {}

contribute({
  modules: { CrossLadder: CrossLadderModule },
  views: {
    CrossLadderRankWindow,
    CrossLadderRewardWindow,
    CrossLadderTempleWindow,
    CrossLadderChallengeWindow,
    CrossLadderShopWindow,
  },
  components: {
    CrossLadder: [
      CrossLadderItem,
      CrossLadderRankItem,
      CrossLadderTempleItem,
      CrossLadderRewardItem,
      CrossLadderResultPlayerItem,
      CrossLadderShopItem,
    ],
  },
});
