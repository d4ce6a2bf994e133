import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import type { ViewIndex } from '#core/screens/ViewIndex';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import type { Cup } from '../cups';

const CUP_SHOP = 1;

/** Opens the shop that takes a cup's betting coins. At level two the screen below stays open. */
export function openShop({ facts }: Cup, viewIndex?: ViewIndex): void {
  const data = { index: CUP_SHOP, coin: facts.coin, viewIndex };
  if (ModuleUtil.isModuleOpen(ModuleType.ShopMarket, PanelType.IntegrationShopPanel))
    ViewManager.showView(ModuleType.ShopMarket, PanelType.IntegrationShopPanel, data);
}
