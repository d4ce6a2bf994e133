import { CMD_RECV_CHAT_MSG, SChatMsg } from '#protocol/chat';
import type { Family } from '../family';

export const chat: Family<object> = {
  name: 'chat',
  start: () => ({}),
  calls: {
    'RPC_Chat_Proxy.async_chat': (session, channel, content, extend) => {
      const message = Object.assign(new SChatMsg(), { channel, content, extend });
      for (const each of session.world.everyone(session.player.server)) each.push(CMD_RECV_CHAT_MSG, message);
    },
  },
};
