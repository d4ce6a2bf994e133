/*
 * Plugs the palace into the game: importing it registers the cache, proxy, controller and screens
 * under the names that the merged declarations give their types. The screens sit behind a dynamic
 * import, so the view code is loaded only when asked for.
 */
import type { PanelType } from '#core/screens/PanelType';
import type { PrephetTempleCardPoolRow } from '#core/tables/t_prephet_temple_card_pool';
import type { TPlayerRole } from '#protocol/playerrows';
import { heroPlaces } from '#rules/heroes/heroPlaces';
import { contribute } from '#ui/contribute';
import { OFFERED, ProphePalaceCache } from './ProphePalaceCache';
import { ProphePalaceController } from './ProphePalaceController';
import { ProphePalaceProxy } from './ProphePalaceProxy';

declare module '#core/cache/Cache' {
  interface Caches {
    prophe: ProphePalaceCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    prophe: ProphePalaceProxy;
  }
}
declare module '#ui/ViewManager' {
  // The argument that each window's updateAll receives when it is opened through ViewManager.
  interface Opens {
    /** How many of each item were won. */
    [PanelType.ProphetPalaceResultPanel]: Record<number, number>;
    [PanelType.ProphetRewardShowPanel]: PrephetTempleCardPoolRow;
    [PanelType.ProphePalaceEvocationPanel]: PrephetTempleCardPoolRow;
    [PanelType.ProphePalaceExchangeSurePanel]: TPlayerRole;
  }
}

// Adds the offer to the places that can hold a hero; the exchange panel passes the same OFFERED
// when it confirms.
heroPlaces.push(OFFERED);

contribute({
  caches: { prophe: ProphePalaceCache },
  proxies: { prophe: ProphePalaceProxy },
  controllers: { ProphetPalaceModuleView: ProphePalaceController },
  screens: { ProphetPalace: () => import('./screens') },
});
