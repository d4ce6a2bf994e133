import { ModuleType } from '#ui/ModuleType';
import { PanelType } from '#ui/PanelType';
import { ViewManager } from '#ui/ViewManager';

/** Tells where an item can be had. */
export function showSources(itemId: number): void {
  ViewManager.showView(ModuleType.Common, PanelType.ItemGetWindow, { itemId });
}
