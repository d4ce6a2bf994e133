import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';

const CUP_SHOP = 1;

/** Opens the shop that takes betting coins. */
export function openShop(): void {
  if (ModuleUtil.isModuleOpen(ModuleType.ShopMarket, PanelType.IntegrationShopPanel))
    ViewManager.showView(ModuleType.ShopMarket, PanelType.IntegrationShopPanel, { index: CUP_SHOP });
}
