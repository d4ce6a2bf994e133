import { CMD_PLAYER_INFO, SPlayerInfo } from '#protocol/player';
import { CMD_SERVER_INFO, SServerInfo } from '#protocol/session';
import { type Family, tell } from './family';
import { playedToday } from './playTime';

interface State {
  loginDays: number;
  lastDay: string;
}

/** Facts about the server itself and about the player's visits. */
export const server: Family<State> = {
  name: 'server',
  start: () => ({ loginDays: 0, lastDay: '' }),
  data: [
    tell(CMD_SERVER_INFO, (session) => {
      const info = new SServerInfo();
      info.proxyId = 1;
      info.serverId = session.player.server;
      info.nowDt = session.now;
      info.openDt = session.world.server(session.player.server).opened;
      info.preOpenDt = info.openDt;
      info.worldLevel = 50;
      info.offsetHour = -new Date().getTimezoneOffset() / 60;
      return info;
    }),
    tell(CMD_PLAYER_INFO, (session) => {
      const state = session.of(server);
      const today = new Date(session.now).toDateString();
      if (state.lastDay !== today) {
        state.lastDay = today;
        state.loginDays++;
      }
      const info = new SPlayerInfo();
      info.loginDays = state.loginDays;
      info.todayOnlineTime = playedToday(session.player, session.now);
      return info;
    }),
  ],
  calls: {
    // nobody counts a minor's income here
    'RPC_Login_Proxy.async_setIDCardStatus': () => {},
  },
};
