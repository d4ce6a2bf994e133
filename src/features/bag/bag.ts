/*
 * Registers the bag's cache, proxy, controller, windows and list cells, and declares what data its
 * panels are opened with. The windows named here are loaded together with this module; those in
 * `screens` arrive through a dynamic import when that function is called.
 */
import type { PanelType } from '#core/screens/PanelType';
import type { ItemData } from '#rules/items/ItemData';
import { PackCache } from '#rules/items/PackCache';
import { contribute } from '#ui/contribute';
import { PackController } from './PackController';
import { PackProxy } from './PackProxy';
import type { Decomposing } from './views/decomposeWindows';
import type { MechYield } from './views/mechWindows';
import { PackCommonItem, PackGetItemsWindow } from './views/PackGetItemsWindow';
import { PackDebrisItem } from './views/pages';
import { PackCompoundWindow, PackOptionalGiftWindow, PackOptionalItem, PackUseWindow } from './views/useWindows';

declare module '#ui/ViewManager' {
  interface Opens {
    /**
     * Taken from updateAll itself, so the two can't drift apart. The entries below are written out
     * and have to be changed together with their windows.
     */
    [PanelType.PackGetItemsWindow]: Parameters<PackGetItemsWindow['updateAll']>[0];
    [PanelType.PackUseWindow]: { item: ItemData };
    [PanelType.PackCompoundWindow]: { item: ItemData };
    [PanelType.PackOptionalGiftWindow]: { item: ItemData };
    [PanelType.PackSellWindow]: ItemData;
    [PanelType.PackEquipSellConfirmWindow]: readonly ItemData[];
    [PanelType.PackDecomposeConfirmWindow]: Decomposing;
    [PanelType.MechComposeTips]: MechYield;
  }
}
/**
 * Adds the type of the proxy alone; the class itself is registered under the same name, `pack`,
 * below.
 */
declare module '#net/GameProxy' {
  interface Proxies {
    pack: PackProxy;
  }
}

contribute({
  caches: { pack: PackCache },
  proxies: { pack: PackProxy },
  controllers: { Pack: PackController },
  screens: { Pack: () => import('./screens') },
  manners: { PackGetItemsWindow: { inTutorial: false, tellsAll: true } },
  views: { PackGetItemsWindow, PackUseWindow, PackCompoundWindow, PackOptionalGiftWindow },
  components: { Pack: [PackCommonItem, PackDebrisItem, PackOptionalItem] },
});
