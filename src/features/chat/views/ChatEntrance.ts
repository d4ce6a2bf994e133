import { Cache } from '#core/cache/Cache';
import { AudioManager } from '#core/device/AudioManager';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { Color } from '#core/values/Color';
import { Drag } from '#engine/interface/Drag';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { NetEventName } from '#net/NetEventName';
import type { SChatMsg } from '#protocol/chat';
import type { ChatEntrance as Fields } from '#ui/fields/Chat';
import { guide } from '#ui/hooks/guide';
import { redDots } from '#ui/hooks/redDots';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ViewManager } from '#ui/ViewManager';
import { BaseGUIView } from '#ui/views/BaseGUIView';
import { LayerManager } from '#ui/views/LayerManager';
import { isCovered } from '#widgets/isCovered';
import { getChannelDes } from '../channels';

const SHOWN = 10_000;
const LOOK = 300;
const FROM_RIGHT = 75;
const BELOW_MIDDLE = 220;
/** Height at which the button stands above the buttons of fights and of the campaign. */
const ABOVE_BUTTONS = 485;
/** How many pixels of it are visible at the edge of a full screen: no more than the margin of the rows. */
const TUCKED = 36;

/**
 * The floating chat button, above the screens and below all windows; its bubble shows the last message. On a full
 * screen it moves half out at the left edge; during fights, plots and tutorials it is hidden.
 */
export class ChatEntrance extends BaseGUIView<Fields> {
  /** Where it stands on the home screen and in the campaign. */
  private home = { x: 0, y: 0 };
  /** The player has put it there. */
  private isMoved = false;
  private isTucked = false;

  constructor() {
    super(LayerManager.UI_Copy);
    this.packageName = PackNameEnum.Chat;
    this.viewName = 'ChatEntrance';
    this.name = 'chatEntrance';
  }
  override initUI(): void {
    super.initUI();
    redDots.attach(ModuleType.Chat, this.view);
    Drag.enable(this);
    this.on('dragMove', this, (event) => {
      const { x, y, width, height } = this;
      const { width: right, height: bottom } = this.parent!;
      if (this.isTucked || (x >= 0 && y >= 0 && x <= right - width / 2 && y <= bottom - height / 2)) return;
      // it leaves the finger, and comes back to the edge
      Drag.stop();
      this.event('dragEnd', event);
    });
    this.on('dragEnd', this, () => {
      AudioManager.playUISound('click_chat');
      if (!this.isTucked) {
        this.isMoved = true;
        this.home = { x: this.x, y: this.y };
      }
      this.settle();
    });
    this.on('click', this, () => {
      AudioManager.playUISound('click_chat');
      ViewManager.showView(ModuleType.Chat);
    });
  }
  override onShow(data?: unknown): void {
    super.onShow(data);
    this.updateTip();
    this.onStageResize();
    this.makeRoom();
    timer.loop(LOOK, this, this.makeRoom);
  }
  override onStageResize(): void {
    super.onStageResize();
    const { width, height } = this.parent!;
    if (!this.isMoved) {
      this.home = { x: width - FROM_RIGHT, y: Math.min(height / 2 + BELOW_MIDDLE, height - ABOVE_BUTTONS) };
      this.y = this.home.y;
    }
    this.settle();
  }
  /** To where it stood before the player moved it. */
  putBack(): void {
    this.isMoved = false;
    this.onStageResize();
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.ChatTipInfo, this, this.updateTip);
    for (const event of [LocalEventName.ModuleShowed, LocalEventName.ModuleHided] as const)
      this.addAutoLocalEvent(event, this, () => timer.callLater(this, this.makeRoom));
  }
  override onHide(): void {
    timer.clearAll(this);
    super.onHide();
  }

  /** Moves to where the open screen leaves room. */
  private makeRoom(): void {
    const { isPlayStory } = Cache.story;
    const isWatched = !isPlayStory || [ModuleType.Copy, ModuleType.Story].some(ViewManager.isShow);
    this.visible = !isWatched && !guide.isRunning() && !ViewManager.isShow(ModuleType.Editor);
    const isTucked = isCovered();
    if (isTucked === this.isTucked) return;
    this.isTucked = isTucked;
    this.settle();
  }
  /** Keeps the button on the screen; the bubble opens to the side with more room. */
  private settle(): void {
    const { width, height } = this.parent ?? stage;
    const { x, y } = this.isTucked ? { x: TUCKED - this.width, y: this.y } : this.home;
    const least = this.isTucked ? x : 0;
    this.setXY(Math.min(Math.max(x, least), width - this.width), Math.min(Math.max(y, 0), height - this.height));
    this.view.c_leftOrRight.selectedPage = this.x < width / 2 ? 'buttonLeft' : 'rightHalf';
    this.view.c_edge.selectedPage = this.isTucked ? 'tucked' : 'away';
    if (this.isTucked) this.closeTip();
  }

  private updateTip(message?: SChatMsg): void {
    const { view } = this;
    timer.clear(this, this.closeTip);
    view.c_hasMsg.selectedPage = message && !this.isTucked ? 'bubble' : 'noBubble';
    if (!message) return;
    const { name } = message.fromPlayer;
    const speaker = name ? `[${HtmlUtil.addColor(HtmlUtil.toHtml(name), Color.Orange)}]` : '';
    const { box } = view;
    box.txt_content.clipSize = box.height;
    box.txt_content.text = `${getChannelDes(message)} ${speaker}${message.content}`;
    // of a long message the beginning is shown
    box.txt_content.y = Math.max(0, (box.height - box.txt_content.textHeight) / 2);
    timer.once(SHOWN, this, this.closeTip);
  }
  private closeTip(): void {
    this.updateTip();
  }
}
