/*
 * Brings together the view classes that families offer and the table that assigns stand-alone
 * panels to modules, and registers each listed panel with `ViewManager`. Offers may come before or
 * after `init`, since both sides are kept in maps.
 */
import type { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { standAlonePanels } from '#core/screens/standAlonePanels';
import { ViewIndex } from '#core/screens/ViewIndex';
import { type ViewClass, ViewManager } from '#ui/ViewManager';

/** The panels that open by themselves. Their classes come from the families. */
export class ModuleRegManager {
  private static readonly classes = new Map<PanelType, ViewClass>();
  private static readonly modules = new Map<PanelType, ModuleType>();

  static offer(classes: Partial<Record<keyof typeof PanelType, ViewClass>>): void {
    for (const [name, cls] of Object.entries(classes)) {
      const panel = PanelType[name as keyof typeof PanelType];
      ModuleRegManager.classes.set(panel, cls);
      // panels of families that load later
      if (ModuleRegManager.modules.has(panel)) ViewManager.register(panel, cls, ViewIndex.Two);
    }
  }
  static init(): void {
    for (const [module, panels] of standAlonePanels) {
      for (const panel of panels) {
        ModuleRegManager.modules.set(panel, module);
        // Without a class so far, the panel is registered with null; a later `offer` registers it
        // again with its class.
        ViewManager.register(panel, ModuleRegManager.classes.get(panel) ?? null, ViewIndex.Two);
      }
    }
  }
  static isRegistered(panel: PanelType): boolean {
    return ModuleRegManager.modules.has(panel);
  }
  /**
   * Undefined before `init` and for panels outside the table, which `ModuleUtil.getModuleType`
   * turns into -1.
   */
  static getModuleType(panel: PanelType): ModuleType | undefined {
    return ModuleRegManager.modules.get(panel);
  }
}
