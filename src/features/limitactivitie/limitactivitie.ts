import type { PanelType } from '#core/screens/PanelType';
import { contribute } from '#ui/contribute';
import { LimitActiveCache } from './LimitActiveCache';
import { LimitActivitieController } from './LimitActivitieController';
import { LimitActivitieProxy } from './LimitActivitieProxy';

declare module '#core/cache/Cache' {
  interface Caches {
    limitActicitie: LimitActiveCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    limitActivitie: LimitActivitieProxy;
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    /** The id of the activity. */
    [PanelType.LimitMidasTouchRank]: number;
    [PanelType.LimitMidasTouchReworld]: number;
  }
}

contribute({
  caches: { limitActicitie: LimitActiveCache },
  proxies: { limitActivitie: LimitActivitieProxy },
  controllers: { LimitActivitie: LimitActivitieController },
  screens: { LimitActivitie: () => import('./screens') },
});
