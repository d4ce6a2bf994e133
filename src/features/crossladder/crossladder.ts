/*
 * Connects the cross-server ladder to the rest of the game. The declarations extend shared
 * interfaces so that its cache, proxy, events and window arguments are typed wherever they are
 * used, while the calls at the bottom do the registering when the module loads. Cache, proxy and
 * controller are imported directly; the screens sit behind a dynamic import and are loaded
 * separately.
 */
import { enterBy } from '#battle/copies/entries';
import type { LocalEventName } from '#core/events/LocalEventName';
import type { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import type { SRivalPlayerInfo } from '#protocol/pvp';
import { CopyType } from '#rules/copies/CopyType';
import { contribute } from '#ui/contribute';
import { CrossLadderCache } from './CrossLadderCache';
import { CrossLadderController } from './CrossLadderController';
import { CrossLadderProxy } from './CrossLadderProxy';

declare module '#core/cache/Cache' {
  interface Caches {
    crossLadder: CrossLadderCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    crossLadder: CrossLadderProxy;
  }
}
declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.CrossLadderFormation]: [];
    /** The rank, if it was taken without a fight; 0 when a fight follows. */
    [LocalEventName.CrossLadderChallengeSucceed]: [rank: number];
    [LocalEventName.CrossLadderGiveLikeSucceed]: [];
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.CrossLadderRankWindow]: { rankList: SRivalPlayerInfo[]; rank: number };
    [PanelType.CrossLadderChallengeWindow]: { rank: number; data: SRivalPlayerInfo };
    /** After a won fight new positions are asked for. */
    [ModuleType.CrossLadder]: { isRedrawn?: boolean };
  }
}

// Entering a copy of type SkyLadder becomes a challenge request: the copy gives its group, the
// caller the rank, as CrossLadderChallengeWindow does through enterCopy.
enterBy(CopyType.SkyLadder, ({ group }, rank: number) => GameProxy.crossLadder.challenge(group, rank));
contribute({
  caches: { crossLadder: CrossLadderCache },
  proxies: { crossLadder: CrossLadderProxy },
  controllers: { CrossLadder: CrossLadderController },
  screens: { CrossLadder: () => import('./screens') },
});
