/*
 * Registers the arena's views and list components as soon as it is imported, which arena.ts does
 * through its lazy screens loader. ArenaEntence1Panel is not registered here, because
 * ArenaEntranceView names it as the class of its first tab.
 */
import { contribute } from '#ui/contribute';
import { ArenaCountRewardView } from './views/ArenaCountRewardView';
import { ArenaEntranceView } from './views/ArenaEntranceView';
import { ArenaPlayerItem } from './views/ArenaPlayerItem';
import { ArenaRankRoleItem, ArenaRankWindow } from './views/ArenaRankWindow';
import { ArenaRecordItem, ArenaRecordWindow } from './views/ArenaRecordWindow';
import { ArenaResultPlayerItem } from './views/ArenaResultWindow';
import { ArenaRankRewardItem, ArenaRewardWindow } from './views/ArenaRewardWindow';
import {
  ArenaIndexCountRewardItem,
  ArenaIndexRankRewardItem,
  ArenaProgressBar,
  TabArenaItem,
  TabChampionItem,
} from './views/rewardParts';

// The shorthand properties register the windows under their class names, so renaming a class here
// changes its key as well.
contribute({
  modules: { Arena: ArenaEntranceView },
  views: { ArenaCountRewardView, ArenaRankWindow, ArenaRecordWindow, ArenaRewardWindow },
  components: {
    Arena: [
      ArenaIndexCountRewardItem,
      ArenaIndexRankRewardItem,
      ArenaPlayerItem,
      ArenaProgressBar,
      ArenaRankRewardItem,
      ArenaRankRoleItem,
      ArenaRecordItem,
      ArenaResultPlayerItem,
      TabArenaItem,
      TabChampionItem,
    ],
  },
});
