/*
 * Registers the recharge module, its one separate window and the classes behind its list items.
 * recharge.ts imports this code lazily, so nothing here exists until the screens are loaded. An
 * item class used in the package's lists belongs among the components.
 */
import { contribute } from '#ui/contribute';
import { CustomGIftSelectWindow, CustomSelectItem } from './views/CustomGIftSelectWindow';
import { RechargeGrowOptionaltem } from './views/RechargeGrowUpView';
import { RechargeModule, RechargeTabItem } from './views/RechargeModule';
import { RechargePrivilegeShopItem } from './views/RechargePrivilegeShopView';
import { RechargeRechargeItem } from './views/RechargeRechargeView';
import { VipLevelItem, VipPrivilegeTextItem } from './views/RechargeVipView';

contribute({
  modules: { Recharge: RechargeModule },
  views: { CustomGIftSelectWindow },
  components: {
    Recharge: [
      RechargeTabItem,
      RechargeRechargeItem,
      VipLevelItem,
      VipPrivilegeTextItem,
      RechargePrivilegeShopItem,
      RechargeGrowOptionaltem,
      CustomSelectItem,
    ],
  },
});
