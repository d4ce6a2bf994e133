/*
 * Registers the cache, proxy, controller and screens of the cube lotteries; the screens are
 * imported only on demand. The module declarations give treasureSeek and treasure their types, so
 * these two keys must be the same there and in the call.
 */
import type { PanelType } from '#core/screens/PanelType';
import type { ItemData } from '#rules/items/ItemData';
import { contribute } from '#ui/contribute';
import { TreasuresSeekingCache } from './TreasuresSeekingCache';
import { TreasuresSeekingController } from './TreasuresSeekingController';
import { TreasuresSeekingProxy } from './TreasuresSeekingProxy';

declare module '#core/cache/Cache' {
  interface Caches {
    treasureSeek: TreasuresSeekingCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    treasure: TreasuresSeekingProxy;
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.TresuresSeekRewardWindow]: readonly ItemData[];
  }
}

contribute({
  caches: { treasureSeek: TreasuresSeekingCache },
  proxies: { treasure: TreasuresSeekingProxy },
  controllers: { TreasuresSeeking: TreasuresSeekingController },
  screens: { TreasuresSeeking: () => import('./screens') },
});
