/*
 * Registers the module, its windows and the cell classes of the ProphetPalace package as a side
 * effect of being imported. The drawing and exchange panels aren't among them, because
 * ProphetPalaceModuleView names their classes itself. A new cell class has to be added to the
 * components here.
 */
import { contribute } from '#ui/contribute';
import { ProphetPalaceModuleView } from './views/ProphetPalaceModuleView';
import { ProphetcostCell, ProphetNewHeroItem, ProphetTypeItem } from './views/ProphetPalacePanel';
import { ProphetShopItem, ProphetShopWindow } from './views/ProphetShopWindow';
import {
  EvocationTipCell,
  ProphePalaceEvocationPanel,
  ProphePalaceExchangeSurePanel,
  PropheRewardPoorItem,
  ProphetPalaceResultPanel,
  ProphetRewardCell,
  ProphetRewardShowPanel,
} from './views/palaceWindows';

contribute({
  modules: { ProphetPalaceModuleView },
  views: {
    ProphePalaceEvocationPanel,
    ProphePalaceExchangeSurePanel,
    ProphetPalaceResultPanel,
    ProphetRewardShowPanel,
    ProphetShopWindow,
  },
  components: {
    ProphetPalace: [
      EvocationTipCell,
      PropheRewardPoorItem,
      ProphetNewHeroItem,
      ProphetRewardCell,
      ProphetShopItem,
      ProphetTypeItem,
      ProphetcostCell,
    ],
  },
});
