/*
 * Registers the main view, the windows and the list items of the Thunder module. `thunder.ts`
 * names this module in a dynamic import, so the view classes need not be loaded together with the
 * cache and the controller. The tests import it directly to have the classes ready.
 */
import { contribute } from '#ui/contribute';
import {
  ThunderHerosWindow,
  ThunderHireHeroItem,
  ThunderHireWindow,
  ThunderPropWindow,
  ThunderRestoreWindow,
  ThunderReviveWindow,
} from './views/heroWindows';
import {
  ThunderSkillItem,
  ThunderSkillSelectItem,
  ThunderSkillSelectWindow,
  ThunderSkillWindow,
} from './views/skillWindows';
import { ThunderBossWindow, ThunderFormationGrid } from './views/ThunderBossWindow';
import { ThunderInfoView, ThunderResultWindow } from './views/ThunderInfoView';
import { ThunderEventItem, ThunderMapRowItem, ThunderModule } from './views/ThunderModule';
import { ThunderShopItem, ThunderShopWindow } from './views/ThunderShopWindow';

// Views are registered by shorthand, so the class name is also the key: renaming a class here
// renames its view.
contribute({
  modules: { Thunder: ThunderModule },
  views: {
    ThunderHireWindow,
    ThunderRestoreWindow,
    ThunderReviveWindow,
    ThunderShopWindow,
    ThunderBossWindow,
    ThunderSkillSelectWindow,
    ThunderPropWindow,
    ThunderSkillWindow,
    ThunderHerosWindow,
    ThunderResultWindow,
    ThunderInfoView,
  },
  components: {
    Thunder: [
      ThunderMapRowItem,
      ThunderEventItem,
      ThunderHireHeroItem,
      ThunderFormationGrid,
      ThunderSkillSelectItem,
      ThunderSkillItem,
      ThunderShopItem,
    ],
  },
});
