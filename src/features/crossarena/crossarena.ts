/*
 * Importing this module joins the cross arena to the game. The declarations give types to the
 * cache, the proxy and the data of two windows, and the call to contribute registers the classes
 * behind them. Views come through a dynamic import, so their code is loaded apart from this entry.
 */
import { enterBy } from '#battle/copies/entries';
import type { FightResultInfo } from '#battle/results/FightResultInfo';
import type { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import type { Identity } from '#net/Identity';
import type { SRivalInfo } from '#protocol/crossarena';
import { CopyType } from '#rules/copies/CopyType';
import { contribute } from '#ui/contribute';
import { CrossArenaCache } from './CrossArenaCache';
import { CrossArenaController } from './CrossArenaController';
import { CrossArenaProxy } from './CrossArenaProxy';

declare module '#core/cache/Cache' {
  interface Caches {
    crossArena: CrossArenaCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    crossArena: CrossArenaProxy;
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.CrossArenaChallengeWindow]: SRivalInfo;
    [PanelType.CrossArenaResultWindow]: FightResultInfo;
  }
}

// The argument has the same shape as the object that the challenge window hands to enterCopy; the
// two must change together.
enterBy(CopyType.CrossArena, (_copy, { entityId, isSkip }: { entityId: Identity; isSkip: boolean }) =>
  GameProxy.crossArena.challenge(entityId, isSkip),
);
contribute({
  caches: { crossArena: CrossArenaCache },
  proxies: { crossArena: CrossArenaProxy },
  controllers: { CrossArena: CrossArenaController },
  screens: { CrossArena: () => import('./screens') },
});
