/*
 * Registers the home feature: its cache, the controllers of the home screen and of the bar, and
 * their further views and components. The declarations add the cache and the data of
 * LimitGamePlayView to the shared types.
 */
import type { PanelType } from '#core/screens/PanelType';
import { contribute } from '#ui/contribute';
import { HomeCache } from './HomeCache';
import { HomeController } from './HomeController';
import { NavbarController } from './NavbarController';
import { HomeExploreEntranceModule, HomeTempleEntranceModule } from './views/entrances';
import { HomeBgView } from './views/HomeBgView';
import { LimitGamePlayItem, LimitGamePlayView } from './views/LimitGamePlayView';
import { NavbarTopPanel } from './views/NavbarTopPanel';

declare module '#ui/ViewManager' {
  interface Opens {
    /**
     * The place of the clicked icon on the stage, as HomeController gets it from localToGlobal.
     */
    [PanelType.LimitGamePlayView]: { x: number; y: number } | undefined;
  }
}
declare module '#core/cache/Cache' {
  interface Caches {
    home: HomeCache;
  }
}

contribute({
  caches: { home: HomeCache },
  controllers: { Navbar: NavbarController, Home: HomeController },
  views: { HomeBgView, HomeExploreEntranceModule, HomeTempleEntranceModule, LimitGamePlayView },
  components: { Navbar: [NavbarTopPanel], LimitGamePlay: [LimitGamePlayItem] },
});
