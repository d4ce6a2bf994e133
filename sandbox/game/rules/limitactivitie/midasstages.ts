/*
 * Counts a deed during a run in two places: in the player's own stages record, which decides the
 * stage rewards, and in a contest shared by the server, which decides the places. Neighbours have
 * no stored count; ranking computes theirs from the time gone by. A check at midnight notices that
 * the run has changed, pays the places of the old contest and starts the next one.
 */
import { activeTemplateTargetTable } from '#core/tables/t_active_template_target';
import { record } from '#net/records';
import { CMD_ACTIVE_DIAN_SHI_COIN, SDianShiCoinActive, SDianShiCoinRank, SDianShiCoinRankNode } from '#protocol/target';
import { ActivityType } from '#rules/activities/ActivityType';
import { targetNeed } from '#rules/activities/tiers';
import { Deed } from '#rules/missions/Deed';
import { type Family, Refusal } from '../../family';
import { claim, during, page, runOfType, runOn } from '../../goods/activities';
import { sendLeft } from '../../goods/letters';
import { isNeighbour, zealOf } from '../../people/neighbours';
import { miniOf } from '../../people/people';
import { type Contest, contestFrom, countFor, payPlaces } from '../../ranks/contests';
import type { Session } from '../../Session';
import { DAY, dayOf } from '../../time/calendar';
import type { World } from '../../World';

const NAME = '点石成金';
const SHOWN = 100;
/** How often a day an eager neighbour buys coins. */
const PACE = 8;

const stages = during<{ num: number; got: number[] }>(
  'midasstages',
  ActivityType.MidasTouch,
  () => ({ num: 0, got: [] }),
  (session, { num, got }) => {
    const rows = activeTemplateTargetTable.where({ type: ActivityType.MidasTouch });
    // got holds row indexes, not the counts they need.
    const left = rows.filter((row) => targetNeed(row) <= num && !got.includes(row.index));
    sendLeft(
      session,
      'ActivityLeft',
      left.map(({ rewards }) => rewards),
      NAME,
    );
  },
);
const { tellOf, page: told } = page(ActivityType.MidasTouch, CMD_ACTIVE_DIAN_SHI_COIN, (session, activeId) => {
  const { num, got } = stages(session);
  return record(SDianShiCoinActive, { activeId, num, gotReward: got });
});

/** Those who have bought most often come first. */
function ranking(world: World, server: number): { session: Session; num: number }[] {
  const { start, counts } = world.shared(midasstages, server);
  const days = (world.now - start) / DAY;
  return world
    .everyone(server)
    .map((session) => {
      const { id } = session.player;
      // A neighbour with a zeal of 0.9 has floor(2 * 8 * 0.5) = 8 after two days. At a zeal of 0.4
      // or less the result isn't positive, and the filter below drops the neighbour.
      const num = isNeighbour(session) ? Math.floor(days * PACE * (zealOf(id) - 0.4)) : (counts[id] ?? 0);
      return { session, num };
    })
    .filter(({ num }) => num > 0)
    .sort((a, b) => b.num - a.num);
}
/** Counts how often coins are bought for diamonds: rewards for stages, and for the first places. */
export const midasstages: Family<object, Contest & { activeId: number }> = {
  name: 'midasstages',
  start: () => ({}),
  // activeId is kept beside the contest because at payout runOn no longer finds the run that has
  // ended.
  share: () => ({ ...contestFrom(0), activeId: 0 }),
  ...told,
  next: ({ now }) => dayOf(now) + DAY,
  due(world, server) {
    const contest = world.shared(midasstages, server);
    const run = runOn(world, server, ActivityType.MidasTouch);
    const start = run?.openDt ?? 0;
    if (contest.start === start) return;
    // A start of 0 stands for no run, so there is nobody to pay.
    if (contest.start) {
      const best = ranking(world, server).map(({ session }) => session);
      payPlaces(best, contest.activeId, NAME);
    }
    // Must follow the payout, since ranking reads the old start and counts. The new start also
    // makes the next check return early, so places are paid once.
    Object.assign(contest, contestFrom(start), { activeId: run?.config_id ?? 0 });
  },
  reported(session, deed, _num, by) {
    const { world, player } = session;
    if (deed !== Deed.MidasTouch || !runOn(world, player.server, ActivityType.MidasTouch)) return;
    stages(session).num += by;
    countFor(world.shared(midasstages, player.server), session, by);
    tellOf(session);
  },
  calls: {
    'RPC_Active_Proxy.async_getDianShiCoinReward': (session, _activeId, index) => {
      const { config_id: activeId } = runOfType(session, ActivityType.MidasTouch);
      const row = activeTemplateTargetTable.where({ activeId }).find((each) => each.index === index);
      if (!row) throw new Refusal('RowMissing');
      const { num, got } = stages(session);
      claim(session, got, index, num >= targetNeed(row), row.rewards);
      tellOf(session);
    },
    'RPC_Active_Proxy.async_getDianShiCoinRank': ({ world, player }, activeId) => {
      // Without a run start is 0, and neighbours would be credited with all the time since then.
      const best = world.shared(midasstages, player.server).start ? ranking(world, player.server).slice(0, SHOWN) : [];
      const rank = best.map(({ session, num }) => record(SDianShiCoinRankNode, { num, playerInfo: miniOf(session) }));
      // Sent in reverse: the first place is the last element.
      return [record(SDianShiCoinRank, { activeId, rank: rank.reverse() })];
    },
  },
};
