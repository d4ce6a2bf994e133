/*
 * Gives the server one kind of target a week, computed from the weeks since it opened, so nothing
 * stores the choice. Missions, page and counting ask for the kind of the present week, while the
 * ranking takes it from the start of the shared contest. A check at midnight pays and replaces the
 * contest once its week is over.
 */
import { missionTable } from '#core/tables/t_mission';
import { record } from '#net/records';
import { CMD_PLAYER_TARGET_ACTIVE_INFOS, SPlayerTargetActiveInfos } from '#protocol/daily';
import { ActivityType } from '#rules/activities/ActivityType';
import { TARGET_KINDS } from '#rules/activities/tiers';
import { readConditions } from '#rules/missions/conditions';
import { MissionType } from '#rules/missions/MissionType';
import { Toplist } from '#rules/ranks/Toplist';
import type { Family } from '../../family';
import { page, runOn } from '../../goods/activities';
import { type Counters, runs } from '../../people/facts';
import { isNeighbour, likingOf, zealOf } from '../../people/neighbours';
import { type Contest, contestFrom, countFor } from '../../ranks/contests';
import { payRanks, rankPlayers } from '../../ranks/toplists';
import type { Session } from '../../Session';
import { DAY, dayOf, weekOf } from '../../time/calendar';
import { period } from '../../time/periods';
import type { World } from '../../World';
import { endMissions } from '../mission';

const WEEK = 7 * DAY;
const NAME = '每周目标';
/** What an eager neighbour does in a week, by kind of target. */
const PACE = [55, 14, 32, 20];

/** Which of the targets a week has, from 1 on. The first comes last: coins for diamonds have days of their own before. */
const kindOf = (world: World, server: number, week: number): number =>
  ((Math.round((week - weekOf(world.server(server).opened)) / WEEK) + 1) % TARGET_KINDS) + 1;
const kindNow = ({ world, player, now }: Session): number => kindOf(world, player.server, weekOf(now));
const rowsOf = (kind: number) => missionTable.where({ type: MissionType.Target, extend: kind });
/**
 * Needs at least one mission row with one condition for the kind; the first one decides which deed
 * counts.
 */
const deedOf = (kind: number): number => readConditions(rowsOf(kind)[0]!.conditions)[0]!.type;

const counters = period({
  name: 'weeklytarget',
  start: ({ now }) => weekOf(now),
  first: (): Counters => ({}),
  over: (session) => endMissions(session, MissionType.Target, NAME),
});
runs.set(MissionType.Target, counters);
const { page: told } = page(ActivityType.Target, CMD_PLAYER_TARGET_ACTIVE_INFOS, (session) =>
  record(SPlayerTargetActiveInfos, { activeType: kindNow(session), closeTime: weekOf(session.now) + WEEK }),
);

/** Each Monday another target for everybody, with missions and a ranking. */
export const weeklytarget: Family<object, Contest> = {
  name: 'weeklytarget',
  start: () => ({}),
  // Starting in the present week keeps the first check from paying a week that had no contest.
  share: ({ now }) => contestFrom(weekOf(now)),
  ...told,
  next: ({ now }) => dayOf(now) + DAY,
  due(world, server) {
    const contest = world.shared(weeklytarget, server);
    if (contest.start === weekOf(world.now)) return;
    // Before the contest is replaced, because the ranking below reads its start and counts.
    payRanks(world, server, Toplist.WeeklyTarget, 'ActivityRank', Toplist.WeeklyTarget, NAME);
    Object.assign(contest, contestFrom(weekOf(world.now)));
  },
  reported(session, deed, _num, by) {
    if (deed === deedOf(kindNow(session)))
      countFor(session.world.shared(weeklytarget, session.player.server), session, by);
  },
  missions(session) {
    // The result isn't used; the call is there to bring the weekly record up to date before the
    // rows of the present week are given out.
    counters(session);
    return runOn(session.world, session.player.server, ActivityType.Target) ? rowsOf(kindNow(session)) : [];
  },
};
rankPlayers(Toplist.WeeklyTarget, (session) => {
  const { world, player, now } = session;
  const { start, counts } = world.shared(weeklytarget, player.server);
  const from = Math.max(start, dayOf(world.server(player.server).opened));
  // Taken from the contest and not from the clock, so that on Monday the old week is still ranked
  // by its own kind until it is paid.
  const kind = kindOf(world, player.server, start);
  // Half a week at kind 1, a zeal of 0.8 and a liking of 1 make 0.5 * 55 * 0.5 = 13.75, so 13.
  // Time before the server opened doesn't count.
  const done = ((now - from) / WEEK) * PACE[kind - 1]! * (zealOf(player.id) - 0.3) * likingOf(player.id, kind);
  return { value: isNeighbour(session) ? Math.floor(done) : (counts[player.id] ?? 0) };
});
