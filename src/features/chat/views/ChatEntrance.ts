import { AudioManager } from '#core/device/AudioManager';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { Color } from '#core/values/Color';
import { Drag } from '#engine/interface/Drag';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { NetEventName } from '#net/NetEventName';
import type { SChatMsg } from '#protocol/chat';
import type { ChatEntrance as Fields } from '#ui/fields/Chat';
import { redDots } from '#ui/hooks/redDots';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ViewManager } from '#ui/ViewManager';
import { BaseGUIView } from '#ui/views/BaseGUIView';
import { LayerManager } from '#ui/views/LayerManager';
import { getChannelDes } from '../channels';

const SHOWN = 10_000;
const FROM_RIGHT = 75;
const BELOW_MIDDLE = 220;
/** Fights and marches have buttons below; the bubble would lie on them. */
const ABOVE_BUTTONS = 485;

/** The button that floats over every screen; its bubble says who spoke last. */
export class ChatEntrance extends BaseGUIView<Fields> {
  private isDown = false;

  constructor() {
    super(LayerManager.UI_Tips);
    this.packageName = PackNameEnum.Chat;
    this.viewName = 'ChatEntrance';
  }
  override initUI(): void {
    super.initUI();
    redDots.attach(ModuleType.Chat, this.view);
    Drag.enable(this);
    this.on('down', this, () => {
      this.isDown = true;
    });
    this.on('dragStart', this, () => {
      this.isDown = false;
    });
    this.on('dragEnd', this, this.settle);
    this.on('up', this, () => {
      AudioManager.playUISound('click_chat');
      if (this.isDown) ViewManager.showView(ModuleType.Chat);
      this.isDown = false;
    });
  }
  override onShow(data?: unknown): void {
    super.onShow(data);
    const { width, height } = this.parent!;
    this.setXY(width - FROM_RIGHT, Math.min(height / 2 + BELOW_MIDDLE, height - ABOVE_BUTTONS));
    this.settle();
    this.view!.c_hasMsg.selectedPage = 'noBubble';
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.ChatTipInfo, this, this.updateTip);
  }
  /** Stays on the screen; the bubble hangs out to the side with room. */
  private settle(): void {
    const { width, height } = this.parent ?? stage;
    this.setXY(Math.min(Math.max(this.x, 0), width - this.width), Math.min(Math.max(this.y, 0), height - this.height));
    this.view!.c_leftOrRight.selectedPage = this.x < width / 2 ? 'buttonLeft' : 'rightHalf';
  }

  private updateTip(message?: SChatMsg): void {
    const view = this.view!;
    timer.clear(this, this.closeTip);
    view.c_hasMsg.selectedPage = message ? 'bubble' : 'noBubble';
    if (!message) return;
    const { name } = message.fromPlayer;
    const speaker = name ? `[${HtmlUtil.addColor(HtmlUtil.toHtml(name), Color.Orange)}]` : '';
    view.txt_content.text = `${getChannelDes(message)} ${speaker}${message.content}`;
    timer.once(SHOWN, this, this.closeTip);
  }
  private closeTip(): void {
    this.updateTip();
  }
}
