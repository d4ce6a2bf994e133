/*
 * Registers the skin shop's tab and its two list renderers, all belonging to the LimitActivitie
 * package.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { contribute } from '#ui/contribute';
import { LimitSkinShopAttr, LimitSkinShopListBtn, LimitSkinShopView } from './LimitSkinShopView';

contribute({
  tabs: { LimitSkinShopView: ['LimitSkinShopView', LimitSkinShopView, PackNameEnum.LimitActivitie] },
  components: { LimitActivitie: [LimitSkinShopListBtn, LimitSkinShopAttr] },
});
