import { CMD_PLAYER_STAR_CONQUER_DATA } from '#protocol/starconquer';
import { CMD_PLAYER_TEAM_OTHER_INFO, CMD_PLAYER_TEAM_REQUEST_LIST, CMD_TEAM_INFO_UPDATE } from '#protocol/team';
import { Toplist } from '#rules/ranks/Toplist';
import { type Family, tell } from '../../family';
import { payRanks } from '../../ranks/toplists';
import { HOUR, lastOf, weekOf } from '../../time/calendar';
import { floorCalls, resume } from './floors';
import { progressOf } from './income';
import { fillHall, liveAnHour, seek } from './others';
import { hallOf, openLevel, state } from './state';
import { dayInfo, ownInfo, requestsOf, teamCalls, tellDay } from './teams';

/** Three players of any servers climb the same tower: one line-up after the other, and more income together. */
export const crossteam: typeof state & Family<ReturnType<typeof state.start>> = {
  ...state,
  data: [
    tell(CMD_TEAM_INFO_UPDATE, ownInfo),
    tell(CMD_PLAYER_TEAM_OTHER_INFO, dayInfo),
    tell(CMD_PLAYER_TEAM_REQUEST_LIST, requestsOf),
    tell(CMD_PLAYER_STAR_CONQUER_DATA, progressOf),
  ],
  day(session) {
    tellDay(session);
    session.push(CMD_TEAM_INFO_UPDATE, ownInfo(session));
  },
  came(session) {
    resume(session);
    if (session.player.level >= openLevel()) fillHall(session.world);
  },
  next: ({ now }) => lastOf(now, HOUR) + HOUR,
  due(world, server, time) {
    if (time === weekOf(time)) payRanks(world, server, Toplist.TeamExpedition, 'ExpeditionRank');
    const hall = hallOf(world);
    // teams are shared by all servers: another one may have done this hour already
    if (time <= hall.lived) return;
    hall.lived = time;
    liveAnHour(world);
  },
  now: (world) => seek(world),
  calls: { ...teamCalls, ...floorCalls },
};
