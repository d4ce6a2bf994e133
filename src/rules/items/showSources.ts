import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewManager } from '#ui/ViewManager';

/** Tells where an item can be had. */
export function showSources(itemId: number): void {
  ViewManager.showView(ModuleType.Common, PanelType.ItemGetWindow, { itemId });
}
