/*
 * Registers the Champion screens with the UI through one `contribute` call that runs as soon as
 * the module is loaded, so importing it for its side effect is enough. The module class, the views
 * that open by name and the smaller components are handed over in separate groups.
 */
import { contribute } from '#ui/contribute';
import { Champion4Panel, Champion32Panel, ChampionPlayerNameItem } from './views/brackets';
import { ChampionModule, ChampionRoundItem } from './views/ChampionModule';
import { ChampionPlayerItem, ChampionVSLeftItem, ChampionVSRightItem } from './views/cards';
import { ChampionEntranceModule, ChampionTopPlayerItem } from './views/entrances';
import { ChampionGuessRecordItem, ChampionGuessRecordWindow, ChampionGuessWindow } from './views/guessWindows';
import { ChampionRankRoleItem, ChampionRankWindow } from './views/ranks';
import {
  ChampionRewardItem,
  ChampionRewardWindow,
  ChampionSendDanMuWindow,
  ChampionTipWindow,
} from './views/sideWindows';

// The shorthand properties make each view's key the same as its imported name, so renaming a class
// also changes the key it is registered under.
contribute({
  modules: { Champion: ChampionModule },
  views: {
    ChampionEntranceModule,
    ChampionSendDanMuWindow,
    ChampionTipWindow,
    ChampionRewardWindow,
    ChampionGuessWindow,
    ChampionRankWindow,
    ChampionGuessRecordWindow,
  },
  components: {
    Champion: [
      Champion32Panel,
      Champion4Panel,
      ChampionPlayerNameItem,
      ChampionRoundItem,
      ChampionPlayerItem,
      ChampionVSLeftItem,
      ChampionVSRightItem,
      ChampionTopPlayerItem,
      ChampionGuessRecordItem,
      ChampionRankRoleItem,
      ChampionRewardItem,
    ],
  },
});
