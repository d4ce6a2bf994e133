/*
 * Ranks the players of a server in four races and pays both places and targets. `VALUES` gives a
 * player's standing in a race, and the ranking, the target claims and the data for the page all
 * read it, so they agree. Simulated neighbours get values from formulas instead of deeds. Diamonds
 * are counted in a contest shared by the server, while claimed targets are kept per player and
 * run. `next` and `due` work as a pair: one names the moment at which the other pays the places.
 */
import { activeTemplateTable } from '#core/tables/t_active_template';
import { activeTemplateTargetTable } from '#core/tables/t_active_template_target';
import { record } from '#net/records';
import {
  CMD_ACTIVE_RANK_TARGET_DATA,
  SRankActiveData,
  SRankActiveNodeData,
  SRankTargetActiveAllData,
  SRankTargetActiveData,
} from '#protocol/target';
import { ActivityType } from '#rules/activities/ActivityType';
import { RACES, type Race, targetsOf } from '#rules/activities/races';
import { targetNeed } from '#rules/activities/tiers';
import { MoneyId } from '#rules/player/MoneyId';
import { type Family, Refusal } from '../family';
import { claim, during, findRun, runOn } from '../goods/activities';
import { sendLeft } from '../goods/letters';
import { follow } from '../news';
import { heroes } from '../people/heroes';
import { daysOf, isNeighbour, likingOf, zealOf } from '../people/neighbours';
import { paceAt } from '../people/pace';
import { miniOf } from '../people/people';
import { type Contest, contestFrom, countFor, payPlaces } from '../ranks/contests';
import type { Session } from '../Session';
import { DAY, dayOf } from '../time/calendar';
import type { World } from '../World';

const NAMES = {
  [ActivityType.BookRace]: '图鉴冲榜',
  [ActivityType.StarRace]: '星级冲榜',
  [ActivityType.PowerRace]: '战力冲榜',
  [ActivityType.DiamondRace]: '消费冲榜',
};
const SHOWN = 100;
/** How many kinds of heroes a neighbour owns: about 20 after a day, nearly all after months. */
const [KINDS, SLOWNESS] = [60, 2.2];
/**
 * Stars that each simulated player has at least for each hero; some have up to 2.6 more, so that few have the same sum.
 */
const LEAST_STARS = 1.6;
/** Diamonds that a neighbour spends a day. */
const PACE = 1600;

function kindsOf(session: Session): number {
  if (!isNeighbour(session)) return Object.keys(session.of(heroes).best).length;
  const days = daysOf(session);
  // After 10 days this is 60 * 10 / 12.2, rounded down to 49. The sum nears 60 but never reaches
  // it, and a neighbour never shows fewer than the heroes it has.
  return Math.max(session.of(heroes).heroes.length, Math.floor((KINDS * days) / (days + SLOWNESS)));
}
/** The stars of all kinds of heroes at their best: using heroes up doesn't lower it. */
function starsOf(session: Session): number {
  if (!isNeighbour(session)) return Object.values(session.of(heroes).best).reduce((sum, star) => sum + star, 0);
  // The liking is tied to the player's id, so a neighbour keeps its own average: a liking of 0.5
  // makes 2.6 stars for each kind, or 46 for 18 kinds before the pace is added.
  const usual = LEAST_STARS + 2 * likingOf(session.player.id, ActivityType.StarRace);
  return Math.floor(kindsOf(session) * usual) + paceAt(daysOf(session)).star;
}
/** Diamonds spent since the race for them began. Kept until the next one begins. */
function spending({ world, player }: Session): Contest {
  const contest = world.shared(newserverrank, player.server);
  const start = runOn(world, player.server, ActivityType.DiamondRace)?.openDt;
  // A new start means a new race, so the counts begin afresh. The shared object is filled in
  // place, because a new object would not reach the server's state. Without a running race `start`
  // is undefined and the old counts stay.
  if (start && start !== contest.start) Object.assign(contest, contestFrom(start));
  return contest;
}
function spentBy(session: Session): number {
  const { player, now } = session;
  const { start, counts } = spending(session);
  if (!isNeighbour(session)) return counts[player.id] ?? 0;
  // Grows evenly with time: 2.5 days after the start, a neighbour with a zeal of 1 has spent 4000.
  // Before any race has started it is 0.
  return start ? Math.floor(((now - start) / DAY) * PACE * zealOf(player.id)) : 0;
}
const VALUES: Record<Race, (session: Session) => number> = {
  [ActivityType.BookRace]: kindsOf,
  [ActivityType.StarRace]: starsOf,
  [ActivityType.PowerRace]: heroes.power,
  [ActivityType.DiamondRace]: spentBy,
};

/**
 * Target rows hang on the type of the target activity that belongs to a race, not on the race's
 * own type.
 */
const rowsOf = (race: Race) => activeTemplateTargetTable.where({ type: targetsOf(race) });
/**
 * One record for each race with the indexes of claimed targets, bound to the run of its target
 * activity. The last function settles what is left of a run: targets that were reached but not
 * claimed go out by letter.
 */
const claimed = new Map(
  RACES.map((race) => [
    race,
    during<{ got: number[] }>(
      `newserverrank.${race}`,
      targetsOf(race),
      () => ({ got: [] }),
      (session, { got }) => {
        const value = VALUES[race](session);
        // The value is taken at the time of settling, so a target counts even if the player never
        // opened the page after reaching it.
        const left = rowsOf(race).filter((row) => targetNeed(row) <= value && !got.includes(row.index));
        sendLeft(
          session,
          'ActivityLeft',
          left.map(({ rewards }) => rewards),
          NAMES[race],
        );
      },
    ),
  ]),
);
/**
 * The page wants a map, so claimed indexes such as [1, 3] become { 1: true, 3: true }.
 */
function progressOf(session: Session, race: Race): SRankTargetActiveData {
  const { got } = claimed.get(race)!(session);
  return record(SRankTargetActiveData, {
    value: VALUES[race](session),
    gotReward: Object.fromEntries(got.map((index) => [index, true])),
  });
}
const targets = follow(CMD_ACTIVE_RANK_TARGET_DATA, (session) => {
  const data = RACES.flatMap((race) => {
    // A race whose target run is over drops out of the data, which is keyed by the run's config
    // id.
    const run = findRun(session, targetsOf(race));
    return run ? [[run.config_id, progressOf(session, race)] as const] : [];
  });
  return record(SRankTargetActiveAllData, { data: Object.fromEntries(data) });
});

/** The highest value first; among equals the stronger player. */
function ranking(world: World, server: number, race: Race): { session: Session; value: number }[] {
  // Power is worked out once per player before sorting, not in each comparison. Whoever has a
  // value of 0 has no place at all.
  return world
    .everyone(server)
    .map((session) => ({ session, value: VALUES[race](session), power: heroes.power(session) }))
    .filter(({ value }) => value > 0)
    .sort((a, b) => b.value - a.value || b.power - a.power);
}
/** The last moment of each race that runs. */
const ends = (world: World, server: number): [race: Race, activeId: number, end: number][] =>
  RACES.flatMap((race) => {
    // One millisecond before the end, because `due` looks the runs up again at that moment and
    // must still find this one.
    const run = runOn(world, server, race);
    return run ? [[race, run.config_id, run.endDt - 1] as [Race, number, number]] : [];
  });

/** Rankings of a server's first days, and rewards for everybody who reaches a target. */
export const newserverrank: Family<object, Contest> = {
  name: 'newserverrank',
  start: () => ({}),
  share: () => contestFrom(0),
  ...targets,
  next(world, server) {
    // Strictly later than now: an end that is just being handled would otherwise be named again as
    // the next moment.
    const coming = ends(world, server).filter(([, , end]) => end > world.now);
    return Math.min(dayOf(world.now) + DAY, ...coming.map(([, , end]) => end));
  },
  due(world, server, time) {
    // Races may end together, so each one whose end is this very moment is paid.
    for (const [race, activeId] of ends(world, server).filter(([, , end]) => end === time)) {
      const best = ranking(world, server, race).map(({ session }) => session);
      payPlaces(best, activeId, NAMES[race]);
    }
  },
  spent(session, cost) {
    const { world, player } = session;
    // A cost can mix goods. Only its diamonds are summed, and a cost without any leaves the
    // contest untouched.
    const diamonds = cost.reduce((sum, { id, count }) => sum + (id === MoneyId.diamond ? count : 0), 0);
    if (diamonds && runOn(world, player.server, ActivityType.DiamondRace))
      countFor(spending(session), session, diamonds);
  },
  calls: {
    'RPC_Active_Proxy.async_getOpenServerRank': (session, activeId) => {
      const { world, player } = session;
      // The type comes from the activity's row and not from a run, so the id of a race that isn't
      // running is answered, too.
      const race = RACES.find((each) => each === activeTemplateTable.get(activeId)?.type);
      if (!race) throw new Refusal('RowMissing');
      const data = ranking(world, player.server, race)
        .slice(0, SHOWN)
        .map(({ session: runner, value }, i) =>
          record(SRankActiveNodeData, { rank: i + 1, value, playerInfo: miniOf(runner) }),
        );
      // The player's own progress goes along, since the list stops after 100 and may not contain
      // them.
      return [record(SRankActiveData, { activeId, data }), progressOf(session, race)];
    },
    'RPC_Active_Proxy.async_getRankTargetReward': (session, activeId, index) => {
      // Looks for a target run that is on for this player, so the id of an ended one finds no race
      // and is refused.
      const race = RACES.find((each) => findRun(session, targetsOf(each))?.config_id === activeId);
      if (!race) throw new Refusal('ActivityEnded');
      const row = rowsOf(race).find((each) => each.index === index);
      if (!row) throw new Refusal('RowMissing');
      // Hands over the record's own array of claimed indexes, the same one that `progressOf` and
      // the settling read.
      claim(session, claimed.get(race)!(session).got, index, VALUES[race](session) >= targetNeed(row), row.rewards);
    },
  },
};
