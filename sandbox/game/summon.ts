/*
 * Lets players draw heroes from pools, for a price or once a day for free. The call first settles
 * the payment or the free draw, then picks the heroes, counts them, adds the items that come with
 * the draw, and sends the new record before it returns the rows drawn. Each player's state is kept
 * by pool id.
 */
import { summonLotteryTable } from '#core/tables/t_summon_lottery';
import { type SummonPoolRow, summonPoolTable } from '#core/tables/t_summon_pool';
import { CMD_GET_SUMMON_DATA, SSummonData, SSummonGain } from '#protocol/summon';
import { readRewards } from '#rules/items/rewardText';
import { give, owned, pay } from './bag';
import { type Family, Refusal, tell } from './family';
import { giveHero } from './heroes';
import type { Session } from './Session';

/**
 * The numbers matter: the tables' texts for costs and extra items begin each part with them, such
 * as 3# for ten draws.
 */
enum Draw {
  Free = 1,
  Once,
  Ten,
}
const NOT_POSSIBLE = 31;
const DAY = 86_400_000;

interface State {
  /** Day on which the free draw of a pool was taken. */
  free: Record<number, number>;
  /**
   * Heroes drawn from each pool, free ones included; ten draws add 10.
   */
  total: Record<number, number>;
}
const today = (session: Session): number => Math.floor(session.now / DAY);

function record(session: Session): SSummonData {
  const { free, total } = session.of(summon);
  // The page is told whether the free draw is used today. An older day gives false, so nothing has
  // to be reset.
  const used = Object.fromEntries(Object.entries(free).map(([pool, day]) => [pool, day === today(session)]));
  return Object.assign(new SSummonData(), { freeLottery: used, totalNum: total });
}
/** The ticket, or what stands in for it. */
function payFor(session: Session, { costs }: SummonPoolRow, draw: Draw): void {
  const entry = costs.split('&').find((part) => part.startsWith(`${draw}#`));
  if (!entry) throw new Refusal(NOT_POSSIBLE);
  const [, id = 0, count = 0, otherId, otherCount = 0] = entry.split('#').map(Number);
  // The price is never mixed. With 2#501#10#502#300, somebody who owns 9 of item 501 pays 300 of
  // 502 and keeps the 9.
  const isShort = owned(session, id) < count && !!otherId;
  pay(session, [isShort ? { id: otherId, count: otherCount } : { id, count }]);
}
/**
 * Weights 70, 25 and 5 with a random 0.8 start at 80: minus 70 leaves 10, minus 25 falls below 0,
 * so the second is taken. The last entry catches rounding; the list must not be empty.
 */
function pick<T>(session: Session, entries: readonly T[], weightOf: (entry: T) => number): T {
  let at = session.random() * entries.reduce((sum, entry) => sum + weightOf(entry), 0);
  return entries.find((entry) => (at -= weightOf(entry)) < 0) ?? entries.at(-1)!;
}

/** Who answers a call is drawn by star, then among the heroes of that star. */
export const summon: Family<State> = {
  name: 'summon',
  start: () => ({ free: {}, total: {} }),
  data: [tell(CMD_GET_SUMMON_DATA, record)],
  calls: {
    'RPC_Summon_Proxy.async_lottery': (session, poolId, draw) => {
      const state = session.of(summon);
      const pool = summonPoolTable.where({ id: poolId })[0];
      if (!pool) throw new Refusal(NOT_POSSIBLE);
      if (draw !== Draw.Free) payFor(session, pool, draw);
      else if (pool.freeDraws && state.free[poolId] !== today(session)) state.free[poolId] = today(session);
      else throw new Refusal(NOT_POSSIBLE);
      const count = draw === Draw.Ten ? 10 : 1;
      const rows = summonLotteryTable.all().filter((row) => row.poolId === poolId);
      // Here a reward's id is a star and its count the weight of that star.
      const stars = readRewards(pool.starWeights);
      const lotteryIds = Array.from({ length: count }, () => {
        const { id: star } = pick(session, stars, (each) => each.count);
        const row = pick(
          session,
          rows.filter((each) => each.star === star),
          (each) => each.weight,
        );
        giveHero(session, row.heroId);
        return row.id;
      });
      state.total[poolId] = (state.total[poolId] ?? 0) + count;
      // A free draw brings the same extra as a single paid one. Ten draws have their own part, so
      // its count isn't multiplied.
      const extra = pool.buyItems
        .split('&')
        .find((part) => part.startsWith(`${draw === Draw.Ten ? Draw.Ten : Draw.Once}#`));
      const [, id, each] = extra?.split('#').map(Number) ?? [];
      if (id && each) give(session, [{ id, count: each }], true);
      session.push(CMD_GET_SUMMON_DATA, record(session));
      session.report(11, count);
      return [Object.assign(new SSummonGain(), { lotteryIds })];
    },
  },
};
