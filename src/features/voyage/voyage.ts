/*
 * Joins voyages to the rest of the game when it is imported. The declarations add the cache, the
 * proxy, the event and the windows' arguments to the shared types, and contribute registers the
 * parts behind them. Two rules of other features are fed as well: where a hero is busy, and how
 * many voyages count for a mission.
 */
import { Cache } from '#core/cache/Cache';
import type { LocalEventName } from '#core/events/LocalEventName';
import type { PanelType } from '#core/screens/PanelType';
import { heroPlaces } from '#rules/heroes/heroPlaces';
import { Deed } from '#rules/missions/Deed';
import { missionCounts } from '#rules/missions/MissionUtil';
import { contribute } from '#ui/contribute';
import { VoyageCache } from './VoyageCache';
import { VoyageController } from './VoyageController';
import { VoyageProxy } from './VoyageProxy';
import type { VoyageTaskInfo } from './VoyageTaskInfo';
import type { HeroChoice } from './views/VoyageHeroSelectWindow';

declare module '#core/cache/Cache' {
  interface Caches {
    voyage: VoyageCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    voyage: VoyageProxy;
  }
}
declare module '#core/events/Dispatcher' {
  interface Events {
    /** Heroes were chosen: the row slides out, then they are sent. */
    [LocalEventName.VoyageComleteTask]: [index: number, roleIds: number[]];
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.VoyageGetWindow]: VoyageTaskInfo;
    [PanelType.VoyageHeroSelectWindow]: HeroChoice;
  }
}

// Asked anew each time, so a hero counts as away for just as long as the cache lists him.
heroPlaces.push({
  why: '英雄正在星际探索中',
  has: (roleId) => Cache.voyage.getGetedRoles().has(roleId),
});
// Counts 0 until the server's info has arrived.
missionCounts.set(Deed.VoyageSent, () => Cache.voyage.xingHangInfo?.todayEnterNum ?? 0);
// The screens come by a dynamic import, which keeps their code out of the start.
contribute({
  caches: { voyage: VoyageCache },
  proxies: { voyage: VoyageProxy },
  controllers: { Voyage: VoyageController },
  screens: { Voyage: () => import('./screens') },
});
