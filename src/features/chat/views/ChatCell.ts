/*
 * Draws one row of a chat list and answers presses on its head, name, links and red packet.
 * Setting a message decides between the system layout and the player layout, and the layout then
 * sets the row's own height from the measured text. If the message carries a red packet, the row
 * first resets the packet's look and then asks the server for its state, which arrives later. Rows
 * are reused for other messages, so the packet object serves as the token that tells whether an
 * answer still belongs to what is shown.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { provinceTable } from '#core/tables/t_province';
import { Color } from '#core/values/Color';
import { EntityUtils } from '#core/values/EntityUtils';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { Identity } from '#net/Identity';
import type { SChatMsg } from '#protocol/chat';
import type { SGuildRedBagDetail } from '#protocol/guild';
import { ChatChannel } from '#rules/chat/ChatUtils';
import { TYPED } from '#rules/chat/line';
import { AlliancePartyUtil, RedbagState } from '#rules/guild/AlliancePartyUtil';
import type { ChatCell as Fields } from '#ui/fields/Chat';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { parseLinkShouldDO } from '#widgets/chat/links';
import { addToInput, readExtend } from '#widgets/chat/markup';
import { getChannelDes, getChannelImg } from '../channels';

/**
 * Height of a row whose text fits into TEXT_HEIGHT; a taller text adds its surplus.
 */
const HEIGHT = 105;
const TEXT_HEIGHT = 54;
/** Room above and below the lines of a message, together. */
const INSET = 26;
const AROUND = 5;
const PACKET_HEIGHT = 180;
const MARGIN = 30;
const BUBBLE = 60;
const PRESS = 1000;
/**
 * Senders with this sign get an empty name instead of a link to nobody.
 */
const NOBODY = Identity.Zero().sign;
/** Size of an expression: in a line's height they can't be told apart. */
const EXPRESSION = 72;

const PACKETS: Record<RedbagState, [text: string, color: string]> = {
  [RedbagState.Gone]: ['已过期', Color.Black],
  [RedbagState.Open]: ['领取红包', Color.White],
  [RedbagState.Taken]: ['已领取', Color.Black],
  [RedbagState.Empty]: ['已领完', Color.Red],
};

interface Packet {
  id: number;
  title: string;
}
/** The red packet of a message, if it holds a valid one: players could send anything here. */
function packetOf(value: unknown): Packet | undefined {
  // Null and undefined become an empty object, so reading the fields can't throw; other values
  // without these fields fail the type checks.
  const { id, title } = (value ?? {}) as Record<string, unknown>;
  // A title is cut to TYPED characters, so a sent one can't be longer than a typed line.
  return typeof id === 'number' && typeof title === 'string' ? { id, title: title.slice(0, TYPED) } : undefined;
}

/** One message: a system message, a player's message, or a red packet. */
export class ChatCell extends ListRenderer<SChatMsg, Fields> {
  private packet?: Packet;
  private redBagState = RedbagState.Gone;
  /**
   * Set when a press on the head has lasted PRESS milliseconds, so that the click which follows on
   * release doesn't open the player's details as well.
   */
  private wasHeld = false;

  override initOptUI(): void {
    const { content, sysContentTxt, playerHead, redbag } = this.view;
    for (const text of [content, sysContentTxt]) text.on('link', this, parseLinkShouldDO);
    this.view.getChild('name')!.on('link', this, this.showSender);
    redbag.onClick(this, this.clickRedBag);
    content.clipSize = EXPRESSION;
    // A press held for 1000 ms puts the sender's name into the input; a shorter one ends in the
    // click handler below.
    playerHead.on('down', this, () => {
      this.wasHeld = false;
      timer.once(PRESS, this, this.addName);
    });
    // a finger that scrolls the list calls nobody
    for (const end of ['up', 'cancel'] as const) playerHead.on(end, this, () => timer.clear(this, this.addName));
    playerHead.on('click', this, () => {
      if (!this.wasHeld && !this.isOwn) this.showSender();
      this.wasHeld = false;
    });
  }
  private showSender(): void {
    Dispatcher.raise(LocalEventName.CommonViewPlayerOtherInfo, this.getData()!.fromPlayer.entityId);
  }
  private addName(): void {
    this.wasHeld = true;
    const { name } = this.getData()!.fromPlayer;
    if (name) addToInput(`@${name}`);
  }
  /**
   * A sender without a name counts as own too: there is nobody whose details could be opened.
   */
  private get isOwn(): boolean {
    const { entityId, name } = this.getData()!.fromPlayer;
    return !name || EntityUtils.isMySelf(entityId);
  }

  override setData(message: SChatMsg): void {
    super.setData(message);
    // The guard stands before the first field is read; without a message the former packet and
    // layout stay as they were.
    if (!message) return;
    const { channel, fromPlayer, extend } = message;
    // Only the first entry decides whether the message is a red packet; an empty list gives
    // undefined and so a plain message.
    const entry = readExtend(extend)[0];
    this.packet = entry?.type === 'ALLIANCEREDBAG' ? packetOf(entry.value) : undefined;
    // In public channels a missing name marks a message of the system. Private messages are exempt
    // and keep the player layout even without a name.
    const isSystem = channel === ChatChannel.System || (channel !== ChatChannel.Private && !fromPlayer.name);
    this.view.isSys.selectedPage = String(isSystem);
    this.view.c_isRedbag.selectedPage = this.packet ? 'redPacket' : 'plain';
    if (isSystem) this.showSystem(message);
    else this.showPlayer(message);
    if (!this.packet) return;
    // A reused row still has the colours and state of its last packet, so these are reset before
    // the answer to the new question arrives.
    this.redBagState = RedbagState.Gone;
    this.view.redbagBg.grayed = this.view.sRedbag.grayed = false;
    this.view.txt_redBagTitle.text = this.packet.title;
    this.view.txt_redBagstate.text = '';
    this.askPacket(this.packet);
  }
  private showSystem(message: SChatMsg): void {
    const { sysTypeLoader, sysTypeTxt, sysContentTxt, sysContentBg } = this.view;
    sysTypeLoader.url = getChannelImg(message);
    sysTypeTxt.text = getChannelDes(message);
    sysContentTxt.text = message.content;
    // The row's height follows the text, so the text must be set before it is measured.
    this.height = sysContentTxt.textHeight + MARGIN;
    sysContentBg.height = this.height;
  }
  private showPlayer(message: SChatMsg): void {
    const { view, isOwn, width } = this;
    const { playerHead, contentBg, myContentBg, content, isMy } = view;
    isMy.selectedPage = isOwn ? 'ownMessage' : 'othersMessage';
    const name = view.getChild('name') as typeof content;
    name.text = this.nameOf(message);
    content.text = message.content;
    // The text must be set before this line, since the bubble's width comes from the measured
    // text.
    const bubble = content.textWidth + BUBBLE;
    contentBg.width = myContentBg.width = bubble;
    // long messages need a taller bubble and row
    content.height = Math.max(TEXT_HEIGHT, content.textHeight + INSET);
    content.render();
    contentBg.height = myContentBg.height = content.height + AROUND;
    // A text 100 high gives a content height of 126 with INSET, and so a row of 105 + 126 - 54 =
    // 177. A short text stays at 54 and the row at 105. Packets have a fixed height whatever the
    // text measures.
    this.height = this.packet ? PACKET_HEIGHT : HEIGHT + content.height - TEXT_HEIGHT;
    this.showHead(message);
    playerHead.x = isOwn ? width - 21 - playerHead.width : 21;
    name.x = isOwn ? width - 145 - name.textWidth : 125;
    myContentBg.x = width - 132 - bubble;
    contentBg.x = 120;
    // BUBBLE's 60 pixels are split 20 to 40 around the text, mirrored for own messages. For
    // another player's text 100 wide, the bubble runs from 120 to 280 and the text from 140 to
    // 240.
    content.x = isOwn ? myContentBg.x + 40 : contentBg.x + 20;
  }
  /** The player's own messages show their present face. */
  private showHead({ fromPlayer }: SChatMsg): void {
    const { playerHead } = this.view;
    const worn = this.isOwn ? Cache.playerZone?.playerDressShow?.equipMap : undefined;
    // Key 1 holds the head and key 2 the frame. Own messages fall back to what was sent with them
    // while the present dress isn't known.
    const { 1: head, 2: frame = 0 } = worn ?? fromPlayer.dressShows;
    playerHead.headBoxId = frame;
    // Without a head, the player's own row shows a hero from the player cache, while another
    // player's gets head 0.
    if (head || !this.isOwn) playerHead.headId = head ?? 0;
    else playerHead.heroId = Cache.player.getMaxFightRole()?.heroId ?? 0;
  }
  private nameOf({ fromPlayer, channel, provinceId, cityId }: SChatMsg): string {
    const { isOwn } = this;
    const { entityId } = fromPlayer;
    if (entityId.sign === NOBODY) return '';
    const text = isOwn
      ? HtmlUtil.addColor(HtmlUtil.toHtml(`[${Cache.role.playerInfo?.name ?? ''}]`), Color.Green)
      : HtmlUtil.addLink(
          `[${EntityUtils.getCrossCopyPreName(entityId)}${fromPlayer.name}]`,
          `OPENVIEW=RoleIconTip,${entityId.sign}`,
          Color.Blue,
        );
    // A city is looked up only for the province channel; no matching table row leaves the name
    // alone.
    const city = channel === ChatChannel.Province && provinceTable.where({ provinceId, cityId })[0]?.city;
    return text + (city ? `  ${city}` : '');
  }

  // ---- red packets

  private askPacket(packet: Packet, done?: (detail: SGuildRedBagDetail) => void): void {
    // the row may show another message by the time the answer arrives
    const show = (state: RedbagState): void => {
      // Compared by identity: setData builds a new object each time, so even the same packet shown
      // again ignores the answer to an older question.
      if (this.packet === packet) this.updateRedBagState(state);
    };
    // The callback runs even if the row has moved on, because the player did press this packet;
    // only the drawing is skipped.
    const told = (detail: SGuildRedBagDetail): void => {
      show(AlliancePartyUtil.getRedbagState(detail.getter, detail.totalCount));
      done?.(detail);
    };
    // The second callback shows the packet as Gone and doesn't call done, so no window opens.
    GameProxy.allianceParty.queryRedBag(packet.id, told, () => show(RedbagState.Gone));
  }
  private updateRedBagState(state: RedbagState): void {
    const { txt_redBagTitle, txt_redBagstate, redbagBg, sRedbag } = this.view;
    const [text, color] = PACKETS[state];
    this.redBagState = state;
    txt_redBagTitle.text = this.packet?.title ?? '';
    txt_redBagstate.text = Lang.get(text);
    txt_redBagstate.color = color;
    txt_redBagTitle.color = state === RedbagState.Gone ? Color.Black : Color.White;
    redbagBg.grayed = sRedbag.grayed = state === RedbagState.Gone;
  }
  private clickRedBag(): void {
    const { packet } = this;
    if (!packet) return;
    // Asks again instead of using the known state, so that the row and the window show the packet
    // as it is after the press.
    const show = (): void =>
      this.askPacket(packet, (detail) =>
        ViewManager.showView(ModuleType.AllianceParty, PanelType.AlliancePartyGetRedBag, detail),
      );
    // An expired packet opens no window. An open one is taken first, and its details follow once
    // that has succeeded; taken and empty ones show a notice and the details at once.
    if (this.redBagState === RedbagState.Gone) notices.roll(Lang.get('红包已过期'));
    else if (this.redBagState === RedbagState.Open) GameProxy.allianceParty.getRedBag(packet.id, show);
    else {
      notices.roll(Lang.get(this.redBagState === RedbagState.Taken ? '您已领取该红包' : '来晚了，红包已被领完'));
      show();
    }
  }
  /**
   * Otherwise a press still being held would write a name into the input after the row is gone.
   */
  override onHide(): void {
    timer.clear(this, this.addName);
  }
}
