import { Lang } from '#core/config/Lang';
import { LocalStorageUtil } from '#core/device/LocalStorageUtil';
import type { EventType } from '#core/events/Dispatcher';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { Controller } from '#engine/interface/Controller';
import type { GComponent } from '#engine/interface/GComponent';
import { timer } from '#engine/stage/Timer';
import { ownKey } from '#rules/player/ownKey';
import type { GButton } from '#ui/parts/GButton';
import type { GList } from '#ui/parts/GList';
import type { GRichTextField } from '#ui/parts/GRichTextField';
import { BaseWindow } from './BaseWindow';
import { LayerManager } from './LayerManager';

export enum AlertType {
  YES = 1,
  NO = 2,
  TEST = 3,
}

export interface AlertMessage {
  alertStr: string;
  /** Items shown under the text. */
  itemDatas?: unknown[];
  /** Seconds for which the confirm button waits. */
  lefttime?: number;
}

export interface AlertOptions {
  /** Offers "not again today" under this key. */
  noAlertType?: string | null;
  callBack?: (type: AlertType) => void;
  /** Meaning and label of each button; a single one makes a message. */
  btnTypes?: AlertType[];
  btnLabels?: string[];
  checkBoxTxt?: string;
  /** Shows a close button, and closes on a press outside. */
  isPopup?: boolean;
  titleName?: string;
  parent?: GComponent;
  /** The session is over: no other message may replace this one. */
  isFinal?: boolean;
  /** What it asks about ends with this event: then it closes without an answer. */
  until?: EventType;
}

interface Fields {
  txt_tip: GRichTextField;
  btn_1: GButton;
  btn_2: GButton;
  check_box: GButton;
  list_item: GList;
  /** One button or two; "not again today"; items. */
  c1: Controller;
  c2: Controller;
  c3: Controller;
}

/** The game's dialog for questions and messages. A new one replaces the open one. */
export class Alert extends BaseWindow<Fields> {
  static instance?: Alert;
  /** Called with the target of a pressed link. */
  static onLink: (target: string) => void = () => {};
  private message: AlertMessage = { alertStr: '' };
  private options: AlertOptions = {};
  private waitLeft = 0;

  constructor() {
    super(PackNameEnum.Common, 'Alert', null, LayerManager.UI_Tips);
  }

  /** Shows the dialog; null if the player has silenced it for today, which counts as a yes. */
  static show(message: string | AlertMessage, options: AlertOptions = {}): Alert | undefined {
    if (options.noAlertType && !LocalStorageUtil.isAlertExpire(ownKey(options.noAlertType))) {
      options.callBack?.(AlertType.YES);
      return undefined;
    }
    Alert.instance ??= new Alert();
    const { instance } = Alert;
    if (instance.isShow && instance.options.isFinal) return instance;
    instance.message = typeof message === 'string' ? { alertStr: message } : message;
    instance.options = options;
    instance.isPopup = !!options.isPopup;
    instance.isShowCloseObj = !!options.isPopup;
    instance.show({ parent: options.parent ?? LayerManager.UI_Tips });
    return instance;
  }

  override initOptUI(): void {
    this.view.btn_1.onClick(this, this.choose, [0]);
    this.view.btn_2.onClick(this, this.choose, [1]);
    this.view.txt_tip.on('link', this, (target: string) => Alert.onLink(target));
  }

  override addListenerOnShow(): void {
    const { until } = this.options;
    if (until !== undefined) this.addAutoLocalEvent(until, this, () => this.hide());
  }
  override updateAll(): void {
    const { view, message, options } = this;
    if (this.closeObj) this.closeObj.visible = this.isShowCloseObj;
    view.c2.selectedIndex = options.noAlertType ? 1 : 0;
    view.check_box.selected = false;
    view.check_box.title = options.checkBoxTxt ?? Lang.get('今日不再提示');
    view.txt_tip.text = message.alertStr;
    view.c1.selectedIndex = this.types.length > 1 ? 0 : 1;
    view.btn_1.title = this.labels[0] ?? '';
    view.btn_2.title = this.confirmLabel;
    view.list_item.data = message.itemDatas ?? [];
    view.c3.selectedIndex = message.itemDatas?.length ? 1 : 0;
    this.title = options.titleName ?? Lang.get('温馨提示');
    this.startCountDown(message.lefttime ?? 0);
  }

  private get types(): AlertType[] {
    return this.options.btnTypes ?? [AlertType.NO, AlertType.YES];
  }
  private get labels(): string[] {
    return this.options.btnLabels ?? [Lang.get('取消'), Lang.get('确定')];
  }
  private get confirmLabel(): string {
    if (this.types.length > 1) return this.labels[1] ?? '';
    return this.labels.length > 1 || !this.options.btnLabels ? Lang.get('确定') : (this.labels[0] ?? '');
  }

  private startCountDown(seconds: number): void {
    timer.clear(this, this.countDownStep);
    this.waitLeft = seconds;
    this.view.btn_2.enabled = !seconds;
    if (!seconds) return;
    timer.loop(1000, this, this.countDownStep);
    this.countDownStep();
  }
  private countDownStep(): void {
    const left = this.waitLeft--;
    this.view.btn_2.title = left > 0 ? `${this.confirmLabel}(${left})` : this.confirmLabel;
    if (left > 0) return;
    timer.clear(this, this.countDownStep);
    this.view.btn_2.enabled = true;
  }

  private choose(button: number): void {
    const type = this.types.length > 1 ? this.types[button]! : this.types[0]!;
    const { callBack, noAlertType } = this.options;
    // a silenced question counts as a yes, which nobody wants who has just refused
    const silences = type !== AlertType.NO && this.view.check_box.selected;
    if (noAlertType && silences && LocalStorageUtil.isLocalStorageSupported())
      LocalStorageUtil.silence(ownKey(noAlertType));
    this.options = { ...this.options, callBack: undefined };
    this.hide();
    // buttons without words only close it
    if (this.labels.length) callBack?.(type);
  }

  override onHide(): void {
    timer.clear(this, this.countDownStep);
    super.onHide();
  }
}
