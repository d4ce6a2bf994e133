import { record } from '#net/records';
import { CMD_PLAYER_INFO, SPlayerInfo } from '#protocol/player';
import { CMD_SERVER_INFO, CMD_WORLD_LEVEL, SServerInfo, SWorldLevel } from '#protocol/session';
import { Deed } from '#rules/missions/Deed';
import { type Family, tell } from './family';
import type { Session } from './Session';
import { DAY, dayOf, HOUR, ZONE } from './time/calendar';
import { playedToday } from './time/playTime';
import type { World } from './World';

interface State {
  loginDays: number;
}
interface Shared {
  /** Average level of the best; 0 until somebody asks. */
  worldLevel: number;
}
const BEST = 10;
/** What the real-name check says of an adult; minors have higher numbers. */
const ADULT = 1;

/** The average level of a server's best players. Some features open by it. */
function worldLevelOf(world: World, id: number): number {
  const state = world.shared(server, id);
  state.worldLevel ||= averageOf(world, id);
  return state.worldLevel;
}
function averageOf(world: World, id: number): number {
  const levels = world.everyone(id).map(({ player }) => player.level);
  const best = levels.sort((a, b) => b - a).slice(0, BEST);
  return Math.floor(best.reduce((sum, level) => sum + level, 0) / (best.length || 1));
}
const tellWorldLevel = (session: Session): void => {
  const worldLevel = worldLevelOf(session.world, session.player.server);
  session.push(CMD_WORLD_LEVEL, record(SWorldLevel, { worldLevel }));
};

/** The clock and the opening of the player's server. */
export function infoOf({ now, world, player }: Session): SServerInfo {
  const { opened } = world.server(player.server);
  return record(SServerInfo, {
    proxyId: 1,
    serverId: player.server,
    nowDt: now,
    openDt: opened,
    preOpenDt: opened,
    // other servers are there from the start: the third magic-field boss waits for them
    crossAOpenDt: opened,
    worldLevel: worldLevelOf(world, player.server),
    offsetHour: ZONE / HOUR,
  });
}

function visitsOf(session: Session): SPlayerInfo {
  const info = new SPlayerInfo();
  info.loginDays = session.of(server).loginDays;
  info.todayOnlineTime = playedToday(session.player, session.now);
  return info;
}

/** Facts about the server itself and about the player's visits. */
export const server: Family<State, Shared> = {
  name: 'server',
  start: () => ({ loginDays: 0 }),
  share: () => ({ worldLevel: 0 }),
  next: ({ now }) => dayOf(now) + DAY,
  due(world, id) {
    world.shared(server, id).worldLevel = averageOf(world, id);
    for (const each of world.everyone(id)) if (each.isOnline) tellWorldLevel(each);
  },
  came: tellWorldLevel,
  data: [tell(CMD_SERVER_INFO, infoOf), tell(CMD_PLAYER_INFO, visitsOf)],
  day(session) {
    session.of(server).loginDays++;
    session.report(Deed.Login);
    session.push(CMD_PLAYER_INFO, visitsOf(session));
  },
  calls: {
    // for the time of play alone: the sandbox has no limits for minors' payments
    'RPC_Login_Proxy.async_setIDCardStatus': (session, status) => {
      session.touch().isMinor = status > ADULT;
    },
  },
};
