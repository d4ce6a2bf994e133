/*
 * Registers the module, windows and list items of the rankings as a side effect of being imported.
 * A key under views has to match the name a window is opened by, so GuildRankView leads to
 * GuildRankRView and CrossShilianta to ShiliantaRankView.
 */
import { contribute } from '#ui/contribute';
import { RankModule, RankTypeItem } from './views/RankModule';
import {
  ArenaRankItem,
  ArenaRankView,
  CheckPointItem,
  CheckPointView,
  CrossShiliantaItem,
  FightNumItem,
  FightRankView,
  GuildRankItem,
  GuildRankRView,
  RankTianJieItem,
  RankTianJieWindow,
  ShiliantaRankView,
} from './views/rankWindows';

contribute({
  modules: { Rank: RankModule },
  views: {
    ArenaRankView,
    CheckPointView,
    FightRankView,
    RankTianJieWindow,
    GuildRankView: GuildRankRView,
    CrossShilianta: ShiliantaRankView,
  },
  components: {
    Rank: [
      ArenaRankItem,
      CheckPointItem,
      CrossShiliantaItem,
      FightNumItem,
      GuildRankItem,
      RankTianJieItem,
      RankTypeItem,
    ],
  },
});
