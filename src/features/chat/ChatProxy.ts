/*
 * Sends chat lines and the choice of a province to the server and applies the result locally in
 * the success callback. After a line has been taken, ChatSendMsgSucc is raised, and a private line
 * is put into Cache.chat before that. Alongside, each line is offered to the publisher's monitor,
 * whose answer the sending does not wait for.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { Paramas } from '#core/run/Paramas';
import { PlatformUtils } from '#core/run/PlatformUtils';
import type { Identity } from '#net/Identity';
import { NetEventName } from '#net/NetEventName';
import { record } from '#net/records';
import { SMiniPlayer } from '#protocol/cards';
import { SChatMsg } from '#protocol/chat';
import { NetProxy } from '#protocol/NetProxy';
import { ChatChannel } from '#rules/chat/ChatUtils';

/**
 * Without a partner the event means that a line went to some other channel.
 */
declare module '#core/events/Dispatcher' {
  interface Events {
    /** The partner, if the message was private. */
    [NetEventName.ChatSendMsgSucc]: [partner?: SMiniPlayer];
  }
}

/**
 * Compared with the channel number; a line sent there is confirmed by a rolling notice.
 */
const FEEDBACK = 6;
/** Names of the channels in the publisher's monitor. */
const MONITORED: Record<number, number> = {
  [ChatChannel.World]: 3,
  [ChatChannel.CrossServer]: 4,
  [ChatChannel.Guild]: 5,
};
const PUBLISHER = 'Pendra';
/**
 * Declared for the type checker only. At run time the global may be absent, which is why
 * pendraChatBack tests it with typeof.
 */
declare const PDR_SDK: { chatMonitor?(answer: unknown): void } | undefined;

export class ChatProxy {
  /** Sends a message that `ChatUtils.sendMsg` has checked. */
  sendMsg(channel: number, content: string, extend: string, to: Identity, useGold: number): void {
    // Not awaited, so a slow monitor cannot delay the message.
    void this.tellMonitor(channel, content);
    const sendSucc = (): void => {
      if (channel === FEEDBACK) notices.roll(Lang.get('发送成功'));
      if (channel !== ChatChannel.Private) {
        Dispatcher.raise(NetEventName.ChatSendMsgSucc);
        return;
      }
      // the server sends a private message to the partner only, so the own copy is added here
      const fromPlayer = record(SMiniPlayer, { entityId: to });
      // The sender is set to the partner, not to the player, because private lines are found by
      // the identity of the partner. It is stored before the event, so listeners find the line in
      // place.
      Cache.chat.addMsg(record(SChatMsg, { channel, content, extend, fromPlayer }));
      Dispatcher.raise(NetEventName.ChatSendMsgSucc, fromPlayer);
    };
    NetProxy.chat.async_chat(this, sendSucc, null, channel, content, extend, to, useGold);
  }
  /** One publisher monitors the chat. Errors there are ignored. */
  private async tellMonitor(channel: number, msg: string): Promise<void> {
    const { entityId, playerInfo } = Cache.role;
    const address = Paramas.text('pendraChat');
    // Nothing is told before the player has an identity, nor to an address that is not encrypted:
    // one that begins with `http:` fails the test.
    if (!PlatformUtils.isPendra || !entityId || !address.startsWith('https:')) return;
    // A missing player info gives blank fields here; otherwise the word "undefined" would end up
    // in the query.
    const told = {
      type: String(this.getPendraChatType(channel)),
      serverid: String(entityId.server),
      uid: playerInfo?.username ?? '',
      nick: playerInfo?.name ?? '',
      fromch: Lang.get(PUBLISHER),
      touid: playerInfo?.username ?? '',
      tonick: '',
      toch: Lang.get(PUBLISHER),
      msg,
    };
    // URLSearchParams would write blanks as +
    const query = Object.entries(told).map(([name, value]) => `${name}=${encodeURIComponent(value)}`);
    // Covers the request, the reading of the answer and the callback alike, so the unawaited call
    // leaves no unhandled rejection.
    try {
      // The same line sent twice makes the same address; `no-store` keeps the second from being
      // answered out of the browser's cache.
      this.pendraChatBack(await (await fetch(`${address}?${query.join('&')}`, { cache: 'no-store' })).json());
    } catch {}
  }
  /**
   * Channels without an entry count as 1: the world channel gives 3, a private talk 1.
   */
  getPendraChatType(channel: number): number {
    return MONITORED[channel] ?? 1;
  }
  pendraChatBack(value: unknown): void {
    if (typeof PDR_SDK !== 'undefined') PDR_SDK.chatMonitor?.(value);
  }
  setProvince(provinceId: number, cityId: number, done?: () => void): void {
    // `done` runs first, and also where no province is cached yet. The cached record is then
    // changed in place, so whoever holds it sees the new values.
    const set = (): void => {
      done?.();
      const { provinceInfo } = Cache.chat;
      // the first one comes from the server
      if (!provinceInfo) return;
      Object.assign(provinceInfo, { provinceId, cityId });
      Dispatcher.event(NetEventName.ChatUpdateInfo);
    };
    NetProxy.chat.async_setProvince(this, set, null, provinceId, cityId);
  }
}
