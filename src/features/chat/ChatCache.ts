import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ClockManager } from '#core/time/ClockManager';
import { contain } from '#engine/stage/contain';
import type { Identity } from '#net/Identity';
import { NetEventName } from '#net/NetEventName';
import { record } from '#net/records';
import { SMiniPlayer } from '#protocol/cards';
import { SChatInfo, type SChatMsg, type SChatProvinceInfo, type SChatRecord } from '#protocol/chat';
import { ChatChannel } from '#rules/chat/ChatUtils';
import { KEPT } from '#rules/chat/line';
import { Setting } from '#rules/player/SettingCache';
import { ViewManager } from '#ui/ViewManager';
import { parseContent } from '#widgets/chat/markup';
import type { ChatEntrance } from './views/ChatEntrance';

declare module '#core/events/Dispatcher' {
  interface Events {
    [NetEventName.ChatUpdateMsg]: [message: SChatMsg];
  }
}

const HORNS: readonly number[] = [4, 5];
const HORN = 3;
/**
 * Begins the keys of marks that tell when private talks were deleted: the server still sends them at each login. Such a
 * time is far beyond any number of a day, so the marks don't lapse as others do.
 */
const DELETED = 'talk_';

/** Whether a message comes from another platform: such messages aren't shown. */
function isForeign({ fromPlayer }: SChatMsg): boolean {
  const own = Cache.role.entityId;
  const { proxy } = fromPlayer.entityId;
  return !!own && !!proxy && proxy !== own.proxy;
}

/** The messages of each channel, the partners of private talks, and which messages are unread. */
export class ChatCache extends CacheBase {
  readonly maxMsgNum = KEPT;
  chatInfo = new SChatInfo();
  provinceInfo?: SChatProvinceInfo;
  /** The floating chat button; the tutorial hides it. */
  chatEntrance?: ChatEntrance;
  /** Whether the picker of expressions is open. */
  isOpenExp = false;
  private messages = new Map<number, SChatMsg[]>();
  private partners: SMiniPlayer[] = [];
  private readonly unread = new Map<number, number>();

  /** `broadCast` also shows the message over the game, `times` times. */
  addMsg(message: SChatMsg, broadCast = 0, times = 1, priority = 0): void {
    if (!this.file(message)) return;
    // records aren't cut: in private each partner has his own last lines
    const list = this.getChannelMsg(message.channel);
    if (list.length > this.maxMsgNum) list.shift();
    const type = HORNS.includes(message.channel) ? HORN : broadCast;
    for (let i = 0; type && i < Math.max(1, times); i++) {
      const shown = { text: message.content, type, param: priority };
      ViewManager.showView(ModuleType.Chat, PanelType.ChatBroadcastView, shown);
    }
    Dispatcher.raise(NetEventName.ChatUpdateMsg, message);
  }
  /**
   * Stores a message; false when it can't be read, so that the others are still stored. Foreign ones are read, too: the
   * bubble of the chat button shows them.
   */
  private file(message: SChatMsg): boolean {
    if (!contain(() => parseContent(message)) || isForeign(message)) return false;
    const { channel } = message;
    const list = this.getChannelMsg(channel);
    list.push(message);
    this.messages.set(channel, list);
    if (channel === ChatChannel.Private) this.pushChatFriendList(message.fromPlayer);
    return true;
  }
  /** Takes over the last messages, which the server sends at each login, in place of the old ones. */
  setRecords(records: readonly SChatRecord[]): void {
    const own = Cache.role.entityId?.sign;
    for (const channel of new Set(records.map((each) => each.channel))) this.messages.delete(channel);
    const hiding = new Set<string>();
    for (const each of records) {
      if (isForeign(each)) continue;
      const isPrivate = each.channel === ChatChannel.Private;
      const isOwn = isPrivate && each.fromPlayer.entityId.sign === own;
      const mark = DELETED + (isOwn ? each.toPlayer : each.fromPlayer).entityId.sign;
      if (isPrivate && each.chatDt <= (Cache.setting.getTodayData(mark) ?? 0)) {
        hiding.add(mark);
        continue;
      }
      if (isOwn) {
        this.pushChatFriendList(each.toPlayer);
        // own messages are stored with those of the partner and have no sender's name
        each.fromPlayer = record(SMiniPlayer, { entityId: each.toPlayer.entityId });
      }
      this.file(each);
    }
    if (records.some(({ channel }) => channel === ChatChannel.Private)) this.forgetMarks(hiding);
  }
  /** Marks of talks that the server has forgotten, too, hide nothing any more. */
  private forgetMarks(hiding: ReadonlySet<string>): void {
    const { setting } = Cache;
    const idle = setting.todayKeys.filter((key) => key.startsWith(DELETED) && !hiding.has(key));
    for (const key of idle) setting.deleteTodayData(key);
    // otherwise the page would take its settings for newer than the server's after a lost line
    if (idle.length) setting.save();
  }

  getChannelMsg(channel: number): SChatMsg[] {
    return this.messages.get(channel) ?? [];
  }
  getChannelMsgByEntityId({ sign }: Identity): SChatMsg[] {
    return this.getChannelMsg(ChatChannel.Private).filter(({ fromPlayer }) => fromPlayer.entityId.sign === sign);
  }

  // ---- private talks

  getChatFriendList(): SMiniPlayer[] {
    return [...this.partners];
  }
  getIndexInChatFriendList({ sign }: Identity): number {
    return this.partners.findIndex(({ entityId }) => entityId.sign === sign);
  }
  pushChatFriendList(player: SMiniPlayer): void {
    const at = this.getIndexInChatFriendList(player.entityId);
    if (at < 0) this.partners.push(player);
    // he may have another name or face by now; own messages carry none
    else if (player.name) this.partners[at] = player;
  }
  delFriendChatCache({ entityId: { sign } }: Pick<SMiniPlayer, 'entityId'>): void {
    const left = this.getChannelMsg(ChatChannel.Private).filter(({ fromPlayer }) => fromPlayer.entityId.sign !== sign);
    this.messages.set(ChatChannel.Private, left);
    this.partners = this.partners.filter(({ entityId }) => entityId.sign !== sign);
    Cache.setting.setTodayData(DELETED + sign, ClockManager.inst.nowMillisecond);
    // the page may be closed right after it
    Cache.setting.delaySave();
    Dispatcher.event(LocalEventName.ChatDelCache);
  }
  delGuildChatCache(): void {
    this.messages.delete(ChatChannel.Guild);
  }

  // ---- what was not read

  setChannelRed(channel: number, isReset = false): void {
    if (isReset) this.unread.delete(channel);
    else if (Cache.setting.getIsDone(Setting.ChatRedDot)) this.unread.set(channel, (this.unread.get(channel) ?? 0) + 1);
    Dispatcher.event(LocalEventName.ChatRedChange);
  }
  getChannelRed(channel: number): number {
    return channel === ChatChannel.Guild && !Cache.guild.myGuildInfo ? 0 : (this.unread.get(channel) ?? 0);
  }
  getChatRed(): number {
    return [...this.unread.values()].reduce((sum, count) => sum + count, 0);
  }
}
