/*
 * Draws heroes from pools and rewards the number of draws with chests. A draw goes through the
 * refusals and the payment first, and only then picks heroes by weight and hands them over one at
 * a time. Each draw, free ones included, adds to the count of its pool, which opens the chests;
 * the last chest starts a new round.
 */
import { checkpointTable } from '#core/tables/t_checkpoint';
import { heroTable } from '#core/tables/t_hero';
import { type SummonLotteryRow, summonLotteryTable } from '#core/tables/t_summon_lottery';
import { type SummonPoolRow, summonPoolTable } from '#core/tables/t_summon_pool';
import { record } from '#net/records';
import { CMD_GET_SUMMON_DATA, SSummonData, SSummonGain } from '#protocol/summon';
import { Deed } from '#rules/missions/Deed';
import { campsOf, Draw, goodsOf, isInDate, priceOf, timesOf, vipFor } from '#rules/summon/draws';
import { type Family, Refusal, tell } from '../family';
import { give, owned, pay } from '../goods/bag';
import { pick } from '../goods/draws';
import { announce } from '../people/announce';
import { giveHero } from '../people/heroes';
import { vipOf } from '../people/player';
import type { Session } from '../Session';
import { asWritten, dayNumber } from '../time/calendar';
import { handup } from './handup';
import { needPlaces } from './hero/growth';
import { sortOut } from './heropalace';
import { noteSummon } from './todaynotice';

/** From this star on the whole server is told. */
const TOLD_STAR = 5;

interface State {
  /** Day on which the free draw of a pool was taken. */
  free: Record<number, number>;
  /** Draws that count for the chests. */
  total: Record<number, number>;
  /** Chests opened in this round. */
  opened?: Record<number, number[]>;
}
/**
 * Compares days instead of resetting a flag, so the free draw comes back at the change of day by
 * itself. A pool that was never used has no day and counts as unused.
 */
const isUsed = (session: Session, poolId: number): boolean =>
  session.of(evocation).free[poolId] === dayNumber(session.now);

function summonData(session: Session): SSummonData {
  const { free, total, opened = {} } = session.of(evocation);
  const freeLottery = Object.fromEntries(Object.keys(free).map((id) => [id, isUsed(session, Number(id))]));
  return record(SSummonData, { freeLottery, totalNum: total, rewardState: opened });
}
const tellData = (session: Session): void => session.push(CMD_GET_SUMMON_DATA, summonData(session));

function poolOf(session: Session, id: number): SummonPoolRow {
  const pool = summonPoolTable.where({ id })[0];
  if (!pool) throw new Refusal('RowMissing');
  if (!isInDate(pool, asWritten(session.now))) throw new Refusal('ActivityEnded');
  return pool;
}
/** Draws the star, then the race, then the hero: the order in which the windows show the odds. */
export function drawHero(session: Session, pool: SummonPoolRow): SummonLotteryRow {
  // The three chances multiply: a star at 5%, a camp at 25% within it and a hero at 50% within
  // that come to 0.625%.
  const { star } = pick(session, pool.starWeightsList, (each) => each.weight);
  const camp = pick(session, campsOf(pool.id, star), (each) => each.weight).camp;
  return pick(session, summonLotteryTable.where({ poolId: pool.id, star, camp }), (row) => row.weight);
}
/** Heroes whom the player meets in the story later can't be summoned before that. */
const isMetLater = (session: Session, heroId: number): boolean =>
  checkpointTable.all().some(({ id, hero }) => hero === heroId && id >= session.of(handup).checkpoint);
/** Gives a summoned hero, and tells the whole server about a rare one. */
export function welcome(session: Session, heroId: number): void {
  sortOut(session, giveHero(session, heroId));
  const { name = '', star = 0 } = heroTable.get(heroId) ?? {};
  // A hero without a row gets star 0 from the defaults above and so isn't announced.
  if (star < TOLD_STAR) return;
  announce(session, 1001, name);
  noteSummon(session, heroId);
}
function payFor(session: Session, pool: SummonPoolRow, draw: Draw): void {
  const vip = vipFor(pool, draw);
  if (vipOf(session) < vip) throw new Refusal('VipTooLow', String(vip));
  if (draw === Draw.Free) {
    if (!pool.freeDraws || isUsed(session, pool.id)) throw new Refusal('TimesUsedUp');
    // The day is noted before the hero is drawn, and the return skips the price. The other kinds
    // of draw leave this mark alone.
    session.of(evocation).free[pool.id] = dayNumber(session.now);
    return;
  }
  // The price is chosen with a look at what the player owns. If there is none for this kind of
  // draw, it is refused.
  const price = priceOf(pool, draw, (id) => owned(session, id));
  if (!price) throw new Refusal('BadParameter');
  pay(session, [price]);
}

/** Calling heroes. */
export const evocation: Family<State> = {
  name: 'summon',
  start: () => ({ free: {}, total: {} }),
  data: [tell(CMD_GET_SUMMON_DATA, summonData)],
  day: tellData,
  calls: {
    'RPC_Summon_Proxy.async_lottery': (session, poolId, draw) => {
      const pool = poolOf(session, poolId);
      const count = timesOf(draw);
      // Room for all the heroes is checked before the payment, so nobody pays for heroes he has no
      // place for.
      needPlaces(session, count);
      payFor(session, pool, draw);
      const lotteryIds = Array.from({ length: count }, () => {
        let { id, heroId } = drawHero(session, pool);
        // Draws again from the star on, which leaves the odds among the other heroes in the same
        // proportion. The pool must hold at least one hero who isn't met later, or this loop
        // wouldn't end. A hero of the present checkpoint still counts as met later.
        while (isMetLater(session, heroId)) ({ id, heroId } = drawHero(session, pool));
        welcome(session, heroId);
        return id;
      });
      const { total } = session.of(evocation);
      total[poolId] = (total[poolId] ?? 0) + count;
      give(session, goodsOf(pool, draw), true);
      tellData(session);
      session.report(Deed.Summon, 0, count);
      return [record(SSummonGain, { lotteryIds })];
    },
    /** The last chest ends the round: its draws are taken off, and all can be earned again. */
    'RPC_Summon_Proxy.async_getSummonReward': (session, poolId, index) => {
      const state = session.of(evocation);
      const stages = poolOf(session, poolId).stageRewardsList;
      // The client counts chests from 1. An index of 0 or one past the end finds no stage and is
      // refused below.
      const stage = stages[index - 1];
      const total = state.total[poolId] ?? 0;
      const opened = state.opened?.[poolId] ?? [];
      if (!stage || total < stage.draws) throw new Refusal('ConditionNotMet');
      if (opened.includes(index)) throw new Refusal('RewardTaken');
      give(session, [stage]);
      // The chest being opened isn't in `opened` yet, hence the one added.
      const isRoundOver = opened.length + 1 === stages.length;
      state.opened = { ...state.opened, [poolId]: isRoundOver ? [] : [...opened, index] };
      // Draws beyond the round are carried over: with 100 for the last chest and 130 made, 30
      // remain. It can't fall below 0, because the last chest itself was opened only with enough
      // draws.
      if (isRoundOver) state.total[poolId] = total - stages.at(-1)!.draws;
      tellData(session);
    },
  },
};
