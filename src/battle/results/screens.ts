/*
 * Importing this module registers the screens that follow a battle. It puts result windows into
 * the two class tables of the fight result controller and contributes views and list components to
 * the interface by name. It exports nothing, so it takes effect just by being imported.
 */
import { contribute } from '#ui/contribute';
import { DamageHeroCell, DamageView } from './DamageView';
import { successClasses, usualClasses } from './FightResultController';
import { FightResultPkWindow } from './FightResultPkWindow';
import {
  FightResultChampionPlayerItem,
  FightResultChampionWindow,
  FightResultSpiritGodTempleWindow,
  FightResultTianJieWindow,
} from './familyWindows';
import { FightResultFailureWindow, FightResultSuccessWindow } from './resultWindows';
import { TranscendencyFightResultWindow } from './TranscendencyFightResultWindow';

const TIANJIE = 17;
successClasses.set(TIANJIE, FightResultTianJieWindow);
// The existing object is filled in place, so modules that already hold `usualClasses` see both
// windows.
Object.assign(usualClasses, { won: FightResultSuccessWindow, lost: FightResultFailureWindow });
contribute({
  views: {
    DamageAndCure: DamageView,
    FightResultChampionWindow,
    FightResultPkWindow,
    FightResultSpiritGodTempleWindow,
    TranscendencyFightResultWindow,
  },
  components: { FightResult: [DamageHeroCell, FightResultChampionPlayerItem] },
});
