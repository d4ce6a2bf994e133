/*
 * Connects the realm feature to the game: it declares the types of its cache, proxy and closing
 * screen, sets how its battles are entered, and registers the classes behind them.
 */
import { enterBy } from '#battle/copies/entries';
import type { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import type { SGuildRealmCopyClose } from '#protocol/guildbattle';
import { CopyType } from '#rules/copies/CopyType';
import { contribute } from '#ui/contribute';
import { SecureAreaCopyCache } from './SecureAreaCopyCache';
import { SecureAreaCopyController } from './SecureAreaCopyController';
import { SecureAreaProxy } from './SecureAreaProxy';

/**
 * These declarations add types only. Each key must match the one given to contribute below, which
 * supplies the object at run time.
 */
declare module '#core/cache/Cache' {
  interface Caches {
    secureArea: SecureAreaCopyCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    secureArea: SecureAreaProxy;
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.SecureAreaCopyCompleteView]: SGuildRealmCopyClose;
  }
}

// The proxy is looked up when a battle is entered, not now, since it is registered only by the
// call that follows.
enterBy(CopyType.GuildRealm, () => GameProxy.secureArea.challengeGuildRealmCopy());
contribute({
  caches: { secureArea: SecureAreaCopyCache },
  proxies: { secureArea: SecureAreaProxy },
  controllers: { SecureAreaCopy: SecureAreaCopyController },
  screens: { SecureAreaCopy: () => import('./screens') },
});
