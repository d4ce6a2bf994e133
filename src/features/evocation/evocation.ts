import { EvocationCache } from '#rules/summon/EvocationCache';
import { contribute } from '#ui/contribute';
import { EvocationController } from './EvocationController';
import { EvocationProxy } from './EvocationProxy';

declare module '#net/GameProxy' {
  interface Proxies {
    evocation: EvocationProxy;
  }
}

contribute({
  caches: { evocation: EvocationCache },
  proxies: { evocation: EvocationProxy },
  controllers: { EvocationMainView: EvocationController },
  screens: { Evocation: () => import('./screens') },
});
