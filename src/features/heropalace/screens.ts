/*
 * Registers the palace's module, windows and list cells when it is loaded, which heropalace.ts
 * does through its dynamic import. The four tab panels are not among the views, because
 * HeroPalaceModuleView names their classes itself. A cell class used by those panels has to be in
 * the components list.
 */
import { contribute } from '#ui/contribute';
import { ExchangeChooseView, ReturnChooseView } from './views/chooseWindows';
import { HeroDecomposOkWindow, HeroDecomposShowView } from './views/decomposeWindows';
import { ExchangeItem } from './views/HeroExchangePanel';
import { AttrDataItem, FsionHeroItem, FsionHeroSmallItem, StarHeroItem } from './views/HeroFsionPanel';
import { HeroPalaceModuleView } from './views/HeroPalaceModuleView';
import { HeroPalaceStarSelectWindow } from './views/HeroPalaceStarSelectWindow';
import { HeroDescShowView, HeroStarAttrWindow, HeroStarUpAttrItem, HeroStarUpWindow } from './views/heroWindows';

contribute({
  modules: { HeroPalaceModuleView },
  views: {
    HeroPalaceStarSelectWindow,
    HeroDecomposShowView,
    HeroDecomposOkWindow,
    ExchangeChooseView,
    ReturnChooseView,
    HeroDescShowView,
    HeroStarUpWindow,
    HeroStarAttrWindow,
  },
  components: {
    HeroPalace: [StarHeroItem, FsionHeroItem, FsionHeroSmallItem, ExchangeItem, AttrDataItem, HeroStarUpAttrItem],
  },
});
