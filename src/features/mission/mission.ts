/*
 * Registers the cache, proxy and controller of the missions, and extends Proxies so that
 * GameProxy.mission is known to the type checker.
 */
import { MissionCache } from '#rules/missions/MissionCache';
import { contribute } from '#ui/contribute';
import { MissionController } from './MissionController';
import { MissionProxy } from './MissionProxy';

declare module '#net/GameProxy' {
  interface Proxies {
    mission: MissionProxy;
  }
}

contribute({
  caches: { mission: MissionCache },
  proxies: { mission: MissionProxy },
  controllers: { Mission: MissionController },
});
