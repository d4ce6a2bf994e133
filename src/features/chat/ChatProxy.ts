import { Dispatcher } from '#core/events/Dispatcher';
import type { Identity } from '#net/Identity';
import { NetEventName } from '#net/NetEventName';
import { NetProxy } from '#protocol/NetProxy';

export class ChatProxy {
  /** After `ChatUtils.sendMsg` has let a line pass. */
  sendMsg(channel: number, content: string, extend: string, to: Identity): void {
    NetProxy.chat.async_chat(
      this,
      () => Dispatcher.event(NetEventName.ChatSendMsgSucc),
      null,
      channel,
      content,
      extend,
      to,
      0,
    );
  }
}
