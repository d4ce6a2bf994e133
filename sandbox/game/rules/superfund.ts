/*
 * Sells funds that pay out day by day, and hands those rewards over. The state keeps the purchase
 * day and the number of days taken; dayOfFund derives from the former how far the player may go,
 * and infoOf turns both into the message for the page. A purchase passes through the two callbacks
 * given to sell: the first checks it, the second starts the fund. Taking the last reward deletes
 * the entry, which would otherwise block a new purchase.
 */
import type { RechargeRewardRow } from '#core/tables/t_recharge_reward';
import { record } from '#net/records';
import { CMD_ACTIVE_SUPER_FUND, SSuperFund } from '#protocol/fund';
import { ActivityType } from '#rules/activities/ActivityType';
import { PayType } from '#rules/recharge/PayType';
import { RechargeConfig, RechargeRewardType } from '#rules/recharge/RechargeConfig';
import { fundRewards, superFunds } from '#rules/recharge/superFunds';
import { type Family, Refusal, tell } from '../family';
import { runOfType } from '../goods/activities';
import { give } from '../goods/bag';
import { handOver, sell } from '../goods/purchases';
import type { Session } from '../Session';
import { dayNumber } from '../time/calendar';
import { hasSupremeCard } from './welfare/monthcard';

interface Fund {
  /** The day of the purchase. */
  since: number;
  /** Days whose reward was taken; they are taken in order. */
  got: number;
}
/** Funds that were bought, by their type. */
type State = Record<number, Fund>;

/**
 * Entry 0 is handed over with the purchase and is not one of the days, so 31 entries make 30 the
 * last day.
 */
const lastDay = (type: number): number => fundRewards(type).length - 1;
/**
 * The day of the purchase counts as 1: bought on day 100, a fund is on day 5 on day 104. The cap
 * keeps a late player within the table.
 */
const dayOfFund = (session: Session, type: number, { since }: Fund): number =>
  Math.min(lastDay(type), dayNumber(session.now) - since + 1);

function infoOf(session: Session): SSuperFund {
  const info = new SSuperFund();
  for (const { type } of superFunds()) {
    const fund = session.of(superfund)[type];
    if (!fund) continue;
    info.superFund[type] = dayOfFund(session, type, fund);
    // One number more than the days taken: [1] right after the purchase, [1, 2, 3] when got is 2.
    info.hasGot[type] = Array.from({ length: fund.got + 1 }, (_, i) => i + 1);
  }
  return record(SSuperFund, info);
}
const tellFunds = (session: Session): void => session.push(CMD_ACTIVE_SUPER_FUND, infoOf(session));

/** Paid once, with a reward for each of thirty days; missed days wait. */
export const superfund: Family<State> = {
  name: 'superfund',
  start: () => ({}),
  data: [tell(CMD_ACTIVE_SUPER_FUND, infoOf)],
  day: tellFunds,
  calls: {
    'RPC_Active_Proxy.async_getSuperFundRewards': (session, _activeId, type, targetId) => {
      const funds = session.of(superfund);
      const fund = funds[type];
      const row = fundRewards(type).find(({ id }) => id === targetId);
      if (!row) throw new Refusal('RowMissing');
      if (!fund) throw new Refusal('ConditionNotMet');
      if (row.level <= fund.got) throw new Refusal('RewardTaken');
      // With got at 2 on day 5, level 3 passes while level 4 has to wait for it; on day 2, level 3
      // itself comes too early.
      if (row.level !== fund.got + 1 || row.level > dayOfFund(session, type, fund))
        throw new Refusal('ConditionNotMet');
      give(session, row.reward);
      fund.got++;
      // it can be bought anew
      if (fund.got >= lastDay(type)) delete funds[type];
      tellFunds(session);
    },
  },
};

/** An order names no product: its price tells the funds apart. */
const rowOf = (price: number): RechargeRewardRow | undefined =>
  RechargeConfig.getCfgByTypeAndRecharge(RechargeRewardType.superFund, price);
/**
 * The index counts from 1. An unknown price leads to position -1 and so to type 0, which the check
 * of the purchase refuses.
 */
const fundOf = (price: number): number => superFunds()[(rowOf(price)?.index ?? 0) - 1]?.type ?? 0;
sell(
  PayType.SuperFund,
  (session, { price }) => {
    const type = fundOf(price);
    if (!type) throw new Refusal('GoodsChanged');
    runOfType(session, ActivityType.SuperFund);
    if (!hasSupremeCard(session)) throw new Refusal('ConditionNotMet');
    if (session.of(superfund)[type]) throw new Refusal('BuyLimit');
    return rowOf(price);
  },
  (session, order) => {
    const type = fundOf(order.price);
    session.of(superfund)[type] = { since: dayNumber(session.now), got: 0 };
    handOver(session, order, fundRewards(type)[0]?.reward ?? '');
    tellFunds(session);
  },
);
