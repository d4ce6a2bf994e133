import type { PanelType } from '#core/screens/PanelType';
import { EvocationCache } from '#rules/summon/EvocationCache';
import { contribute } from '#ui/contribute';
import { EvocationController } from './EvocationController';
import { EvocationProxy } from './EvocationProxy';
import type { EvocationNewHeroShowView, EvocationRewardEndShowView } from './views/resultViews';

declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.EvocationNewHeroShowView]: Parameters<EvocationNewHeroShowView['updateAll']>[0];
    [PanelType.EvocationRewardEndShowView]: Parameters<EvocationRewardEndShowView['updateAll']>[0];
  }
}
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
