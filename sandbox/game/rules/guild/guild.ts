/*
 * Puts the guild family together: life brings the state, the member and work modules bring the
 * calls, and the code here adds the messages, the daily and hourly steps and the guild ranking.
 * Once a day a player gets his own record and, if he has a guild, the guild's; each hour the
 * neighbours' guilds move on. A claimed guild mission flows back into life as activity and
 * contribution.
 */
import { guildActivityTable } from '#core/tables/t_guild_activity';
import { record } from '#net/records';
import {
  CMD_GUILD_HAVE_APPLY_JOIN,
  CMD_GUILD_UPDATE,
  CMD_GUILD_UPDATE_VICE_LEADER_NUM,
  CMD_PLAYER_GUILD_SELF_INFO,
} from '#protocol/guild';
import { SInt } from '#protocol/value';
import { readRewards } from '#rules/items/rewardText';
import { MissionType } from '#rules/missions/MissionType';
import { rowOfCard } from '#rules/ranks/rowOfCard';
import { Toplist } from '#rules/ranks/Toplist';
import { type Family, tell } from '../../family';
import { allGuilds, guildOf, guildRecord } from '../../people/guilds';
import { rankRows } from '../../ranks/toplists';
import { HOUR, lastOf } from '../../time/calendar';
import { addActivity, contribute, life, lifeOf, roomOf, selfInfo, tellSelf } from './life';
import { combatOf, leaderOf, memberCalls } from './members';
import { joinAnHour, liveAnHour, peopleGuilds, signAndWork } from './neighbourGuilds';
import { workCalls } from './work';

const CONTRIBUTION = 110070001;

/** What players do together: members and their ranks, the daily sign-in, activity. */
export const guild: typeof life & Family<ReturnType<typeof life.start>> = {
  ...life,
  data: [
    tell(CMD_PLAYER_GUILD_SELF_INFO, selfInfo),
    tell(CMD_GUILD_HAVE_APPLY_JOIN, (session) => {
      const own = guildOf(session);
      return own ? record(SInt, { value: Object.keys(lifeOf(session, own).applies).length }) : null;
    }),
    // the guild's own record has the number already
    tell(CMD_GUILD_UPDATE_VICE_LEADER_NUM, () => null),
  ],
  day(session) {
    peopleGuilds(session);
    tellSelf(session);
    if (guildOf(session)) session.push(CMD_GUILD_UPDATE, guildRecord(session));
  },
  // Gives the start of the next hour, so 10:20 leads to 11:00.
  next: ({ now }) => lastOf(now, HOUR) + HOUR,
  due(world, server, time) {
    liveAnHour(world, server, time);
    joinAnHour(world, server);
  },
  guildChore: signAndWork,
  // without a guild the levels have no effect
  common: (session) => (guildOf(session) ? (guildActivityTable.get(session.of(life).level)?.attributes ?? []) : []),
  // The mission's extend is its activity, which raises the player's level even without a guild.
  // Contribution is read from the reward text and booked as 0 if the text holds none.
  missionClaimed(session, { type, extend, rewards }) {
    if (type !== MissionType.Guild) return;
    addActivity(session, extend);
    contribute(session, readRewards(rewards).find(({ id }) => id === CONTRIBUTION)?.count ?? 0);
  },
  calls: { ...memberCalls, ...workCalls },
};

// The leader's card fills the row first, then its fields move: the name from property1 to
// property2, the face from property3 to property4, to make room for the guild's name and size. A
// guild with crowd set shows its full room, the others the members counted.
rankRows(Toplist.Guild, (world, server) => {
  const [anybody] = world.everyone(server);
  return allGuilds(world, server).map((each) => {
    // a row about a guild names its leader, whose card it opens
    const { property1: leader, property3: face, ...who } = rowOfCard(leaderOf(world, server, each));
    return {
      ...who,
      property1: each.name,
      property2: leader,
      property3: String(each.crowd ? roomOf(each) : Object.keys(each.members).length),
      property4: face,
      value: each.level,
      value2: combatOf(anybody!, each),
    };
  });
});
