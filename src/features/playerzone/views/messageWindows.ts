/*
 * Shows a player's message board, its messages and the window for replies. The board asks the
 * server for the messages of one owner and draws them when the data event arrives; each item keeps
 * that owner so that it can open a reply or offer deletion. Board and reply window share send()
 * and append(), and thereby the same limit of length and the same waiting time. Both listen for a
 * picked expression, but the board leaves it to the reply window while that is open.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { Color } from '#core/values/Color';
import { EntityUtils } from '#core/values/EntityUtils';
import type { GObject } from '#engine/interface/GObject';
import type { GTextInput } from '#engine/interface/GTextInput';
import { whenAnswered } from '#net/calls';
import { GameProxy } from '#net/GameProxy';
import type { Identity } from '#net/Identity';
import { NetEventName } from '#net/NetEventName';
import type { SPlayerMessageData, SSingleMessageData } from '#protocol/game';
import { LONGEST } from '#rules/player/messages';
import type {
  PlayerZoneMsgWindow as Fields,
  PlayerZoneMsgItem as ItemFields,
  PlayerZoneMsgReplyWindow as ReplyFields,
} from '#ui/fields/PlayerMsg';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { BaseWindow } from '#ui/views/BaseWindow';

/** Height of an expression in a message, which has room for one line of them. */
const LINE = 56;
/**
 * Matches the codes 0 to 24, in either case. The two-digit forms stand first, or #biaoqing12 would
 * be read as 1 with a 2 left over. #biaoqing25 is out of range and becomes picture 2 followed by
 * the text 5.
 */
const EXPRESSION = /#(biaoqing(?:2[0-4]|1\d|\d))/gi;

/**
 * A message of another player as HTML: only its expressions become pictures, all other markup is shown as text. Pages send
 * a single line, so other breaks would only write over the next message.
 */
const messageHtml = (content: string): string =>
  HtmlUtil.toHtml(content.replace(/[\r\n\u2028\u2029]+/g, ' ')).replace(EXPRESSION, (_, name: string) =>
    HtmlUtil.addMc(PackNameEnum.MCExpression, name.toLowerCase()),
  );
/**
 * Opens the picker relative to the button, with y growing downwards. For a button at y 900, a
 * value of 330 places it at 570, and -80 places it at 980, below the button's top edge.
 */
const pickExpression = (button: GObject, above: number): void => {
  const { x, y } = button.localToGlobal();
  ViewManager.showView(ModuleType.Common, PanelType.ChatExtView, { x: Math.min(x, 0) || 0, y: y - above });
};
/** Adds an expression if its whole code still fits. */
const append = (input: GTextInput, code: string): void => {
  // A code is added whole or not at all, because a cut one would no longer name its picture.
  // Reaching LONGEST exactly is still allowed.
  if (input.text.length + code.length <= LONGEST) input.text += code;
  else notices.roll(Lang.get('内容太长了'));
};
/** Sends the typed text, unless the player has to wait. */
function send(input: GTextInput, empty: string, who: Identity, answered: number, done?: () => void): void {
  // The seconds left before the next message may be sent; 0 lets it through. Empty text is
  // reported first, even during the wait. The parameter `answered` is the number of the message
  // replied to, or 0 for a new one.
  const { msgLefttime } = Cache.playerZone;
  const text = input.text.trim();
  if (!text) notices.roll(Lang.get(empty));
  else if (msgLefttime) notices.roll(Lang.get('离下次留言还剩{0}秒', msgLefttime));
  else GameProxy.playerZone.leaveMessages(who, answered, text.slice(0, LONGEST), done);
}

/** A message on a board. */
export class PlayerZoneMsgItem extends ListRenderer<SSingleMessageData, ItemFields> {
  /**
   * Whose board the message is on, which need not be its author. Without it the reply button does
   * nothing.
   */
  private owner?: Identity;

  override initOptUI(): void {
    this.view.txt_message.clipSize = LINE;
    this.view.btn_delete.onClick(this, this.askToDelete);
    this.view.btn_reply.onClick(this, () => {
      const msg = this.getData();
      if (!this.owner || !msg) return;
      const data = { entityId: this.owner, msg };
      ViewManager.showView(ModuleType.PlayerZone, PanelType.PlayerZoneMsgReplyWindow, data);
    });
  }
  override setData(message: SSingleMessageData, _index?: number, _length?: number, owner?: Identity): void {
    super.setData(message);
    this.owner = owner;
    const { view } = this;
    const { head, level, sex, messageFrom, messageTo, content, time } = message;
    Object.assign(view.avatar, { headId: head, level, sex });
    view.txt_authorName.text = messageFrom;
    view.txt_time.text = DateUtil.format('yyyy-MM-dd HH:mm:ss', ClockManager.newDateInServer(time));
    // An empty messageTo makes the prefix empty too, so an ordinary message starts with its
    // content.
    const reply = messageTo && HtmlUtil.addColor(Lang.get('回复:'), Color.Color_5);
    view.txt_message.text = reply + messageHtml(content);
    // Deleting is offered on the player's own board, whoever wrote the message.
    view.btn_delete.visible = EntityUtils.isMySelf(owner);
  }
  private askToDelete(): void {
    // Taken before the question is asked, so the answer applies to the message that was shown
    // then. The item leaves the list from the callback of the request, not at the click.
    const num = this.getData()?.num ?? 0;
    const remove = (): void =>
      GameProxy.playerZone.deleteMessages(num, () => this.benloneList?.removeByItem(this, true));
    ask(Lang.get('确定要删除这条留言吗？'), remove);
  }
}

/** A player's message board. */
export class PlayerZoneMsgWindow extends BaseWindow<Fields> {
  private owner?: Identity;

  constructor() {
    super(PackNameEnum.PlayerMsg, 'PlayerZoneMsgWindow');
  }
  override initOptUI(): void {
    const { combo_type, btn_expressionPicker, btn_send, input_message } = this.view;
    this.loadBg('bg.png', 'loader_bg', PackNameEnum.PlayerZone);
    input_message.maxLength = LONGEST;
    combo_type.on('changed', this, this.changePermission);
    btn_expressionPicker.onClick(this, () => pickExpression(btn_expressionPicker, 330));
    btn_send.onClick(this, () => this.owner && send(input_message, '请输入留言内容', this.owner, 0));
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.ChatSelectExp, this, (code) => {
      // while the reply window is open, the expression goes there
      if (!ViewManager.isShow(PanelType.PlayerZoneMsgReplyWindow)) append(this.view.input_message, code);
    });
    this.addAutoNetEvent(NetEventName.PlayerZoneMsgData, this, this.showMessages);
    // The owner is passed on because updateAll() without one would switch to the player's own
    // board. The call also empties the input and fetches the messages again.
    this.addAutoLocalEvent(LocalEventName.PlayerZoneSendMsgSuccess, this, () => this.updateAll(this.owner));
  }
  /**
   * Opens the board of the given player, or the player's own if none is given. It only asks for
   * the messages; showMessages() draws them.
   */
  override updateAll(who: Identity | null = null): void {
    const owner = who ?? Cache.role.entityId;
    if (!owner) return;
    const { combo_type, input_message, list_messages: list } = this.view;
    const isOwn = EntityUtils.isMySelf(owner);
    // On a change of board the old messages go at once, so they don't stand under the new owner
    // until the answer comes. A refresh of the same board keeps them.
    if (!EntityUtils.isSameEntity(this.owner, owner)) list.data = null;
    this.owner = owner;
    input_message.text = '';
    // the page only knows what the player's own board allows
    combo_type.visible = isOwn;
    combo_type.selectedIndex = isOwn ? Cache.playerZone.msgPermission : -1;
    // The items need the owner for replies and for the delete button, so it is set before the
    // messages are requested.
    list.extData = owner;
    GameProxy.playerZone.getMessageInfo(owner);
  }
  private showMessages({ messages }: SPlayerMessageData, who: Identity): void {
    // Drops an answer for a board that has been left meanwhile. The comparison is by reference, so
    // the event has to carry the very object that was given to getMessageInfo().
    if (who !== this.owner) return;
    const { list_messages: list } = this.view;
    // Newest first. Object.values() makes a new array, so sorting doesn't touch the received data.
    list.data = Object.values(messages).sort((a, b) => b.time - a.time);
    list.scrollToView(0);
  }
  /**
   * The box already shows the new choice when this runs. If the request is answered without
   * success, `isDone` is still false and the box goes back to the permission in the cache.
   */
  private changePermission(): void {
    const { combo_type } = this.view;
    let isDone = false;
    const changed = (): void => {
      isDone = true;
      notices.roll(Lang.get('设置成功'));
    };
    // the cache hears of the change with the next push, which may come later
    const answered = (): void => {
      if (!isDone) combo_type.selectedIndex = Cache.playerZone.msgPermission;
    };
    whenAnswered(() => GameProxy.playerZone.setMessagePermission(combo_type.selectedIndex, changed), answered);
  }
}

/** Replies to a message. */
export class PlayerZoneMsgReplyWindow extends BaseWindow<ReplyFields> {
  /**
   * The board's owner and the message replied to, as handed over by the item's reply button.
   */
  private about?: { entityId: Identity; msg: SSingleMessageData };

  constructor() {
    super(PackNameEnum.PlayerMsg, 'PlayerZoneMsgReplyWindow');
  }
  override initOptUI(): void {
    const { btn_expressionPicker, btn_send, input_reply } = this.view;
    input_reply.maxLength = LONGEST;
    btn_expressionPicker.onClick(this, () => pickExpression(btn_expressionPicker, -80));
    btn_send.onClick(this, () => {
      if (!this.about) return;
      const { entityId, msg } = this.about;
      // The reply goes to the owner of the board, and the message's number ties it to the one it
      // answers. The window closes from the callback, so the text stays if the request isn't
      // carried out.
      send(input_reply, '请输入回复内容', entityId, msg.num, () => {
        notices.roll(Lang.get('回复成功'));
        this.close();
      });
    });
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.ChatSelectExp, this, (code) => {
      append(this.view.input_reply, code);
    });
  }
  override updateAll(about: { entityId: Identity; msg: SSingleMessageData }): void {
    this.about = about;
    this.view.input_reply.text = '';
    this.view.input_reply.promptText = Lang.get('回复') + about.msg.messageFrom;
  }
}
