import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import type { GComponent as LibraryComponent } from '#engine/interface/GComponent';
import { apart } from '#net/calls';
import type { ModuleData } from './controllers/BaseController';
import type { BaseGUIView, ShowData } from './views/BaseGUIView';
import { LayerManager } from './views/LayerManager';
import { mannersOf } from './views/manners';

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.ModuleShow]: [module: ModuleType | null, panel?: PanelType | null, data?: ModuleData | null];
    [LocalEventName.ModuleHide]: [module: ModuleType | null, panel?: PanelType | null];
    [LocalEventName.ModuleToggle]: [module: ModuleType | null, panel?: PanelType | null, data?: ModuleData | null];
    [LocalEventName.ModuleShowed]: [key: ViewKey, index: ViewIndex];
    [LocalEventName.ModuleHided]: [key: ViewKey, index: ViewIndex];
  }
}

export type ViewClass = new () => BaseGUIView;
/** Module and panel ids share one number space, so one key names one view. */
export type ViewKey = number;

/** The data that panels and modules are opened with. Each family declares its own; others take none. */
// biome-ignore lint/suspicious/noEmptyInterface: filled by the families
export interface Opens {}
type OpensModule<M> = M extends keyof Opens ? Opens[M] | (Opens[M] & ModuleData) : ModuleData;
type OpensPanel<P> = P extends keyof Opens ? Opens[P] : null;
export type DataOf<M, P> = P extends PanelType ? OpensPanel<P> : OpensModule<M> | null;

interface Entry {
  view: ViewClass | BaseGUIView;
  index: ViewIndex;
  /** Creates the view again after `destroy`. Panels are created here. */
  maker?: { destroy(): void };
}

/** So many closed views stay whole, and open again at once. Each takes about half a megabyte. */
const KEPT = 20;

const isObject = (view: ViewClass | BaseGUIView | undefined): view is BaseGUIView =>
  !!view && typeof view !== 'function';

/** All views: which are open, how they are stacked, and how screens are opened. */
export class ViewManager {
  private static readonly entries = new Map<ViewKey, Entry>();
  private static showed: ViewKey[] = [];
  private static stack: ViewKey[] = [];
  /** The view closed last is at the end. */
  private static readonly closed = new Set<BaseGUIView>();

  /** Asks for a screen. Whoever is responsible for it opens it. */
  static showView<M extends ModuleType | null, P extends PanelType | null = null>(
    module: M,
    panel?: P,
    data?: DataOf<M, P>,
  ): void {
    // the type of the data is checked by `Opens`
    Dispatcher.raise(LocalEventName.ModuleShow, module, panel ?? null, (data ?? null) as ModuleData | null);
  }
  static hideView(module: ModuleType | null, panel?: PanelType | null): void {
    Dispatcher.raise(LocalEventName.ModuleHide, module, panel ?? null);
  }

  static register(
    key: ViewKey,
    view: ViewClass | BaseGUIView | null,
    index = ViewIndex.One,
    maker?: Entry['maker'],
  ): void {
    if (view) ViewManager.entries.set(key, { view, index, maker });
  }
  static unregister(key: ViewKey): void {
    ViewManager.entries.delete(key);
  }
  static isRegistered(key: ViewKey): boolean {
    return ViewManager.entries.has(key);
  }
  static getView(key: ViewKey): ViewClass | BaseGUIView | null {
    return ViewManager.entries.get(key)?.view ?? null;
  }

  /** Shows a view by its key. Panels are created when they are first shown. */
  static show(key: ViewKey, data: ShowData | null = null): void {
    const entry = ViewManager.entries.get(key);
    if (!entry) return;
    if (!isObject(entry.view)) {
      entry.view = new entry.view();
      entry.view.uuid = key;
    }
    const { view } = entry;
    // counted as shown even while its package is loading
    const isNew = !ViewManager.isShow(key) || !view.isShow;
    apart(() => (isNew ? view.show(data) : view.updateAll(data ?? undefined)));
    if (entry.view.isNeedShow) ViewManager.addToShow(key);
  }
  static hide(key: ViewKey): boolean {
    const view = ViewManager.entries.get(key)?.view;
    if (!isObject(view)) return false;
    // a module's controller must know that its view is hidden
    if (view.moduleType !== undefined && view.uuid === undefined) Dispatcher.raise(LocalEventName.ModuleHide, key);
    else {
      view.hide();
      ViewManager.removeFromShow(key);
    }
    return true;
  }
  static toggle(key: ViewKey): void {
    if (ViewManager.isShow(key)) ViewManager.hide(key);
    else ViewManager.show(key);
  }

  /** The views that a level-one view closes. */
  static get stacked(): readonly ViewKey[] {
    return [...ViewManager.stack];
  }
  /**
   * Notes that a view is shown. A level-one view closes the other stacked ones; if it had to load, windows that were asked
   * for since then stay, above it.
   */
  static addToShow(key: ViewKey, before = ViewManager.stacked): void {
    if (!ViewManager.isShow(key)) ViewManager.showed.push(key);
    const index = ViewManager.indexOf(key);
    const isBelow = (other: ViewKey): boolean => before.includes(other) || ViewManager.isOneIndexView(other);
    if (index >= ViewIndex.One && !ViewManager.stack.includes(key)) ViewManager.stack.push(key);
    if (index === ViewIndex.One) {
      const others = (): ViewKey[] => ViewManager.stack.filter((other) => other !== key);
      for (const other of others().reverse())
        if (isBelow(other) && !ViewManager.isNotCloseView(other)) ViewManager.hide(other);
      for (const other of others()) if (!isBelow(other)) ViewManager.raise(other, key);
    }
    Dispatcher.raise(LocalEventName.ModuleShowed, key, index);
  }
  /** Puts an open view above another one. */
  private static raise(key: ViewKey, above: ViewKey): void {
    for (const list of [ViewManager.showed, ViewManager.stack]) list.push(...list.splice(list.indexOf(key), 1));
    const [view, other] = [key, above].map((each) => ViewManager.getView(each) as BaseGUIView);
    const layer = view!.parent;
    if (layer && layer === other!.parent) layer.setChildIndex(view!, layer.numChildren - 1);
  }
  static removeFromShow(key: ViewKey): boolean {
    const wasShown = ViewManager.isShow(key);
    ViewManager.showed = ViewManager.showed.filter((each) => each !== key);
    ViewManager.stack = ViewManager.stack.filter((each) => each !== key);
    Dispatcher.raise(LocalEventName.ModuleHided, key, ViewManager.indexOf(key));
    return wasShown;
  }

  private static entryOf(view: BaseGUIView): Entry | undefined {
    const entry = ViewManager.entries.get(view.key ?? -1);
    return entry?.view === view ? entry : undefined;
  }
  /** Notes that a view has left the screen. The one closed longest ago is built anew when it is next shown. */
  static keepClosed(view: BaseGUIView): void {
    ViewManager.closed.delete(view);
    // pages of tabs and the like belong to others
    if (!view.isKept && ViewManager.entryOf(view)) ViewManager.closed.add(view);
    for (const oldest of ViewManager.closed) {
      if (ViewManager.closed.size <= KEPT) return;
      ViewManager.closed.delete(oldest);
      if (!oldest.parent && !oldest.isNeedShow) ViewManager.drop(oldest);
    }
  }
  private static drop(view: BaseGUIView): void {
    const entry = ViewManager.entryOf(view);
    if (!entry) return;
    if (entry.maker) {
      ViewManager.unregister(view.moduleType!);
      entry.maker.destroy();
    } else entry.view = view.constructor as ViewClass;
    view.dispose();
  }

  static isShow(key: ViewKey): boolean {
    return ViewManager.showed.includes(key);
  }
  static indexOf(key: ViewKey): ViewIndex {
    return ViewManager.entries.get(key)?.index ?? ViewIndex.One;
  }
  static isOneIndexView(key: ViewKey): boolean {
    return ViewManager.indexOf(key) === ViewIndex.One;
  }
  /** Stays open when a level-one view opens. */
  static isNotCloseView(key: ViewKey): boolean {
    return !!mannersOf(key).staysOpen;
  }
  /** Whether a screen would cover what the tutorial points at, and isn't opened while that runs. */
  static getHideViewByGuide(module: ModuleType | null, panel: PanelType | null): boolean {
    return [module, panel].some((each) => mannersOf(each).inTutorial === false);
  }
  /** The full screen on which everything else lies. */
  static get ground(): ViewKey | undefined {
    return ViewManager.showed.findLast(ViewManager.isOneIndexView);
  }
  static isOpenOneIndexView(): boolean {
    return ViewManager.ground !== undefined;
  }
  static closeAll(from = ViewIndex.One, to = ViewIndex.Two): void {
    for (const key of [...ViewManager.showed]) {
      const index = ViewManager.indexOf(key);
      if (index >= from && index <= to) ViewManager.hide(key);
    }
    ViewManager.closeNameless();
  }
  /** Questions, tips and some results have no key. They lie over the others, and go with them. */
  private static closeNameless(): void {
    const { UI_Popup, UI_Message, UI_Tips, UI_Special, UI_Special2 } = LayerManager;
    const open = [UI_Popup, UI_Message, UI_Tips, UI_Special, UI_Special2].flatMap(ViewManager.viewsOn);
    for (const view of open) if (view.isShow && view.modal && !ViewManager.entryOf(view)) view.hide();
  }
  /**
   * Closes everything that would cover a screen: views on higher layers, and those opened after it. Screens below stay.
   */
  static closeWindows(before?: ViewKey): void {
    const since = ViewManager.showed.indexOf(before ?? -1);
    for (const [i, key] of [...ViewManager.showed.entries()].reverse()) {
      const { view, index } = ViewManager.entries.get(key) ?? {};
      if (key === before || index! < ViewIndex.Two || !isObject(view)) continue;
      if (before !== undefined && mannersOf(key).partOf === before) continue;
      // messages along the edge cover nothing
      if (!view.modal && ViewManager.isNotCloseView(key)) continue;
      if ((since >= 0 && i > since) || LayerManager.isOverScreens(view.parent)) ViewManager.hide(key);
    }
  }
  /** Goes back to the previous view of the stack. */
  static showPreView(): ViewKey | null {
    const top = ViewManager.stack.at(-1);
    const before = ViewManager.stack.at(-2);
    if (top !== undefined) ViewManager.hide(top);
    if (before === undefined) return null;
    ViewManager.show(before);
    return before;
  }
  /** Whether nothing above level one is open but the listed keys; closes the rest when asked to. */
  static isOnlyOneIndexViewShow(allowed: ViewKey[] = [], closes = false): boolean {
    const above = ViewManager.showed.filter(
      (key) => ViewManager.indexOf(key) > ViewIndex.One && !allowed.includes(key),
    );
    for (const key of closes ? above : []) {
      // closes together with the map
      if (key === PanelType.MapChapterScroll) {
        ViewManager.hideView(ModuleType.Handup, PanelType.WorldMap);
        ViewManager.hideView(ModuleType.Handup, PanelType.MapChapterView);
      } else ViewManager.hide(key);
    }
    return above.length === 0;
  }
  /** Also those that are still closing; shades don't count. */
  private static viewsOn(layer: LibraryComponent): BaseGUIView[] {
    return layer.children.filter((each) => 'isShow' in each) as BaseGUIView[];
  }
  /** Views on the layers of pop-ups, the topmost last. */
  private static get popups(): BaseGUIView[] {
    const { UI_Popup, UI_Special, UI_Special2 } = LayerManager;
    return [UI_Special2, UI_Popup, UI_Special].flatMap(ViewManager.viewsOn);
  }
  static getSecondViewNum(): number {
    return ViewManager.popups.length;
  }
  static getSecondTopView(): BaseGUIView | null {
    return ViewManager.popups.at(-1) ?? null;
  }
  static getUIMainTop(): unknown {
    return LayerManager.UI_Main.children.at(-1) ?? null;
  }
  static getUITipTop(): unknown {
    return LayerManager.UI_Tips.children.at(-1) ?? null;
  }
}
