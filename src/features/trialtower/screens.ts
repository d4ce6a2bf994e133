/*
 * Registers the tower's module, windows and list components with the UI as a side effect of being
 * imported. The entry in trialtower.ts imports it through a function, so the view classes stay out
 * of the start-up wiring. The victory window is registered separately in resultScreens.ts, since
 * it belongs to the FightResult screens.
 */
import { contribute } from '#ui/contribute';
import { TrialTowerChallengeWindow, TrialTowerRewardItem } from './views/TrialTowerChallengeWindow';
import { TrialTowerItem } from './views/TrialTowerItem';
import { TrialTowerModule } from './views/TrialTowerModule';
import { TrialTowerRankItem, TrialTowerRankWindow } from './views/TrialTowerRankWindow';
import { TrialTowerScrollPanel } from './views/TrialTowerScrollPanel';
import { TrialTowerSkipWindow } from './views/TrialTowerSkipWindow';
import { TrialTowerTargetItem, TrialTowerTargetWindow } from './views/TrialTowerTargetWindow';
import { TrialTowerVideoItem, TrialTowerVideoWindow } from './views/TrialTowerVideoWindow';

contribute({
  modules: { TrialTower: TrialTowerModule },
  views: {
    TrialTowerChallengeWindow,
    TrialTowerRankWindow,
    TrialTowerSkipWindow,
    TrialTowerTargetWindow,
    TrialTowerVideoWindow,
  },
  components: {
    TrialTower: [
      TrialTowerItem,
      TrialTowerRankItem,
      TrialTowerRewardItem,
      TrialTowerScrollPanel,
      TrialTowerTargetItem,
      TrialTowerVideoItem,
    ],
  },
});
