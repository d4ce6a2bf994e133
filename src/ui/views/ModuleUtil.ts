import { OpenConfig } from '#core/config/OpenConfig';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleDef } from '#core/screens/ModuleDef';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { itemGetTable } from '#core/tables/t_item_get';
import { isGateOpen } from '#rules/gates';
import { type DataOf, type ViewKey, ViewManager } from '#ui/ViewManager';
import { ModuleRegManager } from './ModuleRegManager';

const ALWAYS_OPEN = new Set([ModuleType.Login, ModuleType.CreateRole, ModuleType.Home]);

/** The module of a panel, whether a screen is open to the player, and the targets of links. */
export class ModuleUtil {
  static getModuleType(panel: PanelType): ModuleType | -1 {
    for (const [module, panels] of Object.entries(ModuleDef.moduleTabTypes)) {
      if (panels.includes(panel)) return Number(module) as ModuleType;
    }
    return ModuleRegManager.getModuleType(panel) ?? -1;
  }

  /**
   * Whether a screen is open to the player, or a tab or window of it: unlocked by the table of rules, and as its family
   * says. A screen of tabs needs an open one. What is closed tells why.
   */
  static isModuleOpen(module: ModuleType | null, tab?: PanelType | null, tells = true): boolean {
    if (module !== null && ALWAYS_OPEN.has(module)) return true;
    const isUnlocked = (key = '', says = tells): boolean => OpenConfig.isOpen(key, says);
    if (!isUnlocked(ModuleType[module ?? 0]) || !isUnlocked(PanelType[tab ?? 0])) return false;
    if (!ModuleUtil.isOpenBySelfCtrl(module, tab ?? null, tells)) return false;
    const tabs = (!tab && ModuleDef.moduleTabTypes[module!]) || [];
    if (!tabs.length || tabs.some((each) => ModuleUtil.isModuleOpen(module, each, false))) return true;
    if (!tells) return false;
    // each locked tab tells what it lacks, up to one that only its family keeps closed; the screen itself lacks nothing
    const last = tabs.findIndex((each) => isUnlocked(PanelType[each], false));
    for (const each of last < 0 ? tabs : tabs.slice(0, last + 1)) ModuleUtil.isModuleOpen(module, each);
    return false;
  }
  /** Asks quietly about a screen, tab or window by its id alone. */
  static isViewOpen(key: ViewKey): boolean {
    return key in ModuleType ? ModuleUtil.isModuleOpen(key, null, false) : ModuleUtil.isModuleOpen(null, key, false);
  }
  static isOpenBySelfCtrl(module: ModuleType | null, tab: PanelType | null, tells = false): boolean {
    return isGateOpen(ModuleType[module ?? 0], module, tells) && isGateOpen(PanelType[tab ?? 0], module, tells);
  }
  static getModuleOpenDesc(module: ModuleType | null, tab?: PanelType | null): string {
    const key = tab ? PanelType[tab] : ModuleType[module ?? 0];
    return (key && OpenConfig.getByOpenKey(key)?.closedText) || '';
  }

  /** Opens a screen above everything else, from any window. If it is locked, it says why and nothing changes. */
  static goTo<M extends ModuleType | null, P extends PanelType | null = null>(
    module: M,
    panel?: P,
    data?: DataOf<M, P>,
  ): boolean {
    if (!ModuleUtil.isModuleOpen(module, panel)) return false;
    ViewManager.closeWindows(panel && ViewManager.isShow(panel) ? panel : (module ?? undefined));
    ViewManager.showView(module, panel, data);
    return true;
  }
  /** Opens the place where an item comes from. */
  static gotoByGetId(id: number): void {
    const [link] = itemGetTable.get(id)?.linkList ?? [];
    if (!link) return;
    if (ViewManager.isShow(PanelType.ItemGetWindow)) ViewManager.hideView(ModuleType.Common, PanelType.ItemGetWindow);
    const module = ModuleType[link.module as keyof typeof ModuleType] ?? null;
    const panel = PanelType[link.panel as keyof typeof PanelType] ?? null;
    if (module !== ModuleType.Handup)
      ModuleUtil.goTo(module, panel, link.index === undefined ? null : { index: link.index });
    else if (ModuleUtil.isModuleOpen(module, panel)) Dispatcher.event(LocalEventName.EnterHandUp);
  }
}
