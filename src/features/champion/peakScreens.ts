/*
 * Registers the module, windows and list items of the peak cup. Most windows are the shared ones
 * of all cups, bound to this cup by forCup(); views with three teams or divisions have classes of
 * their own. Loading it is enough to register everything, and champion.ts does so on demand.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { ShopCode } from '#rules/shops/ShopConfig';
import { contribute } from '#ui/contribute';
import { GoodsCell } from '#widgets/shops/GoodsCell';
import { ShopWindow } from '#widgets/shops/ShopWindow';
import { peakChampion } from './cups';
import { forCup } from './views/forCup';
import { ChampionGuessRecordItem, ChampionGuessRecordWindow, ChampionGuessWindow } from './views/guessWindows';
import {
  PeakChampionEntranceView,
  PeakChampionTopPlayerItem1,
  PeakChampionTopPlayerItem2,
} from './views/PeakChampionEntranceView';
import { PeakChampionModule } from './views/PeakChampionModule';
import { PeakChampionPlayerItem, PeakChampionVsItem } from './views/peakBrackets';
import { PeakChampionFightRecordItem, PeakChampionRaceWindow } from './views/peakRace';
import { PeakChampionTeamItem, PeakChampionTeamVSItem, PeakChampionVSDetailWindow } from './views/peakTeams';
import { ChampionRankRoleItem, ChampionRankWindow } from './views/ranks';
import {
  ChampionRewardItem,
  ChampionRewardWindow,
  ChampionSendDanMuWindow,
  ChampionTipWindow,
} from './views/sideWindows';

/**
 * Adds no behaviour; it gives this cup's package a class of its own for the rows of rewards.
 */
class PeakChampionRewardItem extends ChampionRewardItem {}
class PeakChampionShopItem extends GoodsCell {}
/**
 * Fixes package, component and shop, so the window can be built without arguments like the others
 * registered below.
 */
class PeakChampionShopWindow extends ShopWindow {
  constructor() {
    super(PackNameEnum.PeakChampion, 'PeakChampionShopWindow', ShopCode.PeakCup);
  }
}

// The keys under views have to match the panel names. Cup.open() joins the name of the cup and
// that of the window, so 'PeakChampion' and 'GuessWindow' lead to PeakChampionGuessWindow. The
// components are listed under the package that contains them.
contribute({
  modules: { PeakChampion: PeakChampionModule },
  views: {
    PeakChampionEntranceView,
    PeakChampionShopWindow,
    PeakChampionRaceWindow,
    PeakChampionVSDetailWindow,
    PeakChampionSendDanMuWindow: forCup(peakChampion, ChampionSendDanMuWindow),
    PeakChampionRankWindow: forCup(peakChampion, ChampionRankWindow),
    PeakChampionRewardWindow: forCup(peakChampion, ChampionRewardWindow),
    PeakChampionGuessWindow: forCup(peakChampion, ChampionGuessWindow),
    PeakChampionGuessRecordWindow: forCup(peakChampion, ChampionGuessRecordWindow),
    PeakChampionTipWindow: forCup(peakChampion, ChampionTipWindow),
  },
  components: {
    PeakChampion: [
      forCup(peakChampion, ChampionGuessRecordItem),
      forCup(peakChampion, ChampionRankRoleItem),
      PeakChampionRewardItem,
      PeakChampionShopItem,
      PeakChampionTopPlayerItem1,
      PeakChampionTopPlayerItem2,
      PeakChampionPlayerItem,
      PeakChampionVsItem,
      PeakChampionFightRecordItem,
      PeakChampionTeamItem,
      PeakChampionTeamVSItem,
    ],
  },
});
