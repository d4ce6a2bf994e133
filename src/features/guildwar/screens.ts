/*
 * Registers the module, the windows and the list rows of the guild war as a side effect of being
 * imported. It is reached through the dynamic import in guildwar.ts, which keeps the views out of
 * the initial load.
 */
import { contribute } from '#ui/contribute';
import { GuildWarBoxItem, GuildWarBoxWindow } from './views/GuildWarBoxWindow';
import { GuildWarBuffAttrItem, GuildWarChallengeItem, GuildWarChallengeWindow } from './views/GuildWarChallengeWindow';
import { GuildWarLogItem, GuildWarLogWindow } from './views/GuildWarLogWindow';
import { GuildWarModule, GuildWarRankItem, GuildWarStrongholdItem } from './views/GuildWarModule';
import { GuildWarRankPlayerItem, GuildWarRankPlayerWindow } from './views/GuildWarRankPlayerWindow';
import { GuildWarRewardItem, GuildWarRewardWindow } from './views/GuildWarRewardWindow';
import {
  GuildWarDefanseLogWindow,
  GuildWarEnemyItem,
  GuildWarEnemyWindow,
  GuildWarVsItem,
  GuildWarVsWindow,
} from './views/sideWindows';

// The shorthand keys register the windows under their class names, so renaming a class also
// changes the key. The rows are grouped under the name of their interface package.
contribute({
  modules: { GuildWar: GuildWarModule },
  views: {
    GuildWarVsWindow,
    GuildWarEnemyWindow,
    GuildWarLogWindow,
    GuildWarRewardWindow,
    GuildWarBoxWindow,
    GuildWarRankPlayerWindow,
    GuildWarChallengeWindow,
    GuildWarDefanseLogWindow,
  },
  components: {
    GuildWar: [
      GuildWarRankItem,
      GuildWarStrongholdItem,
      GuildWarVsItem,
      GuildWarEnemyItem,
      GuildWarLogItem,
      GuildWarRewardItem,
      GuildWarBoxItem,
      GuildWarRankPlayerItem,
      GuildWarBuffAttrItem,
      GuildWarChallengeItem,
    ],
  },
});
