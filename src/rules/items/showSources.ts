import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { showView } from '#core/screens/showView';

/** Tells where an item can be had. */
export function showSources(itemId: number): void {
  showView(ModuleType.Common, PanelType.ItemGetWindow, { itemId });
}
