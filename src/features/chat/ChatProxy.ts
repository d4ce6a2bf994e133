import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import type { Identity } from '#net/Identity';
import { NetEventName } from '#net/NetEventName';
import { record } from '#net/records';
import { SMiniPlayer } from '#protocol/cards';
import { SChatMsg } from '#protocol/chat';
import { NetProxy } from '#protocol/NetProxy';
import { ChatChannel } from '#rules/chat/ChatUtils';

declare module '#core/events/Dispatcher' {
  interface Events {
    /** The partner, where the message was private. */
    [NetEventName.ChatSendMsgSucc]: [partner?: SMiniPlayer];
  }
}

const FEEDBACK = 6;

export class ChatProxy {
  /** After `ChatUtils.sendMsg` has let a line pass. */
  sendMsg(channel: number, content: string, extend: string, to: Identity): void {
    const sent = (): void => {
      if (channel === FEEDBACK) notices.roll(Lang.get('发送成功'));
      if (channel !== ChatChannel.Private) {
        Dispatcher.raise(NetEventName.ChatSendMsgSucc);
        return;
      }
      // the server tells the partner alone; an own line lies with theirs and bears no name
      const fromPlayer = record(SMiniPlayer, { entityId: to });
      Cache.chat.addMsg(record(SChatMsg, { channel, content, extend, fromPlayer }));
      Dispatcher.raise(NetEventName.ChatSendMsgSucc, fromPlayer);
    };
    NetProxy.chat.async_chat(this, sent, null, channel, content, extend, to, 0);
  }
  setProvince(provinceId: number, cityId: number, done?: () => void): void {
    const set = (): void => {
      done?.();
      const { provinceInfo } = Cache.chat;
      if (!provinceInfo) return;
      Object.assign(provinceInfo, { provinceId, cityId });
      Dispatcher.event(NetEventName.ChatUpdateInfo);
    };
    NetProxy.chat.async_setProvince(this, set, null, provinceId, cityId);
  }
}
