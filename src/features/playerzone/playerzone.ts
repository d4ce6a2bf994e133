/*
 * Registers the cache, proxy, controller and screens of the player zone, and adds their types to
 * the shared interfaces. The screens come through a dynamic import, so their code is loaded only
 * when that function is called.
 */
import type { PanelType } from '#core/screens/PanelType';
import type { DressShowRow } from '#core/tables/t_dress_show';
import type { Identity } from '#net/Identity';
import type { SSingleMessageData } from '#protocol/game';
import { PlayerZoneCache } from '#rules/player/PlayerZoneCache';
import { contribute } from '#ui/contribute';
import { PlayerZoneController } from './PlayerZoneController';
import { PlayerZoneProxy } from './PlayerZoneProxy';

declare module '#net/GameProxy' {
  interface Proxies {
    playerZone: PlayerZoneProxy;
  }
}
declare module '#ui/ViewManager' {
  // What each panel is given when it opens. Where null is allowed, the career window falls back to
  // the player's own id and name.
  interface Opens {
    [PanelType.PlayerZoneAvatarBoxView]: DressShowRow;
    [PanelType.PlayerZoneMedalItemWindow]: { name: string; level: string; exp: string; num: string };
    [PanelType.PlayerZoneCareerWindow]: { entityId: Identity; name: string } | null;
    [PanelType.PlayerZoneMsgWindow]: Identity | null;
    [PanelType.PlayerZoneMsgReplyWindow]: { entityId: Identity; msg: SSingleMessageData };
  }
}

contribute({
  caches: { playerZone: PlayerZoneCache },
  proxies: { playerZone: PlayerZoneProxy },
  controllers: { PlayerZone: PlayerZoneController },
  screens: { PlayerZone: () => import('./screens') },
});
