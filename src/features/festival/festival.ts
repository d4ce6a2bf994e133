/*
 * Registers the festival with the game: the gates of its pages, its cache, server calls and
 * controller at once, the windows through an import that runs on demand.
 */
import { contribute } from '#ui/contribute';
import { FestivalCache, festivalPages } from './FestivalCache';
import { FestivalController } from './FestivalController';
import { FestivalProxy } from './FestivalProxy';

declare module '#core/cache/Cache' {
  interface Caches {
    festival: FestivalCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    festival: FestivalProxy;
  }
}

contribute({
  gates: festivalPages,
  caches: { festival: FestivalCache },
  proxies: { festival: FestivalProxy },
  controllers: { Festival: FestivalController },
  screens: { Festival: () => import('./screens') },
});
