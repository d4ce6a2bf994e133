/*
 * Hands the voyage module, its windows and its list components to `contribute`. The shorthand keys
 * take the class names, so renaming a window's class changes the key it is registered under.
 */
import { contribute } from '#ui/contribute';
import { VoyagePrivilegeBuyWindow, VoyagePrivilegeTipWindow } from './views/privilegeWindows';
import { VoyageGetNeedItem, VoyageGetWindow } from './views/VoyageGetWindow';
import { VoyageHeroSelectWindow } from './views/VoyageHeroSelectWindow';
import { VoyageModule } from './views/VoyageModule';
import { VoyageTaskItem, VoyageTaskStarList } from './views/VoyageTaskItem';

contribute({
  modules: { Voyage: VoyageModule },
  views: { VoyageGetWindow, VoyageHeroSelectWindow, VoyagePrivilegeBuyWindow, VoyagePrivilegeTipWindow },
  components: { Voyage: [VoyageGetNeedItem, VoyageTaskItem, VoyageTaskStarList] },
});
