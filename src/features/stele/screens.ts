/*
 * Registers the stele's module, windows and component classes as a side effect of being imported.
 * stele.ts reaches it through a dynamic import and takes nothing but a type from the views, so the
 * view classes can load later than the cache, proxy and controller.
 */
import { contribute } from '#ui/contribute';
import { SteleMagicPutWindow, SteleMagicWindow } from './views/alchemyWindows';
import { SteleAttrItem } from './views/SteleAwarenessPanel';
import { SteleHeroUpLevelWindow } from './views/SteleHeroUpLevelWindow';
import { SteleSlotItem } from './views/SteleMatrixPanel';
import { SteleModule } from './views/SteleModule';
import { StelePotentialItem } from './views/StelePotentialPanel';
import { SteleTalentItem, SteleTalentWindow } from './views/SteleTalentWindow';
import { SteleHeroItem } from './views/squad';

contribute({
  modules: { Stele: SteleModule },
  views: { SteleMagicWindow, SteleMagicPutWindow, SteleTalentWindow, SteleHeroUpLevelWindow },
  components: { Stele: [SteleHeroItem, SteleSlotItem, SteleAttrItem, StelePotentialItem, SteleTalentItem] },
});
