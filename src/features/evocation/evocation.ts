import { EvocationCache } from '#rules/summon/EvocationCache';
import { contribute } from '#ui/contribute';
import { EvocationController } from './EvocationController';
import { EvocationProxy } from './EvocationProxy';
import { EvocationTabCell, HeroShowItem } from './views/EvocationMainView';
import { EvocationHeroItem, EvocationNewHeroShowView, EvocationRewardEndShowView } from './views/resultViews';

declare module '#net/GameProxy' {
  interface Proxies {
    evocation: EvocationProxy;
  }
}

contribute({
  caches: { evocation: EvocationCache },
  proxies: { evocation: EvocationProxy },
  controllers: { EvocationMainView: EvocationController },
  views: { EvocationNewHeroShowView, EvocationRewardEndShowView },
  components: { Evocation: [EvocationTabCell, HeroShowItem, EvocationHeroItem] },
});
