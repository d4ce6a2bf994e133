/*
 * Wires the tower into the rest of the program when it is imported: cache, proxy, controller,
 * battle entry, mission counts and screens. The module declarations add the tower's types to
 * shared interfaces, which is what lets other code use Cache.trailTower and GameProxy.trailTower
 * with type checks.
 */
import { enterBy } from '#battle/copies/entries';
import { Cache } from '#core/cache/Cache';
import type { LocalEventName } from '#core/events/LocalEventName';
import type { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import { CopyType } from '#rules/copies/CopyType';
import { Deed } from '#rules/missions/Deed';
import { missionCounts } from '#rules/missions/MissionUtil';
import { contribute } from '#ui/contribute';
import { TrialTowerCache } from './TrialTowerCache';
import { TrialTowerController } from './TrialTowerController';
import { type Passes, TrialTowerProxy } from './TrialTowerProxy';

declare module '#core/cache/Cache' {
  interface Caches {
    trailTower: TrialTowerCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    trailTower: TrialTowerProxy;
  }
}
declare module '#core/events/Dispatcher' {
  interface Events {
    /** The floors go up by so much, or down if it is negative. */
    [LocalEventName.TrailTowerScroll]: [height: number];
    /**
     * The payload is a callback to run once the server has answered the purchase.
     */
    [LocalEventName.TrailTowerBuyChallenge]: [bought: () => void];
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    /**
     * The window is opened with the floor number.
     */
    [PanelType.TrialTowerChallengeWindow]: number;
    [PanelType.TrialTowerVideoWindow]: Passes | null;
  }
}

enterBy(CopyType.TrialTower, ({ code }, floor: number) => GameProxy.trailTower.challengeCopy(code, floor));
// Both deeds count the highest passed floor, read anew on each call instead of being fixed at
// start-up.
for (const deed of [Deed.TowerTop, Deed.TowerFloor]) missionCounts.set(deed, () => Cache.trailTower.passLayer);
contribute({
  caches: { trailTower: TrialTowerCache },
  proxies: { trailTower: TrialTowerProxy },
  controllers: { TrialTower: TrialTowerController },
  screens: { TrialTower: () => import('./screens'), FightResult: () => import('./resultScreens') },
});
