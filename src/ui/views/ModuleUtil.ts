import { Lang } from '#core/config/Lang';
import { OpenConfig } from '#core/config/OpenConfig';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleDef } from '#core/screens/ModuleDef';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { itemGetTable } from '#core/tables/t_item_get';
import { type DataOf, ViewManager } from '#ui/ViewManager';
import { ViewTable } from './ViewTable';

const ALWAYS_OPEN = new Set([ModuleType.Login, ModuleType.CreateRole, ModuleType.Home]);

/** The module of a panel, whether a screen is open to the player, and the targets of links. */
export class ModuleUtil {
  /**
   * Conditions of modules and tabs beside the table, such as a running activity or a guild. Families add them. What isn't
   * open may say why.
   */
  static readonly ownRules = new Map<number, () => boolean | string>();

  static getModuleType(panel: PanelType): ModuleType | -1 {
    for (const [module, panels] of Object.entries(ModuleDef.moduleTabTypes)) {
      if (panels.includes(panel)) return Number(module) as ModuleType;
    }
    return ViewTable.getModuleType(panel) ?? -1;
  }

  static isModuleOpen(module: ModuleType | null, tab?: PanelType | null, tells = true): boolean {
    if (module !== null && ALWAYS_OPEN.has(module)) return true;
    const name = module === null ? undefined : ModuleType[module];
    if (name && !OpenConfig.isOpen(name, tells)) return false;
    if (tab && !OpenConfig.isOpen(PanelType[tab], tells)) return false;
    const ownTabs = (module !== null && ModuleDef.moduleTabTypes[module]) || [];
    const tabs = tab || !ownTabs.length ? [tab ?? null] : ownTabs;
    const unlocked = tabs.filter((each) => each === null || OpenConfig.isOpen(PanelType[each], false));
    const answers = unlocked.map((each) => ModuleUtil.askRule(module, each));
    if (answers.includes(true)) return true;
    const why = unlocked.length
      ? answers.find((each) => typeof each === 'string')
      : ModuleUtil.getModuleOpenDesc(module, tabs[0]);
    if (tells) notices.roll(why || Lang.get('功能未开启'));
    return false;
  }
  private static askRule(module: ModuleType | null, tab: PanelType | null): boolean | string {
    const rule = ModuleUtil.ownRules.get(module ?? 0) ?? ModuleUtil.ownRules.get(tab ?? 0);
    return rule?.() ?? true;
  }
  static isOpenBySelfCtrl(module: ModuleType | null, tab: PanelType | null): boolean {
    return ModuleUtil.askRule(module, tab) === true;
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
    const module = ModuleType[link.module as keyof typeof ModuleType] ?? null;
    const panel = PanelType[link.panel as keyof typeof PanelType] ?? null;
    if (module !== ModuleType.Handup)
      ModuleUtil.goTo(module, panel, link.index === undefined ? null : { index: link.index });
    else if (ModuleUtil.isModuleOpen(module, panel)) Dispatcher.event(LocalEventName.EnterHandUp);
  }
}
