import { record } from '#net/records';
import { CMD_PLAYER_INFO, SPlayerInfo } from '#protocol/player';
import { CMD_SERVER_INFO, SServerInfo } from '#protocol/session';
import { type Family, tell } from './family';
import { playedToday } from './playTime';
import type { Session } from './Session';

interface State {
  loginDays: number;
}
/** Missions that ask for days on which the player came. */
const CAME = 27;

/** The clock and the opening of the player's server. */
export function infoOf({ now, world, player }: Session): SServerInfo {
  const { opened } = world.server(player.server);
  return record(SServerInfo, {
    proxyId: 1,
    serverId: player.server,
    nowDt: now,
    openDt: opened,
    preOpenDt: opened,
    worldLevel: 50,
    offsetHour: -new Date().getTimezoneOffset() / 60,
  });
}

function visitsOf(session: Session): SPlayerInfo {
  const info = new SPlayerInfo();
  info.loginDays = session.of(server).loginDays;
  info.todayOnlineTime = playedToday(session.player, session.now);
  return info;
}

/** Facts about the server itself and about the player's visits. */
export const server: Family<State> = {
  name: 'server',
  start: () => ({ loginDays: 0 }),
  data: [tell(CMD_SERVER_INFO, infoOf), tell(CMD_PLAYER_INFO, visitsOf)],
  day(session) {
    session.of(server).loginDays++;
    session.report(CAME);
    session.push(CMD_PLAYER_INFO, visitsOf(session));
  },
  calls: {
    // nobody counts a minor's income here
    'RPC_Login_Proxy.async_setIDCardStatus': () => {},
  },
};
