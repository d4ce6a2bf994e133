import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { showView } from '#core/screens/showView';

/** Tells where an item can be had, and how many of it are needed. */
export function showSources(itemId: number, needed?: number): void {
  showView(ModuleType.Common, PanelType.ItemGetWindow, { itemId, needed });
}
