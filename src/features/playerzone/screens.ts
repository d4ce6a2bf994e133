/*
 * Contributes the module, windows and list items of the player zone in one call. playerzone.ts
 * imports it dynamically, so importing it is what registers the screens, and it exports nothing.
 */
import { contribute } from '#ui/contribute';
import {
  PlayerZoneAvatarBoxItem,
  PlayerZoneAvatarItem,
  PlayerZoneBgItem,
  PlayerZoneDressItem,
  PlayerZoneTitleItem,
} from './views/dressItems';
import {
  PlayerZoneMedalDetailWindow,
  PlayerZoneMedalDressWindow,
  PlayerZoneMedalItemWindow,
  PlayerZoneMedalShareView,
  PlayerZoneMedalShowItem,
} from './views/medalWindows';
import { PlayerZoneMsgItem, PlayerZoneMsgReplyWindow, PlayerZoneMsgWindow } from './views/messageWindows';
import { PlayerZoneAssistantWindow, PlayerZoneSkinItem } from './views/PlayerZoneAssistantWindow';
import { PlayerZoneAvatarBoxView } from './views/PlayerZoneAvatarBoxView';
import { PlayerZoneCareerItem, PlayerZoneCareerWindow } from './views/PlayerZoneCareerWindow';
import { PlayerZoneDressUpWindow } from './views/PlayerZoneDressUpWindow';
import { PlayerZoneMedalItem, PlayerZoneMedalPanel, PlayerZoneMedalTypeItem } from './views/PlayerZoneMedalPanel';
import { PlayerZoneModule } from './views/PlayerZoneModule';
import { PlayerZoneRenameWindow } from './views/PlayerZoneRenameWindow';
import { WordLevelWindow } from './views/WordLevelWindow';

// The views use shorthand properties, so the name of each class is also its key: renaming a class
// here changes the key that it is registered under. The components are grouped by UI package
// instead. The items for career and messages stand under PlayerCareer and PlayerMsg, apart from
// the PlayerZone package, and an item has to stay in the group of the package that holds its
// layout.
contribute({
  modules: { PlayerZone: PlayerZoneModule },
  views: {
    PlayerZoneAssistantWindow,
    PlayerZoneAvatarBoxView,
    PlayerZoneCareerWindow,
    PlayerZoneDressUpWindow,
    PlayerZoneMedalDetailWindow,
    PlayerZoneMedalDressWindow,
    PlayerZoneMedalItemWindow,
    PlayerZoneMedalShareView,
    PlayerZoneMsgReplyWindow,
    PlayerZoneMsgWindow,
    PlayerZoneRenameWindow,
    WordLevelWindow,
  },
  components: {
    PlayerZone: [
      PlayerZoneAvatarBoxItem,
      PlayerZoneAvatarItem,
      PlayerZoneBgItem,
      PlayerZoneDressItem,
      PlayerZoneMedalItem,
      PlayerZoneMedalPanel,
      PlayerZoneMedalShowItem,
      PlayerZoneMedalTypeItem,
      PlayerZoneSkinItem,
      PlayerZoneTitleItem,
    ],
    PlayerCareer: [PlayerZoneCareerItem],
    PlayerMsg: [PlayerZoneMsgItem],
  },
});
