import { LogUtil } from '#core/device/LogUtil';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { controllerOrder } from '#core/screens/controllerOrder';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { contain } from '#engine/stage/contain';
import { pressed } from '#net/calls';
import { guide } from '#ui/hooks/guide';
import { bring } from '#ui/packages/bring';
import { PackageScreens } from '#ui/packages/PackageScreens';
import { type ViewKey, ViewManager } from '#ui/ViewManager';
import { ModuleRegManager } from '#ui/views/ModuleRegManager';
import { MOMENTS } from '#ui/views/manners';
import { tellAbsent } from '#ui/views/tellAbsent';
import { forget, lead, type Way, wayTo } from '#ui/way';
import type { BaseController, ModuleData } from './BaseController';

export type ControllerClass = new (moduleType: ModuleType) => BaseController;
/** Starts after the controller of another module, or last. */
type ScreenlessClass = ControllerClass & { startsAfter?: ModuleType };

const NO_MODULE = 0 as ModuleType;
/** Moments that the player calls himself, and may leave again while they are on their way. */
const CHOSEN = [ModuleType.Formation, ModuleType.Copy];

/** The caller's own record also says which tab is meant. */
const withTab = (data: ModuleData | null, tabType: PanelType | null): ModuleData | null =>
  tabType ? Object.assign(data ?? {}, { tabType }) : data;

/** Starts the controllers, and passes requests for screens to the right one. */
export class ControllerManager {
  private static readonly classes = new Map<ModuleType, ControllerClass>();
  private static readonly controllers = new Map<ModuleType, BaseController>();
  /** Screens that were called by a press since the last one that has led to a full screen. */
  private static readonly called = new Set<number>();
  /** The full screen to which a press has led last. */
  private static place = NO_MODULE;
  private static readonly screenless = new Set<ScreenlessClass>();

  static offer(classes: Partial<Record<keyof typeof ModuleType, ControllerClass>>): void {
    for (const [name, cls] of Object.entries(classes)) {
      ControllerManager.classes.set(ModuleType[name as keyof typeof ModuleType], cls);
    }
  }
  /** Controllers of features that have pushes but no module, such as friendly duels. */
  static offerScreenless(classes: ScreenlessClass[]): void {
    for (const cls of classes) ControllerManager.screenless.add(cls);
  }
  static init(): void {
    const others = [...ControllerManager.classes.keys()].filter((module) => !controllerOrder.includes(module));
    for (const module of [...controllerOrder, ...others]) {
      const cls = ControllerManager.classes.get(module);
      if (cls) ControllerManager.regController(module, cls);
      ControllerManager.startScreenless(module);
    }
    ControllerManager.startScreenless();
    Dispatcher.on(LocalEventName.ModuleShow, ControllerManager, ControllerManager.show);
    Dispatcher.on(LocalEventName.ModuleHide, ControllerManager, ControllerManager.hide);
    Dispatcher.on(LocalEventName.ModuleToggle, ControllerManager, ControllerManager.toogle);
  }
  private static startScreenless(after?: ModuleType): void {
    // nothing else refers to them
    for (const cls of ControllerManager.screenless)
      if (cls.startsAfter === after) ControllerManager.regController(NO_MODULE, cls);
  }
  private static regController(module: ModuleType, cls: ControllerClass): void {
    contain(() => {
      const controller = new cls(module);
      if (module) ControllerManager.controllers.set(module, controller);
      controller.start();
    });
  }
  static getController<T extends BaseController>(module: ModuleType): T | undefined {
    return ControllerManager.controllers.get(module) as T | undefined;
  }

  /** `before`: what was open when it was asked for, if that was earlier. */
  static show(
    module: ModuleType | null,
    panel: PanelType | null = null,
    data: ModuleData | null = null,
    before?: readonly ViewKey[],
  ): void {
    if (guide.isRunning() && ViewManager.getHideViewByGuide(module, panel)) return;
    const key = ControllerManager.keyOf(module, panel);
    if (module && pressed()) {
      if (key === module && ControllerManager.isPlace(module, data)) {
        if (!ControllerManager.dropLate()) return;
        ControllerManager.place = module;
      }
      ControllerManager.called.add(module).add(key);
    }
    const lacks = PackageScreens.missing((panel && ModuleRegManager.getModuleType(panel)) ?? module!);
    // pictures may still be missing, but the view waits for its own; a lesson may begin before its code is there
    const open = lacks.length ? ControllerManager.show : ControllerManager.open;
    const isBare = !data && (!panel || key === panel);
    const below = before ?? (lacks.length ? ViewManager.stacked : undefined);
    bring(key, lacks, { arrive: () => open(module, panel, data, below), key, isBare });
  }
  /** Windows come by themselves, tabs with the screen that holds them. */
  private static keyOf(module: ModuleType | null, panel: PanelType | null): ViewKey {
    // the class of a window may still be on its way
    return panel && ModuleRegManager.getModuleType(panel) !== undefined ? panel : module!;
  }
  private static open(
    module: ModuleType | null,
    panel: PanelType | null,
    data: ModuleData | null,
    before?: readonly ViewKey[],
  ): void {
    const controller = ControllerManager.controllers.get(module!);
    if (panel && controller) LogUtil.debug(`===打开模块===：${ModuleType[module!]}#${PanelType[panel]}`);
    if (panel && ViewManager.isRegistered(panel)) ViewManager.show(panel, data);
    else if (controller?.leadsOn) controller.show(withTab(data, panel), before);
    else if (panel && ModuleRegManager.getModuleType(panel) !== undefined) tellAbsent(module, panel);
    else if (controller?.getView()) controller.show(withTab(data, panel), before);
    else if (controller) tellAbsent(module, panel);
  }
  /** Whether a press has led the player to a full screen that is still on its way. */
  static get isGoing(): boolean {
    const goal = ControllerManager.place;
    return !!wayTo(goal) || !!ControllerManager.controllers.get(goal)?.isLoading;
  }
  /** Whether this is a full screen to which the player goes, and no moment that comes to him. */
  private static isPlace(module: ModuleType, data: ModuleData | null): boolean {
    const level = data?.viewIndex ?? ControllerManager.controllers.get(module)?.viewIndex;
    return level === ViewIndex.One && !MOMENTS.includes(module);
  }
  /**
   * Forgets full screens that are still on their way, and others that the player has called: they would cover the one
   * that he wants now. Offers come by themselves, and stay. False when a later press has led him on already.
   */
  static dropLate(way?: Way): boolean {
    if (!lead(way)) return false;
    if (guide.isPointing()) return true;
    for (const [module, controller] of ControllerManager.controllers) {
      // the tutorial opens screens by itself, and each is to be seen
      const isLate = controller.viewIndex === ViewIndex.One && !guide.isRunning();
      const isCalled = isLate || ControllerManager.called.has(module);
      if (!isCalled || (MOMENTS.includes(module) && !CHOSEN.includes(module))) continue;
      forget(module);
      if (controller.isLoading) controller.hide();
    }
    // windows have no controller of their own
    for (const key of ControllerManager.called) if (!MOMENTS.includes(key)) forget(key);
    ControllerManager.called.clear();
    return true;
  }
  static hide(module: ModuleType | null, panel: PanelType | null = null, data?: unknown): void {
    forget(ControllerManager.keyOf(module, panel));
    if (panel && ModuleRegManager.isRegistered(panel)) ViewManager.hide(panel);
    else ControllerManager.controllers.get(module!)?.hide(data);
  }
  static toogle(module: ModuleType | null, panel: PanelType | null = null, data: ModuleData | null = null): void {
    if (panel && ViewManager.isRegistered(panel)) ViewManager.toggle(panel);
    // its code is still to come
    else if (panel && ModuleRegManager.isRegistered(panel)) ControllerManager.show(module, panel);
    else if (ControllerManager.controllers.get(module!)?.isShow) ControllerManager.hide(module);
    else ControllerManager.show(module, panel, data);
  }
}
