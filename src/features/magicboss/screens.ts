/*
 * Registers the boss module, its three windows and the items of their lists as a side effect of
 * loading, which the dynamic import in magicboss.ts triggers when the screens are needed.
 */
import { contribute } from '#ui/contribute';
import {
  MagicBossHurtCountItem,
  MagicBossHurtCountWindow,
  MagicBossHurtPlayerItem,
} from './views/MagicBossHurtCountWindow';
import { MagicBossHurtRankItem, MagicBossModule } from './views/MagicBossModule';
import {
  MagicBossRankItem,
  MagicBossRankWindow,
  MagicBossRewardItem,
  MagicBossRewardWindow,
} from './views/rankWindows';

// List items are registered along with the views.
contribute({
  modules: { MagicBoss: MagicBossModule },
  views: { MagicBossRankWindow, MagicBossRewardWindow, MagicBossHurtCountWindow },
  components: {
    MagicBoss: [
      MagicBossHurtCountItem,
      MagicBossHurtPlayerItem,
      MagicBossHurtRankItem,
      MagicBossRankItem,
      MagicBossRewardItem,
    ],
  },
});
