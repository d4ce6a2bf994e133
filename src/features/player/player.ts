/*
 * Registers the player feature with the rest of the program: its proxy, caches, controllers,
 * windows and list components go in through one `contribute` call. The `declare module` blocks add
 * the matching types, so that events, window arguments and `GameProxy.player` are checked by the
 * compiler; they do nothing at run time. Importing the file is what triggers the registration.
 */
import { Cache } from '#core/cache/Cache';
import { OpenConfig } from '#core/config/OpenConfig';
import type { LocalEventName } from '#core/events/LocalEventName';
import { PanelType } from '#core/screens/PanelType';
import type { Identity } from '#net/Identity';
import type { SMiniPlayer } from '#protocol/cards';
import type { SRoleShowInfo } from '#protocol/player';
import { PlayerCache } from '#rules/player/PlayerCache';
import { RoleCache } from '#rules/player/RoleCache';
import { SettingCache } from '#rules/player/SettingCache';
import { contribute } from '#ui/contribute';
import { PlayerController } from './PlayerController';
import { PlayerProxy } from './PlayerProxy';
import { RoleController } from './RoleController';
import { PlayerHeroItem, PlayerIlluHeroListItem } from './views/PlayerHeroItem';
import { type PlayerHeroSelectInfo, PlayerHeroSelectWindow } from './views/PlayerHeroSelectWindow';
import { PlayerHeroWindow } from './views/PlayerHeroWindow';
import { PlayerFunctionOpenItem, PlayerLevelUpWindow } from './views/PlayerLevelUpWindow';
import { PlayerOtherWindow } from './views/PlayerOtherWindow';
import { PlayerOtherZoneWindow } from './views/PlayerOtherZoneWindow';

// Functions rather than values, so the level is read from the cache at each call and not once at
// import.
OpenConfig.progress.level = () => Cache.role.level;
OpenConfig.progress.worldLevel = () => Cache.role.worldLevel;

import { MOMENTS } from '#ui/views/manners';

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.HeroUpgradeSuccess]: [roleId: number];
    [LocalEventName.HeroStageSuccess]: [roleId: number];
    [LocalEventName.HeroSacrificeSuccess]: [gains: Record<number, number>];
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.PlayerLevelUpWindow]: Parameters<PlayerLevelUpWindow['updateAll']>[0];
    [PanelType.PlayerHeroSelectWindow]: PlayerHeroSelectInfo;
    [PanelType.PlayerOtherWindow]: Identity | SMiniPlayer;
    [PanelType.PlayerOtherZoneWindow]: Identity;
    /**
     * Either the finished data of a hero, or just whose hero it is, in which case the window asks
     * the server itself.
     */
    [PanelType.PlayerHeroWindow]: SRoleShowInfo | { entityId: Identity; roleId: number };
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    player: PlayerProxy;
  }
}

contribute({
  proxies: { player: PlayerProxy },
  caches: { role: RoleCache, player: PlayerCache, setting: SettingCache },
  controllers: { Role: RoleController, Player: PlayerController },
  manners: {
    PlayerLevelUpWindow: {
      inTutorial: false,
      waitsFor: MOMENTS,
      // Makes one window out of two rises, with the start of the first and the end of the second:
      // 5 to 6 and 6 to 7 become 5 to 7.
      join: ({ preLevel }, { level }) => ({ preLevel, level }),
    },
  },
  views: { PlayerHeroSelectWindow, PlayerLevelUpWindow, PlayerHeroWindow, PlayerOtherWindow, PlayerOtherZoneWindow },
  components: { Player: [PlayerFunctionOpenItem, PlayerHeroItem, PlayerIlluHeroListItem] },
});
