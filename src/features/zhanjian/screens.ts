/*
 * Registers the views and list items of the warships as a side effect of being imported, so it
 * exports nothing.
 */
import { contribute } from '#ui/contribute';
import { ZhanJianAlertWindow } from './views/ZhanJianAlertWindow';
import { ZhanJianChangeItem, ZhanJianChangeWindow } from './views/ZhanJianChangeWindow';
import { ZhanJianFightWindow } from './views/ZhanJianFightWindow';
import { ZhanJianItem, ZhanJianModule, ZhanJianSkillItem, ZhanJianTabItem } from './views/ZhanJianModule';
import { ZhanJianRelationItem, ZhanJianRelationWindow } from './views/ZhanJianRelationWindow';
import { ZhanJianRemouldWindow } from './views/ZhanJianRemouldWindow';
import { ZhanJianSkinItem, ZhanJianSkinWindow, ZhanJianTaskItem } from './views/ZhanJianSkinWindow';

// The shorthand makes each window's class name its key, so renaming a class also renames its
// entry. The pages of the tabs are not listed here, because the module maps them in its own
// `className`.
contribute({
  modules: { ZhanJian: ZhanJianModule },
  views: {
    ZhanJianAlertWindow,
    ZhanJianChangeWindow,
    ZhanJianFightWindow,
    ZhanJianRelationWindow,
    ZhanJianRemouldWindow,
    ZhanJianSkinWindow,
  },
  components: {
    ZhanJian: [
      ZhanJianItem,
      ZhanJianTabItem,
      ZhanJianSkillItem,
      ZhanJianChangeItem,
      ZhanJianRelationItem,
      ZhanJianSkinItem,
      ZhanJianTaskItem,
    ],
  },
});
