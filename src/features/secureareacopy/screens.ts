/*
 * Registers the realm's main screen, its two further windows and the cells of their lists. The
 * feature's entry module imports it on demand, so the view code isn't needed at startup.
 */
import { contribute } from '#ui/contribute';
import {
  BossBloodRewardCell,
  SecureAreaBossSkillCell,
  SecureAreaGuildRewardCell,
  SecureAreaRankCell,
} from './views/realmCells';
import {
  SecureAreaCopyCompleteView,
  SecureAreaRankRoleCell,
  SecureResultRewardCell,
} from './views/SecureAreaCopyCompleteView';
import {
  SecureAreaCopyRankView,
  SecureAreaCopyShowRankCell,
  SecureAreaRankRewardItem,
} from './views/SecureAreaCopyRankView';
import { SecureAreaCopyView } from './views/SecureAreaCopyView';

// The cells are grouped under the name of their interface package; a new cell class has to be
// added here as well as written.
contribute({
  modules: { SecureAreaCopy: SecureAreaCopyView },
  views: { SecureAreaCopyRankView, SecureAreaCopyCompleteView },
  components: {
    SecureAreaCopy: [
      BossBloodRewardCell,
      SecureAreaBossSkillCell,
      SecureAreaGuildRewardCell,
      SecureAreaRankCell,
      SecureAreaRankRoleCell,
      SecureResultRewardCell,
      SecureAreaCopyShowRankCell,
      SecureAreaRankRewardItem,
    ],
  },
});
