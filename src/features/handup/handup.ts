import { enterBy } from '#battle/copies/entries';
import { Cache } from '#core/cache/Cache';
import { OpenConfig } from '#core/config/OpenConfig';
import type { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import { HandupCache } from '#rules/campaign/HandupCache';
import { contribute } from '#ui/contribute';
import { HandupController } from './HandupController';
import type { HandupRewardParam } from './HandupProxy';
import { HandupProxy } from './HandupProxy';
import { FastFightItem, FastFightView } from './views/FastFightView';
import { FightDetailView, FightSmallItem } from './views/FightDetailView';
import { FightTopView, TopIconItem } from './views/FightTopView';
import { FastFightReward, HandupOfflineView } from './views/rewardWindows';

declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.HandupOffline]: HandupRewardParam;
    [PanelType.FastFightReward]: HandupRewardParam;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    handup: HandupProxy;
  }
}

OpenConfig.progress.checkpoint = () => Cache.handup.id || 1;
OpenConfig.progress.failures = () => Cache.handup.failedTimes;

enterBy(2, ({ id }) => GameProxy.handup.challengeBoss(id));

contribute({
  caches: { handup: HandupCache },
  proxies: { handup: HandupProxy },
  controllers: { Handup: HandupController },
  views: {
    HandupOffline: HandupOfflineView,
    HandupTop: FightTopView,
    FastFight: FastFightView,
    FastFightReward,
    FightDetailView,
  },
  components: { Fight: [FightSmallItem, TopIconItem], FastFight: [FastFightItem] },
});
