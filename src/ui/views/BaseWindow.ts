import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import type { ModuleType } from '#core/screens/ModuleType';
import type { PackNameEnum } from '#core/screens/PackNameEnum';
import type { GComponent as LibraryComponent } from '#engine/interface/GComponent';
import type { GObject } from '#engine/interface/GObject';
import type { GTextField } from '#engine/interface/GTextField';
import type { PointerEvent2D } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { lastPress, pressed } from '#net/calls';
import type { TPlayerRole } from '#protocol/playerrows';
import { GButton } from '#ui/parts/GButton';
import { FILLED } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { isHarmless } from '#ui/parts/offers';
import { REST } from '#ui/parts/secondTap';
import { ViewManager } from '#ui/ViewManager';
import { Animate, BaseGUIView } from './BaseGUIView';
import { fitToList } from './fitToList';
import { LayerManager } from './LayerManager';
import { PopupManager } from './PopupManager';

/** Room for the words of an empty list. */
const LEAST = 200;

/** A pop-up window in the middle of the screen over a shade. It closes when the player presses beside it. */
export class BaseWindow<Fields extends object = object> extends BaseGUIView<Fields> {
  isShowCloseObj = true;
  /** Seconds after which the window closes by itself; -1 never. */
  autoCloseSec = -1;
  /** The player's hero whom the window is about, set by `updateAll`: when he leaves for good, the window closes. */
  protected role?: TPlayerRole;
  protected frame: LibraryComponent | null = null;
  protected closeObj: GObject | null = null;
  private closeTipTxt: GObject | null = null;
  private autoCloseTxt: GTextField | null = null;
  private autoCloseLefttime = 0;
  /** The press that has shown it, or the last one before it came by itself. */
  private shownAt = 0;
  private shownTime = 0;

  constructor(
    pkg: PackNameEnum,
    component: string,
    moduleType: ModuleType | null = null,
    parent: LibraryComponent = LayerManager.UI_Popup,
  ) {
    super(parent);
    this.packageName = pkg;
    this.viewName = component;
    this.moduleType = moduleType ?? undefined;
    this.modal = true;
    this.isCenter = true;
    this.isPopup = true;
    this.isAnimateShow = true;
    this.animateType = Animate.Scale;
  }

  override initUI(): void {
    super.initUI();
    this.frame = this.getGObject('frame', false);
    const around = this.frame ?? this.view;
    this.closeObj = around.getChild('btn_close');
    this.closeTipTxt = around.getChild('txt_closeTip');
    this.closeObj?.on('click', this, this.onCloseHandler);
    // players also press the text that says to press beside the window
    this.closeTipTxt?.on('click', this, (event: PointerEvent2D) => {
      event.stopped = true;
      this.onCloseHandler();
    });
    if (this.closeObj) this.closeObj.visible = this.isShowCloseObj;
    this.autoCloseTxt = this.getGObject('txt_autoClose', false);
    const list = this.view.glists?.find(({ fits }) => fits);
    if (list) {
      const { height } = list;
      list.on(FILLED, this, () => {
        if (list.data) fitToList(this, list, height, list.data.length ? 0 : Math.min(height, LEAST));
      });
    }
    this.initOptUI();
  }
  /** Wires the content's parts, once. */
  initOptUI(): void {}

  override get title(): string {
    return this.frame?.getChild<GTextField>('title')?.text ?? '';
  }
  override set title(text: string) {
    const title = this.frame?.getChild<GTextField>('title');
    if (title) title.text = text;
  }
  set englishTitle(text: string) {
    const title = this.frame?.getChild<GTextField>('englishTitle');
    if (title) title.text = text;
  }

  override onShow(data?: unknown): void {
    this.shownAt = pressed() || lastPress();
    this.shownTime = timer.now;
    this.updateAll(data);
    // it may have closed itself because there was nothing to show
    if (!this.isShow) return;
    if (this.closeTipTxt) this.closeTipTxt.visible = this.isPopup;
    super.onShow(data);
    const isGone = (): boolean => !!this.role && !Cache.player.getRole(this.role.roleId);
    // those of other players never were here
    if (!isGone())
      this.addAutoLocalEvent(LocalEventName.PlayerHerosUpdated, this, () => {
        if (isGone()) this.close();
      });
    if (this.autoCloseSec !== -1) this.closeIn(this.autoCloseSec, false);
  }
  override hide(data: unknown = null, callBack: ((data: unknown) => void) | null = null): void {
    const wasShown = this.isShow;
    timer.clear(this, this.tick);
    super.hide(data, callBack);
    // the module's controller must know, however the window was closed
    if (wasShown && this.moduleType !== undefined && this.uuid === undefined)
      Dispatcher.raise(LocalEventName.ModuleHide, this.moduleType);
  }

  close(): void {
    // a late answer to what was asked here before: by now the window is about something else
    if (pressed() && pressed() < this.shownAt) return;
    this.onCloseHandler();
  }
  /** For windows as wide as the screen: a press on them closes them, as one beside others does. */
  protected closeAnywhere(): void {
    this.view.opaque = true;
    isHarmless(this.view);
    this.view.on('click', this, this.close);
  }
  /**
   * The same for windows with more to press: their buttons and rows keep them open. So does a second tap on what has
   * brought them, such as the one that skips a battle: nobody has read them yet.
   */
  protected closeBetweenParts(): void {
    this.view.opaque = true;
    isHarmless(this.view);
    this.view.on('click', this, ({ from, target }: PointerEvent2D) => {
      // a finger that slides off a row hasn't pressed the ground
      let pressed = (from ?? target) as GObject | null;
      while (pressed && pressed !== this.view) {
        if (pressed instanceof GButton || pressed instanceof ListRenderer) return;
        pressed = pressed.parent;
      }
      if (this.isPopup && timer.now - this.shownTime >= REST) this.close();
    });
  }
  /** What its close button does. Some ask first, which a press beside doesn't. */
  onCloseHandler(): void {
    if (this.uuid === undefined) this.dismiss();
    else ViewManager.hideView(null, this.uuid);
  }

  /**
   * Closes the window after so many seconds. If it `waits`, it stays for whoever has opened something over it and is still
   * reading; not without a shade, since no press beside it would close it then.
   */
  protected closeIn(seconds: number, waits = true): void {
    // an answer may come after it was closed
    if (!this.isShow) return;
    this.autoCloseLefttime = seconds;
    this.updateTimeTip(seconds);
    if (seconds > 0) timer.loop(1000, this, this.tick, [waits]);
    else this.close();
  }
  protected stay(): void {
    timer.clear(this, this.tick);
    this.updateTimeTip();
  }
  /** Shows how long it stays open; without a number it stays until the player closes it. */
  protected updateTimeTip(seconds?: number): void {
    if (this.autoCloseTxt) this.autoCloseTxt.text = seconds === undefined ? '' : Lang.get('{0}秒后自动关闭', seconds);
  }
  private tick(waits: boolean): void {
    if (waits && this.modal && PopupManager.isCovered(this)) this.stay();
    else {
      this.updateTimeTip(--this.autoCloseLefttime);
      if (this.autoCloseLefttime <= 0) this.close();
    }
  }
}
