import { LogUtil } from '#core/device/LogUtil';
import { Dispatcher, type EventHandler, type EventType, type HandlerOf } from '#core/events/Dispatcher';
import { EventListener } from '#core/events/EventListener';
import { LocalEventName } from '#core/events/LocalEventName';
import type { ModuleType } from '#core/screens/ModuleType';
import type { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { ViewIndex } from '#core/screens/ViewIndex';
import type { GuideRow } from '#core/tables/t_guide';
import type { Controller } from '#engine/interface/Controller';
import type { GComponent as LibraryComponent } from '#engine/interface/GComponent';
import { GGraph } from '#engine/interface/GGraph';
import type { GObject } from '#engine/interface/GObject';
import { root } from '#engine/interface/GRoot';
import { GTextInput } from '#engine/interface/GTextInput';
import { contain } from '#engine/stage/contain';
import { type PointerEvent2D, stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { NetManager } from '#net/NetManager';
import { Network } from '#net/Network';
import type { Command } from '#net/records';
import { guide } from '#ui/hooks/guide';
import { AssetsManager } from '#ui/packages/AssetsManager';
import { bring } from '#ui/packages/bring';
import { type Bound, FuiUtil } from '#ui/packages/FuiUtil';
import { PackageManager } from '#ui/packages/PackageManager';
import { GComponent } from '#ui/parts/GComponent';
import type { GLoader } from '#ui/parts/GLoader';
import { isHarmless } from '#ui/parts/offers';
import { viewChanges } from '#ui/parts/secondTap';
import { type ViewKey, ViewManager } from '#ui/ViewManager';
import { forget, wayTo } from '#ui/way';
import { forgetCaller, layerOver } from './callers';
import { LayerManager } from './LayerManager';
import { PopupManager } from './PopupManager';

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.ViewClosed]: [module: ModuleType | null, panel: number | null];
    /** The name of its class; list rows raise it, too. */
    [LocalEventName.ViewOpenComplete]: [name: string, view?: BaseGUIView];
    [LocalEventName.ViewCloseComplete]: [name: string, view: BaseGUIView];
  }
}

export enum Animate {
  /** Grows from the centre. */
  Scale = 1,
  FromLeft = 2,
  FromRight = 3,
}

/** What a view may be shown with; views read their own fields besides. */
export interface ShowData {
  /** The layer for this showing only. */
  parent?: LibraryComponent;
  [field: string]: unknown;
}
export type ShowCall = (() => void) | null;

/**
 * The base of every view. Its package loads and its content is created when it is first shown; subscriptions for a
 * showing end when it hides. `Fields` are the named parts of its content, read through `view`.
 */
export class BaseGUIView<Fields extends object = object> extends GComponent {
  packageName?: PackNameEnum;
  viewName = '';
  /** The content. It exists once the view has been shown. */
  view!: LibraryComponent & Fields & Bound;
  modal = false;
  modalColor = '#000000';
  modalAlpha = 0.5;
  isCenter = false;
  /** A press outside closes the view. */
  isPopup = false;
  isAnimateShow = false;
  animateType?: Animate;
  /** Key under which the view registry made it. */
  uuid?: number;
  moduleType?: ModuleType;
  /** Closed views that weren't shown for long are built anew. Those that remember something for later stay. */
  readonly isKept: boolean = false;
  readonly eventListener = new EventListener();
  protected thisParent: LibraryComponent;
  protected defParent: LibraryComponent;
  private built = false;
  private shown = false;
  private opening = false;
  private shade?: GGraph;
  /** The layer whose clicks may close the pop-up. */
  private watched?: LibraryComponent;
  private usesPackage = false;
  private commands: number[] = [];

  /** Open pop-ups, the topmost last. */
  static readonly popupList: BaseGUIView[] = [];
  /** Views with a shade behind them. */
  private static readonly shaded = new Set<BaseGUIView>();

  constructor(parent: LibraryComponent = LayerManager.UI_Main) {
    super();
    this.thisParent = parent;
    this.defParent = parent;
  }

  /** Under which `ViewManager` knows it: a panel's own id, else that of its module. */
  get key(): ViewKey | undefined {
    return this.uuid ?? this.moduleType;
  }
  get isInit(): boolean {
    return this.built;
  }
  get isShow(): boolean {
    return this.shown;
  }
  /** Asked for, and still on its way. */
  get isLoading(): boolean {
    return !!wayTo(this);
  }
  get isNeedShow(): boolean {
    return this.shown || this.isLoading;
  }
  get realView(): LibraryComponent | undefined {
    return this.view;
  }
  protected override get effectOwner(): LibraryComponent {
    return this.view ?? this;
  }

  // ---- hooks

  /** Builds the content; subclasses call the base, then look up their parts. */
  initUI(): void {
    if (this.packageName !== undefined && !this.built) {
      const content = FuiUtil.createComponent<Fields & Bound>(this.packageName, this.viewName);
      if (content) {
        this.view = content;
        this.addChild(content);
        this.setSize(content.width, content.height);
        content.on('sizeChanged', this, this.onContentResize);
      }
    }
    this.built = true;
  }
  /** Lets the content take the whole page and follow its size. */
  protected fillPage(): void {
    this.view!.setSize(root.width, root.height);
    this.view!.relate(root);
  }
  /** Subscriptions for this showing. */
  addListenerOnShow(): void {}
  updateAll(_data?: unknown): void {}
  addGuide(): void {}
  /**
   * The part that the tutorial points at, if it isn't the named one, or its row in the named list; null when nothing is
   * left to do.
   */
  guideTarget(_step: GuideRow): GObject | number | null | undefined {
    return undefined;
  }
  /** The box outside which a press closes the pop-up, in stage coordinates; by default the content. */
  getViewBound(): { x: number; y: number; width: number; height: number } | null {
    return null;
  }

  // ---- showing and hiding

  show(asked?: ShowData | null, callBack: ShowCall = null): void {
    // null would override a view's default values
    const data = asked ?? undefined;
    if (data?.parent && data.parent !== this.thisParent) {
      this.removeFromParent();
      this.shown = false;
      this.thisParent = data.parent;
    }
    const pkg = this.packageName;
    const isThere = this.shown || pkg === undefined || PackageManager.isPackageLoaded(pkg);
    const arrive = (): void => {
      if (!this.shown) {
        this.openNow(data, callBack);
        return;
      }
      // it subscribes again, and arrow functions differ each time
      this.eventListener.removeOnHide();
      this.onShow(data);
      callBack?.();
      this.onStageResize();
    };
    // views that wait for it to close are shown now
    const fail = (): unknown => this.uuid !== undefined && ViewManager.removeFromShow(this.uuid);
    bring(this, isThere ? [] : [pkg], { arrive, fail, key: this.key, isBare: !data });
  }
  showByXY(x: number, y: number): void {
    this.isCenter = false;
    this.setXY(x, y);
    this.show();
  }
  /** Cancels a showing whose package is still loading. */
  killShowCall(): void {
    forget(this);
  }

  hide(data: unknown = null, callBack: ((data: unknown) => void) | null = null): void {
    forget(this);
    const wasShown = this.shown;
    this.shown = false;
    if (wasShown) viewChanges(this);
    forgetCaller(this);
    if (wasShown && !this.opening && this.isAnimateShow && this.animateType === Animate.Scale) this.shrinkAway();
    else this.leaveLayer();
    this.thisParent = this.defParent;
    callBack?.(data);
    // without its parts, a view that is left before its package has arrived can't tidy them up
    if (this.built) this.onHide();
    else this.tellClosed();
  }
  /** Closes it so that whoever is responsible for it knows. */
  dismiss(): void {
    const { key } = this;
    if (key !== undefined && ViewManager.getView(key) === this) ViewManager.hide(key);
    else this.hide();
  }
  private tellClosed(): void {
    Dispatcher.raise(LocalEventName.ViewClosed, this.moduleType ?? null, this.uuid ?? null);
  }

  private openNow(data: ShowData | undefined, callBack: ShowCall): void {
    if (!this.built) this.initUI();
    this.enterLayer();
    this.shown = true;
    viewChanges(this);
    // the window from which it was called may close in the same press
    if (this.isCallable) timer.callLater(this, this.riseOverCaller, [[...BaseGUIView.popupList]]);
    if (this.modal || LayerManager.isPopupLayer(this.thisParent)) GTextInput.endTyping();
    // if an error stops it halfway, it is closed again: the player couldn't
    this.opening = true;
    const isWhole = contain(() => this.onShow(data));
    this.opening = false;
    if (isWhole) callBack?.();
    else contain(() => this.hide());
  }

  private enterLayer(): void {
    this.showModal(true);
    this.thisParent.addChild(this);
    if (!LayerManager.isPopupLayer(this.thisParent)) return;
    this.forgetPopup();
    BaseGUIView.popupList.push(this);
  }
  /** Windows and screens that lie over others; parts of a screen stay on its layer. */
  private get isCallable(): boolean {
    const isScreen = this.uuid === undefined && this.moduleType !== undefined;
    return this.modal || this.isPopup || (isScreen && ViewManager.indexOf(this.moduleType!) === ViewIndex.Two);
  }
  private riseOverCaller(before: readonly BaseGUIView[]): void {
    const layer = layerOver(this.thisParent);
    if (!this.shown || layer === this.thisParent) return;
    this.thisParent = layer;
    // what it has opened itself meanwhile stays above it
    const since = BaseGUIView.popupList.filter((each) => each.shown && each.parent === layer && !before.includes(each));
    this.enterLayer();
    for (const each of since) each.enterLayer();
    if (!this.watched) return;
    // after a slow frame it already listens on the layer that it has left
    this.ignoreOutside();
    this.listenForOutside();
  }

  onShow(_data?: unknown): void {
    this.addListenerOnShow();
    if (this.isCenter) this.center();
    this.ignoreOutside();
    // otherwise the press that opened the pop-up would close it
    if (this.isPopup) timer.once(100, this, this.listenForOutside);
    stage.on('resize', this, this.onStageResize);
    if (this.isAnimateShow) this.animateIn();
    else this.opened();
    this.usePackage(true);
  }

  onHide(_data?: unknown): void {
    this.eventListener.removeOnHide();
    this.showModal(false);
    this.ignoreOutside();
    stage.off('resize', this, this.onStageResize);
    for (const list of this.view?.glists ?? []) list.event('CloseView');
    this.view?.event('CloseView');
    this.usePackage(false);
    this.tellClosed();
  }

  onStageResize(): void {
    if (this.isCenter) this.center();
    this.spreadShade();
  }
  /** On wide pages the shade also covers the room beside the interface. */
  private spreadShade(): void {
    const beside = Math.ceil((root.width * Math.max(0, stage.reach - 1)) / 2);
    this.shade?.setXY(-beside, 0);
    this.shade?.setSize(root.width + 2 * beside, root.height);
  }
  center(): void {
    this.setXY(Math.round((root.width - this.width) / 2), Math.round((root.height - this.height) / 2));
  }

  /**
   * Counts the package as used, once for each showing, so that its pictures aren't freed. Without care for repeated
   * calls the count would never return to 0.
   */
  private usePackage(uses: boolean): void {
    if (uses === this.usesPackage || this.packageName === undefined) return;
    this.usesPackage = uses;
    AssetsManager.putPkg(this.packageName, uses);
  }
  private onContentResize(): void {
    this.setSize(this.view.width, this.view.height);
    if (this.shown && this.isCenter && this.isAnimateShow) this.center();
  }

  private showModal(visible: boolean): void {
    if (visible && this.modal) BaseGUIView.shaded.add(this);
    else BaseGUIView.shaded.delete(this);
    stage.isShaded = BaseGUIView.shaded.size > 0;
    if (!visible || !this.modal) {
      this.shade?.removeFromParent();
      return;
    }
    if (!this.shade) {
      this.shade = new GGraph();
      this.shade.color = this.modalColor;
      this.shade.alpha = this.modalAlpha;
    }
    this.spreadShade();
    this.thisParent.addChild(this.shade);
  }

  private animateIn(): void {
    Tween.clearAll(this);
    if (this.view) this.view.touchable = true;
    this.setPivot(0.5, 0.5);
    this.alpha = 1;
    if (this.animateType === Animate.Scale) {
      this.setScale(0, 0);
      Tween.to<GObject>(this, { scaleX: 1.05, scaleY: 1.05 }, 100, 'linear', () => {
        Tween.to<GObject>(this, { scaleX: 1, scaleY: 1 }, 100, 'backInOut', () => this.opened());
      });
      return;
    }
    const x = Math.round((root.width - this.width) / 2);
    this.setScale(1, 1);
    this.alpha = 0;
    this.x = x + (this.animateType === Animate.FromLeft ? -root.width : root.width / 2);
    Tween.to<GObject>(this, { x, alpha: 1 }, 200, 'backInOut', () => this.opened());
  }
  private shrinkAway(): void {
    Tween.clearAll(this);
    // presses go to what lies below while it closes
    if (this.view) this.view.touchable = false;
    this.setPivot(0.5, 0.5);
    Tween.to<GObject>(this, { scaleX: 0, scaleY: 0 }, 200, 'linear', () => {
      this.setScale(1, 1);
      this.leaveLayer();
    });
  }
  private leaveLayer(): void {
    if (!this.parent) return;
    this.removeFromParent();
    this.forgetPopup();
    setTimeout(() => {
      Dispatcher.raise(LocalEventName.ViewCloseComplete, this.constructor.name, this);
      if (!this.parent) ViewManager.keepClosed(this);
    }, 100);
  }
  private forgetPopup(): void {
    const at = BaseGUIView.popupList.indexOf(this);
    if (at >= 0) BaseGUIView.popupList.splice(at, 1);
  }

  /** Raises the event that the view can be used now. */
  protected opened(): void {
    setTimeout(() => {
      if (this.isDisposed) return;
      this.addGuide();
      guide.viewOpened(this);
      Dispatcher.raise(LocalEventName.ViewOpenComplete, this.constructor.name, this);
    }, 50);
  }

  private listenForOutside(): void {
    this.watched = this.thisParent;
    isHarmless(this.watched);
    this.watched.on('click', this, this.onLayerClick);
  }
  private ignoreOutside(): void {
    timer.clear(this, this.listenForOutside);
    this.watched?.off('click', this, this.onLayerClick);
    this.watched = undefined;
  }
  private onLayerClick(event: PointerEvent2D): void {
    let pressed = event.target as GObject | null;
    while (pressed && pressed !== this.watched && pressed.parent !== this.watched) pressed = pressed.parent;
    // a press on another view doesn't count, even if that view was closed by it
    if (!pressed || (pressed instanceof BaseGUIView && pressed !== (this as BaseGUIView))) return;
    // nor does a swipe that began in this one and ended beside it
    let from = pressed === this.watched ? event.from : null;
    while (from && from !== (this as BaseGUIView)) from = from.parent;
    if (from) return;
    if (PopupManager.checkClickOutRange(this, event.stageX, event.stageY)) event.stopped = true;
  }

  // ---- for subclasses

  getGObject<T extends GObject>(name: string, logs = true): T | null {
    const child = this.view?.getChild<T>(name) ?? null;
    if (!child && logs) LogUtil.trace(`找不到组件：${this.packageName}:${name}`);
    return child;
  }
  getGCtrl(name: string): Controller | null {
    return this.view?.getController(name) ?? null;
  }
  /** Selects a page of the content. Page 0 raises a change even if it is already selected. */
  gotoTab(index: number, name = 'c1'): void {
    const pages = this.getGCtrl(name);
    if (!pages) return;
    if (index === 0 && pages.selectedIndex === 0) pages.setSelectedIndex(-1);
    pages.selectedIndex = index;
  }
  loadBg(name: string, loaderName = 'loader_bg', pkg = this.packageName): void {
    const loader = this.getGObject<GLoader>(loaderName, false);
    if (loader && pkg !== undefined) loader.url = URLManager.getImgUrl(name, pkg);
  }

  /** A lesson points at a place on the screen: until it has ended, this doesn't scroll. */
  protected keepStill({ scrollPane }: LibraryComponent): void {
    if (!scrollPane) return;
    scrollPane.touchEffect = !guide.isPointing();
    if (scrollPane.touchEffect) return;
    this.addAutoLocalEvent(LocalEventName.GuideEnd, this, () => {
      scrollPane.touchEffect = true;
    });
  }

  addAutoNetEvent<E extends EventType>(type: E, caller: unknown, listener: HandlerOf<E>): void {
    this.eventListener.add(type, caller, listener);
  }
  addAutoLocalEvent<E extends EventType>(type: E, caller: unknown, listener: HandlerOf<E>): void {
    this.eventListener.add(type, caller, listener);
  }
  removeListener(type: EventType, caller: unknown, listener: EventHandler): void {
    this.eventListener.remove(type, caller, listener);
  }
  /** Handles a push instead of its controller, and asks for its data. */
  addQueryMsg<R>(command: Command<R>, handler: (record: R) => void): void {
    Network.delMessageHandler(command);
    Network.addMessageHandler<R>(command, (record) => handler.call(this, record));
    this.commands.push(command);
    NetManager.ask([command], () => {});
  }

  override dispose(): void {
    forget(this);
    this.eventListener.clear();
    this.ignoreOutside();
    this.usePackage(false);
    this.showModal(false);
    this.shade?.dispose();
    stage.off('resize', this, this.onStageResize);
    this.forgetPopup();
    for (const command of this.commands) Network.delMessageHandler(command);
    super.dispose();
  }
}
