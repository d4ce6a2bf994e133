/*
 * Keeps a single number for each player, the day on which the subscription ends, and moves it on
 * with each payment. Whether someone is subscribed is worked out from that day on demand, so
 * nothing has to be cleared when it runs out; the daily message merely tells the client.
 */
import { exclusivePrivilegeTable } from '#core/tables/t_exclusive_privilege';
import { record } from '#net/records';
import { CMD_EXCLUSIVE_PRIVILEGE_DATA } from '#protocol/signin';
import { SIntIntPair } from '#protocol/value';
import { PayType } from '#rules/recharge/PayType';
import { RechargeConfig, RechargeRewardType } from '#rules/recharge/RechargeConfig';
import { type Family, tell } from '../../family';
import { handOver, sell } from '../../goods/purchases';
import type { Session } from '../../Session';
import { dayNumber } from '../../time/calendar';

/** Days of a month and of a quarter, by the number of the product. */
const TERMS: Record<number, number> = { 1: 30, 2: 90 };

/**
 * The end day itself no longer counts: 30 days bought on day 100 give 130, which holds through day
 * 129.
 */
export const isSubscribed = (session: Session): boolean => session.of(subscription).end > dayNumber(session.now);
const infoOf = (session: Session): SIntIntPair =>
  record(SIntIntPair, { first: Number(isSubscribed(session)), second: session.of(subscription).end });
const tellSubscription = (session: Session): void => session.push(CMD_EXCLUSIVE_PRIVILEGE_DATA, infoOf(session));

/** Holds until a day; each payment adds to it and brings the gift. */
export const subscription: Family<{ end: number }> = {
  name: 'subscription',
  start: () => ({ end: 0 }),
  data: [tell(CMD_EXCLUSIVE_PRIVILEGE_DATA, infoOf)],
  day: tellSubscription,
};

sell(
  PayType.ExclusivePrivilege,
  (_session, { productId }) => RechargeConfig.getCfgByTypeAndNum(RechargeRewardType.ExclusivePrivilege, productId),
  (session, order) => {
    const state = session.of(subscription);
    // Renewing early loses no days: on day 110 with end 130, 90 more give 220. After a lapse the
    // term counts from today.
    state.end = Math.max(dayNumber(session.now), state.end) + TERMS[order.productId]!;
    handOver(session, order, exclusivePrivilegeTable.get(1)!.rewards);
    tellSubscription(session);
  },
);
