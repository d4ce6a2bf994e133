import { contribute } from '#ui/contribute';
import { ElementTempleModule } from './views/ElementTempleModule';
import {
  ElementTempleRankRewardItem,
  ElementTempleRankRoleItem,
  ElementTempleRankWindow,
} from './views/ElementTempleRankWindow';
import { ElementTempleViewItem } from './views/ElementTempleViewItem';
import { ElementTempleWindow } from './views/ElementTempleWindow';

contribute({
  modules: { ElementTemple: ElementTempleModule },
  views: { ElementTempleWindow, ElementTempleRankWindow },
  components: {
    ElementTemple: [ElementTempleRankRewardItem, ElementTempleRankRoleItem, ElementTempleViewItem],
  },
});
