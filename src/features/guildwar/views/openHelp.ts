/*
 * Opens the common description window with a guild war panel's help text, or does nothing if there
 * is none.
 */
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewManager } from '#ui/ViewManager';
import { helpOf } from '#ui/views/BaseModule';

export function openHelp(panel: PanelType): void {
  const help = helpOf(ModuleType.GuildWar, panel);
  if (help) ViewManager.showView(ModuleType.Common, PanelType.ModuleDescWindow, { desc: help.text });
}
