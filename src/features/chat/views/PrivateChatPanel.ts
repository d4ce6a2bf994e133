/*
 * Runs private talks: a list of partners from the chat cache and the messages of the chosen one.
 * Opening the panel, a deleted record and a private message all end in showPartners, which picks a
 * partner and passes it to choose. Since choose is the one place that sets the partner, and both
 * the messages getter and send read it from there, the text on screen and the receiver stay in
 * step.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { NetEventName } from '#net/NetEventName';
import { SMiniPlayer } from '#protocol/cards';
import type { SChatMsg } from '#protocol/chat';
import { ChatChannel, ChatUtils } from '#rules/chat/ChatUtils';
import type { ChatFriendCell as CellFields, PrivateChatPanelUI } from '#ui/fields/Chat';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import type { PrivateChatData } from '../chat';
import { ChatPanelBase } from './ChatPanelBase';

/**
 * Counts partners without the add cell, which joins the list only below this number: 9 partners
 * make 10 cells with it, and 10 partners make 10 without it.
 */
const MOST = 10;
/** Stands for the cell that opens the list of friends. */
const ADD = new SMiniPlayer();

export class ChatFriendCell extends ListRenderer<SMiniPlayer, CellFields> {
  override initOptUI(): void {
    this.view.closeBtn.onClick(this, () => {
      const partner = this.getData();
      // The add cell has no talk to delete. It is known by object identity, so the list must hold
      // this very instance and not a copy.
      if (!partner || partner === ADD) return;
      ask(Lang.get('确定删除该好友的聊天记录吗？'), () => Cache.chat.delFriendChatCache(partner), {
        yesLabel: Lang.get('删除'),
      });
    });
  }
  override setData(partner: SMiniPlayer): void {
    super.setData(partner);
    // An empty cell keeps its last look, since nothing below can be read without a partner.
    if (!partner) return;
    const { isAddCtrl, playerNameTxt, playerHead } = this.view;
    isAddCtrl.selectedPage = partner === ADD ? 'showAdd' : 'noShowAdd';
    playerNameTxt.text = partner.name;
    playerHead.look = partner.dressShows;
  }
}

/** Private talks, one partner at a time. */
export class PrivateChatPanel extends ChatPanelBase<PrivateChatPanelUI> {
  protected override readonly isPublic = false;
  private partner?: SMiniPlayer;
  /** The list was full: nobody is chosen, lest words for the wanted one reach another. */
  private isTurnedAway = false;

  override initOptUI(): void {
    super.initOptUI();
    this.view.base.input.promptText = Lang.get('请输入信息');
    // A click on the partner who is already chosen changes nothing, so a half-written text stays.
    this.view.chatFriendList.on('clickItem', this, () => {
      const chosen = this.view.chatFriendList.selectedData as SMiniPlayer;
      if (chosen === ADD) {
        ViewManager.hideView(ModuleType.Chat);
        ViewManager.showView(ModuleType.Friend);
      } else if (chosen !== this.partner) this.choose(chosen);
    });
  }
  override addListenerOnShow(): void {
    super.addListenerOnShow();
    this.addAutoLocalEvent(LocalEventName.ChatDelCache, this, () => this.showPartners());
    this.addAutoNetEvent(NetEventName.ChatUpdateMsg, this, (message) => {
      if (message.channel === ChatChannel.Private) this.showPartners();
    });
  }
  override updateAll(data?: PrivateChatData): void {
    const { chat } = Cache;
    const wanted = data?.partner;
    const isNew = !!wanted && chat.getIndexInChatFriendList(wanted.entityId) < 0;
    // Only a newcomer can be turned away: with 10 in the list an eleventh is refused, while one of
    // the 10 still opens. The flag has to be set before showPartners, which reads it.
    this.isTurnedAway = isNew && chat.getChatFriendList().length >= MOST;
    if (this.isTurnedAway) notices.roll(Lang.get('您的私聊对象太多啦~'));
    else if (isNew) chat.pushChatFriendList(wanted);
    // Without a wanted partner the default parameter steps in, and the current one is kept.
    this.showPartners(wanted);
  }
  /** Shows the partners. The chosen one stays chosen; otherwise it is the last one who wrote. */
  private showPartners(wanted = this.partner): void {
    const partners = Cache.chat.getChatFriendList();
    const { sign } = wanted?.entityId ?? {};
    // After a refusal there is no fallback, so refreshes by later messages also leave nobody
    // chosen until the player picks someone.
    const last = this.isTurnedAway ? undefined : partners.at(-1);
    this.choose(partners.find(({ entityId }) => entityId.sign === sign) ?? last);
    const { chatFriendList } = this.view;
    chatFriendList.data = partners.length < MOST ? [...partners, ADD] : partners;
    // The partner was just taken from this same array, so a search by identity finds it; -1 means
    // that nobody is chosen.
    const at = this.partner ? partners.indexOf(this.partner) : -1;
    chatFriendList.setSelectedIndex(at);
    chatFriendList.scrollToView(at);
  }
  private choose(partner?: SMiniPlayer): void {
    // text written for one partner isn't sent to another
    if (this.partner && partner?.entityId.sign !== this.partner.entityId.sign) this.clearInput();
    this.partner = partner;
    // Picking somebody lifts the refusal, while picking nobody leaves it as it was.
    this.isTurnedAway &&= !partner;
    this.showMessages(true);
  }

  protected get messages(): SChatMsg[] {
    return this.partner ? Cache.chat.getChannelMsgByEntityId(this.partner.entityId) : [];
  }
  protected send(text: string, extend: string): boolean | undefined {
    if (this.partner) return ChatUtils.sendMsg(ChatChannel.Private, text, extend, this.partner.entityId);
    notices.roll(Lang.get('请选择一位好友进行聊天'));
    return undefined;
  }
}
