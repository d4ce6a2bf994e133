import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import type { Cup } from '../cups';

const CUP_SHOP = 1;

/** Opens the shop that takes a cup's betting coins. */
export function openShop({ facts }: Cup): void {
  if (ModuleUtil.isModuleOpen(ModuleType.ShopMarket, PanelType.IntegrationShopPanel))
    ViewManager.showView(ModuleType.ShopMarket, PanelType.IntegrationShopPanel, { index: CUP_SHOP, coin: facts.coin });
}
