import { contribute } from '#ui/contribute';
import { HomeCache } from './HomeCache';
import { HomeController } from './HomeController';
import { NavbarController } from './NavbarController';
import { HomeExploreEntranceModule, HomeTempleEntranceModule } from './views/entrances';
import { HomeBgView } from './views/HomeBgView';
import { NavbarTopPanel } from './views/NavbarTopPanel';

declare module '#core/cache/Cache' {
  interface Caches {
    home: HomeCache;
  }
}

contribute({
  caches: { home: HomeCache },
  controllers: { Navbar: NavbarController, Home: HomeController },
  views: { HomeBgView, HomeExploreEntranceModule, HomeTempleEntranceModule },
  components: { Navbar: [NavbarTopPanel] },
});
