/*
 * Registers the market's module, its four windows and the components they are built from. It works
 * by being imported: tradingcenter.ts does so on demand, and exchange.test.ts for the effect
 * alone. The component classes are listed under the package name TradingCenter.
 */
import { contribute } from '#ui/contribute';
import {
  TradingCenterHeroItem,
  TradingCenterLeftTabButton,
  TradingCenterSharePanel,
  TradingCenterSmallHeroItem,
} from './views/cells';
import { TradingCenterChooseHeroWindow } from './views/TradingCenterChooseHeroWindow';
import { TradingCenterExchangeWindow, TradingCenterPasswordWindow } from './views/TradingCenterExchangeWindow';
import { TradingCenterIssueWindow } from './views/TradingCenterIssueWindow';
import { TradingCenterModule } from './views/TradingCenterModule';

contribute({
  modules: { TradingCenter: TradingCenterModule },
  views: {
    TradingCenterChooseHeroWindow,
    TradingCenterExchangeWindow,
    TradingCenterIssueWindow,
    TradingCenterPasswordWindow,
  },
  components: {
    TradingCenter: [
      TradingCenterHeroItem,
      TradingCenterLeftTabButton,
      TradingCenterSharePanel,
      TradingCenterSmallHeroItem,
    ],
  },
});
