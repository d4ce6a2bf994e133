/*
 * Looks up help texts by module and panel and shows them in the shared description window; without
 * a text nothing opens.
 */
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { type ModuleHelpRow, moduleHelpTable } from '#core/tables/t_module_help';
import { ViewManager } from '#ui/ViewManager';

/** The help text of a module, or of one of its tabs or windows. */
export function helpOf(module: ModuleType, panel?: PanelType): ModuleHelpRow | undefined {
  // Rows hold enum names, so the numbers are turned back into names. Without a match the result is
  // undefined, which `showHelp` accepts.
  return moduleHelpTable.where({ module: ModuleType[module], panel: panel ? PanelType[panel] : '' })[0];
}
export function showHelp(help?: ModuleHelpRow, height?: number): void {
  if (help) ViewManager.showView(ModuleType.Common, PanelType.ModuleDescWindow, { desc: help.text, height });
}
export const openHelp = (module: ModuleType, panel?: PanelType): void => showHelp(helpOf(module, panel));
