import type { PanelType } from '#core/screens/PanelType';
import type { NetEventName } from '#net/NetEventName';
import type { SLotteryInfo } from '#protocol/lottery';
import type { Seeking } from '#rules/treasures/lottery';
import { contribute } from '#ui/contribute';
import { TreasuresSeekingCache } from './TreasuresSeekingCache';
import { TreasuresSeekingController } from './TreasuresSeekingController';
import { TreasuresSeekingProxy } from './TreasuresSeekingProxy';
import type { Won } from './views/TreasureSeekRewardWindow';

declare module '#core/cache/Cache' {
  interface Caches {
    treasureSeek: TreasuresSeekingCache;
  }
}
declare module '#core/events/Dispatcher' {
  interface Events {
    /** What the server answers to a look at the lotteries, by their kind. */
    [NetEventName.GetAwardItemsSuc]: [infos: Record<number, SLotteryInfo>];
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    treasure: TreasuresSeekingProxy;
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.TresuresSeekRewardWindow]: Won;
    [PanelType.TresuresSeekRewardListWindow]: { type: Seeking };
  }
}

contribute({
  caches: { treasureSeek: TreasuresSeekingCache },
  proxies: { treasure: TreasuresSeekingProxy },
  controllers: { TreasuresSeeking: TreasuresSeekingController },
  screens: { TreasuresSeeking: () => import('./screens') },
});
