/*
 * Registers the two payment windows under their modules, and the cell classes for the
 * FirstRecharge package.
 */
import { contribute } from '#ui/contribute';
import { DayFirstRechargeView } from './views/DayFirstRechargeView';
import { SuperRechargeDayRewardItem, SuperRechargeView, TypeBtnItem } from './views/SuperRechargeView';

contribute({
  modules: { dayFisrtRecharge: DayFirstRechargeView, superFirstRecharge: SuperRechargeView },
  components: { FirstRecharge: [SuperRechargeDayRewardItem, TypeBtnItem] },
});
