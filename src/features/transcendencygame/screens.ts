/*
 * Registers the module, its windows and its list components with the UI as soon as it is loaded.
 * The feature's entry point names it in a deferred import, so registration waits until the screens
 * are asked for. Keys and classes needn't match: BeforeFightAnnounceWindow stands for the class
 * AnounceBeforeFightWindow, so renaming the class must leave the key alone.
 */
import { contribute } from '#ui/contribute';
import { AnounceBeforeFightWindow, ComboBox_item } from './views/AnounceBeforeFightWindow';
import { EmotionWIndow } from './views/EmotionWIndow';
import { FightRecordWindow, TranscendencyGameFightRecordItem } from './views/FightRecordWindow';
import { GameChuanqiWindow } from './views/GameChuanqiWindow';
import { KingProveBaseItem, KingProveItem, KingProveWindow } from './views/KingProveWindow';
import { PersonalFightWindow } from './views/PersonalFightWindow';
import { RegularGameMatchWindow, TranscendencyGameFormationGrid } from './views/RegularGameMatchWindow';
import { RewardPreViewWindow, RewardProviewItem } from './views/RewardPreViewWindow';
import { TranscendencyGameModule } from './views/TranscendencyGameModule';

contribute({
  modules: { TranscendencyGame: TranscendencyGameModule },
  views: {
    BeforeFightAnnounceWindow: AnounceBeforeFightWindow,
    EmotionWIndow,
    FightRecordWindow,
    GameChuanqiWindow,
    KingProveWindow,
    PersonalFightWindow,
    RegularGameMatchWindow,
    RewardPreViewWindow,
  },
  components: {
    TranscendencyGame: [
      ComboBox_item,
      KingProveBaseItem,
      KingProveItem,
      RewardProviewItem,
      TranscendencyGameFightRecordItem,
      TranscendencyGameFormationGrid,
    ],
  },
});
