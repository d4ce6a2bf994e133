/*
 * Registers the fund module, its reward window, both tabs and the list items. The two tabs share
 * the layout SuperFund128View and differ in their view class, so a change to that layout affects
 * both.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { contribute } from '#ui/contribute';
import { SuperFund128View, SuperFund328View, SuperFundRewardDecView, SuperFundRewardItem } from './views/fundViews';
import { SuperFundBtnItem, SuperFundModule } from './views/SuperFundModule';

contribute({
  modules: { SuperFund: SuperFundModule },
  views: { SuperFundRewardDecView },
  tabs: {
    SuperFund128View: ['SuperFund128View', SuperFund128View, PackNameEnum.SuperFund],
    SuperFund328View: ['SuperFund128View', SuperFund328View, PackNameEnum.SuperFund],
  },
  components: { SuperFund: [SuperFundBtnItem, SuperFundRewardItem] },
});
