import { heroTable } from '#core/tables/t_hero';
import { summonLotteryTable } from '#core/tables/t_summon_lottery';
import { type SummonPoolRow, summonPoolTable } from '#core/tables/t_summon_pool';
import { record } from '#net/records';
import { CMD_GET_SUMMON_DATA, SSummonData, SSummonGain } from '#protocol/summon';
import { Draw, priceOf } from '#rules/summon/draws';
import { announce } from '../announce';
import { give, owned, pay } from '../bag';
import { pick } from '../draws';
import { type Family, Refusal, tell } from '../family';
import { giveHero } from '../heroes';
import type { Session } from '../Session';
import { noteSummon } from './todaynotice';

const NOT_POSSIBLE = 31;
const DAY = 86_400_000;

interface State {
  /** Day on which the free draw of a pool was taken. */
  free: Record<number, number>;
  total: Record<number, number>;
}
const today = (session: Session): number => Math.floor(session.now / DAY);

function summonData(session: Session): SSummonData {
  const { free, total } = session.of(evocation);
  const used = Object.fromEntries(Object.entries(free).map(([pool, day]) => [pool, day === today(session)]));
  return record(SSummonData, { freeLottery: used, totalNum: total });
}
function payFor(session: Session, pool: SummonPoolRow, draw: Draw): void {
  const price = priceOf(pool, draw, (id) => owned(session, id));
  if (!price) throw new Refusal(NOT_POSSIBLE);
  pay(session, [price]);
}

/** Who answers a call is drawn by star, then among the heroes of that star. */
/** From this star on the whole server hears of it. */
const TOLD_STAR = 5;

export const evocation: Family<State> = {
  name: 'summon',
  start: () => ({ free: {}, total: {} }),
  data: [tell(CMD_GET_SUMMON_DATA, summonData)],
  calls: {
    'RPC_Summon_Proxy.async_lottery': (session, poolId, draw) => {
      const state = session.of(evocation);
      const pool = summonPoolTable.where({ id: poolId })[0];
      if (!pool) throw new Refusal(NOT_POSSIBLE);
      if (draw !== Draw.Free) payFor(session, pool, draw);
      else if (pool.freeDraws && state.free[poolId] !== today(session)) state.free[poolId] = today(session);
      else throw new Refusal(NOT_POSSIBLE);
      const count = draw === Draw.Ten ? 10 : 1;
      const rows = summonLotteryTable.all().filter((row) => row.poolId === poolId);
      const lotteryIds = Array.from({ length: count }, () => {
        const { star } = pick(session, pool.starWeightsList, (each) => each.weight);
        const row = pick(
          session,
          rows.filter((each) => each.star === star),
          (each) => each.weight,
        );
        giveHero(session, row.heroId);
        if (star >= TOLD_STAR) {
          announce(session, 1001, heroTable.get(row.heroId)?.name ?? '');
          noteSummon(session, row.heroId);
        }
        return row.id;
      });
      state.total[poolId] = (state.total[poolId] ?? 0) + count;
      const extra = pool.buyItemsList.find((each) => each.draw === (draw === Draw.Ten ? Draw.Ten : Draw.Once));
      if (extra) give(session, [extra], true);
      session.push(CMD_GET_SUMMON_DATA, summonData(session));
      session.report(11, 0, count);
      return [record(SSummonGain, { lotteryIds })];
    },
  },
};
