/*
 * Registers the module, its two windows and its list cells in one call that runs on import. It
 * exports nothing, so it has to be imported for that side effect. The tab pages are absent from
 * the lists because WelfareModule maps them itself; a new list cell, however, has to be added
 * here.
 */
import { contribute } from '#ui/contribute';
import { DailySignCell } from './views/DailySignView';
import { GrowthFundItem } from './views/GrowthFundView';
import { HolyFeatherShopBuyWindow, HolyFeatherShopItem } from './views/HolyFeatherShop';
import { ReferralCodeItem, ReferralCodeTabItem, ReferralFriendItem } from './views/ReferralCodeView';
import { WeekLimitBuyShopWindow, WeekLimitBuyShopWindowItem } from './views/WeekLimitBuyShopWindow';
import { WeekLimitBuyItem } from './views/WeekLimitBuyView';
import { WelfareBtn, WelfareModule } from './views/WelfareModule';
import { WelfareMonthCardItem } from './views/WelfareMonthCardView';

contribute({
  modules: { Welfare: WelfareModule },
  views: { HolyFeatherShopBuyWindow, WeekLimitBuyShopWindow },
  components: {
    Welfare: [
      WelfareBtn,
      DailySignCell,
      WelfareMonthCardItem,
      GrowthFundItem,
      HolyFeatherShopItem,
      ReferralCodeItem,
      ReferralCodeTabItem,
      ReferralFriendItem,
      WeekLimitBuyItem,
      WeekLimitBuyShopWindowItem,
    ],
  },
});
