import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { Filter } from '#core/values/Filter';
import { NetEventName } from '#net/NetEventName';
import type { SChatMsg } from '#protocol/chat';
import { ChatChannel, ChatUtils } from '#rules/chat/ChatUtils';
import { isLine, TYPED } from '#rules/chat/line';
import type { ChatPanelCommonUI } from '#ui/fields/Chat';
import type { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseTabView } from '#ui/views/BaseTabView';
import { type ChatExtend, fitting } from '#widgets/chat/markup';
import { ChatExpView } from './ChatExpView';

const LINE = 20;
const VIP_MARK = '#guizu';
const VIP = 5;
/** The channels of the system tab. */
export const SYSTEM: readonly number[] = [ChatChannel.System, ChatChannel.Notice];

/** The input inserts line breaks itself, also within the name of an item. */
const oneLine = (text: string): string => text.replace(/\n/g, '');

/** One channel: its messages, and the input line. */
export abstract class ChatPanelBase<Fields extends ChatPanelCommonUI = ChatPanelCommonUI> extends BaseTabView<Fields> {
  /** Items and other links in the message that is being written. */
  protected curToSend: ChatExtend[] = [];
  /** What was sent. It stays in the input until the server has taken it. */
  private sent?: string;
  /** Whether offensive words are masked; in private talks they aren't. */
  protected readonly isPublic: boolean = true;
  private _expView?: ChatExpView;
  private _newMsgNum = 0;
  private lastMessage?: SChatMsg;

  protected abstract get messages(): SChatMsg[];
  protected abstract send(text: string, extend: string): boolean | undefined;

  override initOptUI(): void {
    const { base, newMsgTip, chatCellList } = this.view as ChatPanelCommonUI;
    base.loader_bg.url = URLManager.getImgUrl('底图图案.png', PackNameEnum.Chat);
    base.sendBtn.onClick(this, this.submit);
    // releasing the button already closes an open picker, so this press must not open it again
    let wasOpen = false;
    base.addBtn.on('down', this, () => {
      wasOpen = Cache.chat.isOpenExp;
    });
    base.addBtn.onClick(this, () => (wasOpen ? this._expView?.hide() : this.openPicker()));
    base.input.on('input', this, this.inputHandler);
    newMsgTip.visible = false;
    newMsgTip.onClick(this, () => this.scrollToBottom());
    chatCellList.on('scrollEnd', this, () => this.isLastCellInView && this.tellNew(0));
    // also while another channel is open
    Dispatcher.on(NetEventName.ChatSendMsgSucc, this, () => {
      if (oneLine(this.input.text) === this.sent) this.clearInput();
      // the same words may be written anew, and something else sent in another channel
      this.sent = undefined;
    });
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.ChatAddToInput, this, (text, _channel, entry) =>
      this.addToInput(text, entry),
    );
    this.addAutoNetEvent(NetEventName.ChatUpdateInfo, this, () => this.showMessages());
    this.addAutoNetEvent(NetEventName.ChatSendMsgSucc, this, () => this.showMessages(true));
  }
  override updateAll(_data?: unknown): void {
    this.showMessages(true);
  }

  // ---- what was said

  private get isLastCellInView(): boolean {
    const { chatCellList } = this.view as ChatPanelCommonUI;
    const { numItems } = chatCellList;
    return !numItems || !!chatCellList.itemAt(Math.max(0, numItems - 2));
  }
  /** The first message in sight, and how much of its row lies above the edge. */
  private get topRow(): { message: SChatMsg; hidden: number } | undefined {
    const { chatCellList } = this.view as ChatPanelCommonUI;
    const [row] = chatCellList.children.toSorted((a, b) => a.y - b.y) as ListRenderer<SChatMsg>[];
    return row && { message: row.getData()!, hidden: chatCellList.scrollPane!.posY - row.y };
  }
  /** Shows the messages. If the player has scrolled up, the list stays there and shows the number of new ones. */
  protected showMessages(toEnd = false): void {
    const { chatCellList, base } = this.view as ChatPanelCommonUI;
    const { messages } = this;
    const last = messages.at(-1);
    const isRead = toEnd || this.isLastCellInView;
    const top = this.topRow;
    const added = this.lastMessage ? messages.length - 1 - messages.indexOf(this.lastMessage) : 0;
    this.lastMessage = last;
    chatCellList.setVirtualData(messages);
    base.hasChatTxt.visible = !messages.length;
    if (base.isCanSpeakCtrl.selectedPage === 'noSpeak') base.hasChatTxt.text = Lang.get('还没有新消息');
    base.hasChatTxt.y = -chatCellList.height / 2;
    if (isRead) this.scrollToBottom();
    else {
      // the oldest messages may have gone
      const at = top ? messages.indexOf(top.message) : -1;
      chatCellList.scrollToView(Math.max(0, at), false, true);
      if (top && at >= 0) chatCellList.scrollPane!.posY += top.hidden;
      this.tellNew(this._newMsgNum + added);
    }
  }
  private tellNew(count: number): void {
    const { newMsgTip } = this.view as ChatPanelCommonUI;
    this._newMsgNum = count;
    newMsgTip.visible = count > 0;
    newMsgTip.newMsgTxt.setVar('new', count);
  }
  private scrollToBottom(): void {
    const { chatCellList } = this.view as ChatPanelCommonUI;
    this.tellNew(0);
    chatCellList.scrollPane?.scrollBottom();
  }

  // ---- what the player writes

  private get input(): ChatPanelCommonUI['base']['input'] {
    return (this.view as ChatPanelCommonUI).base.input;
  }
  /** The break after the first line counts as a sign, too. A longer text is cut and not wrapped. */
  private inputHandler(): void {
    const { text } = this.input;
    const line = oneLine(text);
    const at = text.indexOf('\n');
    const kept = fitting(line, this.curToSend, at < 0 ? TYPED : TYPED - 1);
    const wrapped = (end: number): string => {
      // no emoji is cut in half
      const first = kept.slice(0, end).replace(/[\uD800-\uDBFF]$/, '');
      return `${first}\n${kept.slice(first.length)}`;
    };
    if (kept !== line) this.input.text = at < 0 ? kept : wrapped(at);
    else if (at < 0 && line.length > LINE) this.input.text = wrapped(LINE);
  }
  private addToInput(text: string, entry?: ChatExtend): void {
    // the player may have deleted what was inserted before
    const written = oneLine(this.input.text);
    this.curToSend = this.curToSend.filter(({ str }) => written.includes(str));
    if (entry?.type === 'ITEM' && this.curToSend.some(({ type }) => type === 'ITEM')) {
      notices.roll(Lang.get('一次只能发送一个物品'));
      return;
    }
    const entries = entry ? [...this.curToSend, entry] : this.curToSend;
    if (!isLine(written + text, JSON.stringify(entries))) {
      notices.roll(Lang.get('内容太长了'));
      return;
    }
    this.curToSend = entries;
    this.input.text += text;
  }
  private submit(): void {
    const { text } = this.input;
    if (this.isPublic && text.includes(VIP_MARK) && Cache.role.vipLevel < VIP) {
      notices.roll(Lang.get('vip5才可使用vip表情！'));
      return;
    }
    const line = oneLine(text);
    const extend = this.curToSend.filter(({ str }) => line.includes(str));
    // a break within an inserted name would hide what it stands for
    const written = extend.every(({ str }) => text.includes(str)) ? text : line;
    if (!this.send(this.isPublic ? Filter.ins.filter(line, '*', false) : written, JSON.stringify(extend))) return;
    // the server isn't asked about blanks, so no answer would clear them
    if (line.trim()) this.sent = line;
    else this.clearInput();
  }
  protected clearInput(): void {
    this.input.text = '';
    this.curToSend = [];
    if (Cache.chat.isOpenExp) this._expView?.hide();
  }
  private openPicker(): void {
    this._expView ??= new ChatExpView((this.view as ChatPanelCommonUI).expgrop);
    this._expView.show();
  }
  override onHide(): void {
    this._expView?.hide();
    super.onHide();
  }
}

/** A public channel. */
abstract class ChatPanelCommon extends ChatPanelBase {
  protected abstract readonly _channel: ChatChannel;

  protected get messages(): SChatMsg[] {
    return [...Cache.chat.getChannelMsg(this._channel)];
  }
  protected send(text: string, extend: string): boolean | undefined {
    return ChatUtils.sendMsg(this._channel, text, extend);
  }
}
export class ChatPanelProvince extends ChatPanelCommon {
  protected readonly _channel = ChatChannel.Province;
}
export class ChatPanelCrossWorld extends ChatPanelCommon {
  protected readonly _channel = ChatChannel.CrossServer;
}
export class ChatPanelWorld extends ChatPanelCommon {
  protected readonly _channel = ChatChannel.World;
}
export class ChatPanelGuild extends ChatPanelCommon {
  protected readonly _channel = ChatChannel.Guild;
}
/** Announcements and notices, without an input line. */
export class ChatPanelSys extends ChatPanelBase {
  protected messages: SChatMsg[] = [];

  override initOptUI(): void {
    super.initOptUI();
    this.view.base.isCanSpeakCtrl.selectedPage = 'noSpeak';
  }
  override addListenerOnShow(): void {
    super.addListenerOnShow();
    // at the end, or an announcement would hide between those of before and the notices
    this.addAutoNetEvent(NetEventName.ChatUpdateMsg, this, (message) => {
      if (!SYSTEM.includes(message.channel)) return;
      this.messages = [...this.messages.slice(Number(this.messages.length >= Cache.chat.maxMsgNum)), message];
    });
  }
  override updateAll(): void {
    this.messages = SYSTEM.flatMap((channel) => Cache.chat.getChannelMsg(channel));
    super.updateAll();
  }
  protected send(): boolean {
    return false;
  }
}
