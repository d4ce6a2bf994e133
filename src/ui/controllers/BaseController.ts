import { Dispatcher, type EventHandler, type EventType, type HandlerOf } from '#core/events/Dispatcher';
import { EventListener, ListenType } from '#core/events/EventListener';
import { LocalEventName } from '#core/events/LocalEventName';
import type { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { apart } from '#net/calls';
import { type RedDotJudge, redDots } from '#ui/hooks/redDots';
import { type ViewKey, ViewManager } from '#ui/ViewManager';
import type { BaseGUIView, ShowData } from '#ui/views/BaseGUIView';
import { BaseTabModule } from '#ui/views/BaseTabModule';
import { Controller } from './Controller';
import { moduleViews } from './moduleViews';

/** What every module may be opened with. */
// no interface: views take records of any fields
export type ModuleData = {
  /** The layer for this showing only. */
  parent?: ShowData['parent'];
  /** A level for this showing only. */
  viewIndex?: ViewIndex;
  /** Pages of the content to select: of "c1" unless named. */
  tabIndex?: number;
  cName?: string;
  tabIndex2?: number;
  cName2?: string;
  tabType?: PanelType;
  /** Shows the page anew even when its tab is on. */
  isForceTab?: boolean;
  callBack?: () => void;
};

/**
 * Base of feature controllers, of which one runs for the whole game: handles pushes, red dots and the module's view.
 */
export class BaseController extends Controller {
  readonly eventListener = new EventListener();
  /** Red dots of the feature: who judges each, and after which events. */
  protected redRegList: Record<number, [judge: RedDotJudge, events: EventType[]]> = {};
  protected view: BaseGUIView | null = null;
  private level: ViewIndex;

  constructor(
    readonly moduleType: ModuleType,
    private readonly usualLevel: ViewIndex = ViewIndex.One,
  ) {
    super();
    this.level = usualLevel;
  }
  /** Called once when all fields of the subclass are set. */
  start(): void {
    this.addListenerOnInit();
    this.addRedOnInit();
    this.regRed();
    this.initServer();
    Dispatcher.on(LocalEventName.HomeInitComplete, this, this.onHomeInitComplete);
  }
  regRed(): void {
    for (const [id, [judge, events]] of Object.entries(this.redRegList)) redDots.register(Number(id), judge, events);
  }

  // ---- hooks
  addListenerOnInit(): void {}
  addRedOnInit(): void {}
  onHomeInitComplete(): void {}
  /** Whether it has no view of its own, but opens another module. */
  readonly leadsOn: boolean = false;
  /** Creates the module's view. */
  initView(): BaseGUIView | null {
    return moduleViews.make(this.moduleType);
  }
  addListenerOnShow(): void {}
  afterModuleShow(_data?: ModuleData | null): void {}
  onShow(): void {}
  afterModuleHide(_data?: unknown): void {}
  onHide(): void {}

  get isShow(): boolean {
    return !!this.view?.isShow;
  }
  get isLoading(): boolean {
    return !!this.view?.isLoading;
  }
  get viewIndex(): ViewIndex {
    return this.level;
  }
  set viewIndex(level: ViewIndex) {
    this.level = level;
  }
  getView(): BaseGUIView | null {
    this.view ??= this.initView();
    ViewManager.register(this.moduleType, this.view, this.level, this);
    return this.view;
  }

  /** `before`: what was open when it was asked for. Windows that came since then stay above it. */
  show(data: ModuleData | null = null, before?: readonly ViewKey[]): void {
    if (data?.viewIndex) this.level = data.viewIndex;
    let below = before;
    apart(() => this.getView()?.show(data, () => this.afterShow(data, below)));
    // only a view whose package is still loading comes to know it
    below ??= ViewManager.stacked;
  }
  private afterShow(data: ModuleData | null, before?: readonly ViewKey[]): void {
    const view = this.view;
    if (!view?.isShow) return;
    this.eventListener.removeOnHide();
    this.addListenerOnShow();
    if (data?.tabIndex !== undefined) {
      view.gotoTab(data.tabIndex, data.cName);
      if (data.tabIndex2 !== undefined) view.gotoTab(data.tabIndex2, data.cName2);
    }
    if (view instanceof BaseTabModule) view.openTab(data);
    if (!view.isShow) return;
    this.afterModuleShow(data);
    ViewManager.addToShow(this.moduleType, before);
    data?.callBack?.();
    this.onShow();
  }

  hide(_data?: unknown): void {
    if (this.view?.isShow) this.view.hide();
    if (ViewManager.isShow(this.moduleType)) ViewManager.removeFromShow(this.moduleType);
    this.view?.killShowCall();
    this.eventListener.removeOnHide();
    this.afterModuleHide();
    this.level = this.usualLevel;
    this.onHide();
  }

  addNetEvent<E extends EventType>(type: E, caller: unknown, listener: HandlerOf<E>): void {
    this.eventListener.add(type, caller, listener, null, ListenType.Always);
  }
  addLocalEvent<E extends EventType>(type: E, caller: unknown, listener: HandlerOf<E>): void {
    this.eventListener.add(type, caller, listener, null, ListenType.Always);
  }
  removeNetEvent(type: EventType, caller: unknown, listener: EventHandler): void {
    this.eventListener.remove(type, caller, listener);
  }
  removeLocalEvent(type: EventType, caller: unknown, listener: EventHandler): void {
    this.eventListener.remove(type, caller, listener);
  }
  /** Drops the view; the next showing creates a new one. */
  destroy(): void {
    this.view = null;
  }
  addAutoNetEvent<E extends EventType>(type: E, caller: unknown, listener: HandlerOf<E>): void {
    this.eventListener.add(type, caller, listener);
  }
  addAutoLocalEvent<E extends EventType>(type: E, caller: unknown, listener: HandlerOf<E>): void {
    this.eventListener.add(type, caller, listener);
  }
}
