/*
 * Offers gifts whose purchase counts start afresh with each day, week or month. Free ones are
 * claimed through a call that first tries the custom gifts, priced ones through sell; both check
 * with giftOf and finish with take. The state is nothing but the counts, and the client is told
 * what remains of each gift, not what was bought.
 */
import { type TimedGiftRow, timedGiftTable } from '#core/tables/t_timed_gift';
import { record } from '#net/records';
import { CMD_ACTIVE_TIMED_GIFT, STimedGift } from '#protocol/giftpack';
import { PayType } from '#rules/recharge/PayType';
import { RechargeConfig, RechargeRewardType } from '#rules/recharge/RechargeConfig';
import { CYCLE_ACTIVITY, dailyPages, type GiftCycle } from '#rules/recharge/timedGifts';
import { type Family, Refusal, tell } from '../../family';
import { runOfType } from '../../goods/activities';
import { give } from '../../goods/bag';
import { type Bought, boughtOf, countBought, handOver, sell } from '../../goods/purchases';
import type { Session } from '../../Session';
import { claimCustomGift } from './customgifts';

const gifts = (): readonly TimedGiftRow[] => timedGiftTable.all();
/**
 * Counts within the gift's own cycle only, so earlier periods play no part.
 */
const taken = (session: Session, { id, cycle }: TimedGiftRow): number =>
  boughtOf(session, session.of(timedgifts), id, cycle);
// always lists all of them: the page keeps the old count of a gift that is missing
const infoOf = (session: Session): STimedGift =>
  record(STimedGift, {
    timedGift_Info: Object.fromEntries(gifts().map((row) => [row.id, Math.max(0, row.limit - taken(session, row))])),
  });
const tellGifts = (session: Session): void => session.push(CMD_ACTIVE_TIMED_GIFT, infoOf(session));

/** All gifts that count as bought with this one: the last one of a page brings the whole page. */
function partsOf(row: TimedGiftRow): readonly TimedGiftRow[] {
  // Empty for every gift that isn't the whole of a page, which makes the loops over the parts do
  // nothing for single gifts.
  return dailyPages().find(({ whole }) => whole.id === row.id)?.single ?? [];
}
function giftOf(session: Session, id: number): TimedGiftRow | undefined {
  const row = gifts().find((each) => each.id === id);
  if (!row) return undefined;
  // Each cycle belongs to an activity type of its own, which is looked up by the gift's cycle.
  runOfType(session, CYCLE_ACTIVITY[row.cycle as GiftCycle]);
  // The whole page is refused as soon as one of its single gifts was bought in the period, as that
  // one would be paid for twice.
  if (taken(session, row) >= row.limit || partsOf(row).some((part) => taken(session, part)))
    throw new Refusal('BuyLimit');
  return row;
}
function take(session: Session, row: TimedGiftRow): void {
  // For a page of three single gifts the whole one adds four counts: its own and one for each
  // part. Each is counted in its own cycle, and the message follows once all are in.
  for (const { id, cycle } of [row, ...partsOf(row)]) countBought(session, session.of(timedgifts), id, cycle);
  tellGifts(session);
}

/** Gifts that renew by day, week and month; some cost nothing. */
export const timedgifts: Family<Bought> = {
  name: 'timedgifts',
  start: () => ({}),
  data: [tell(CMD_ACTIVE_TIMED_GIFT, infoOf)],
  day: tellGifts,
  calls: {
    'RPC_Active_Proxy.async_getTimedFreeGift': (session, activeId, id) => {
      // both kinds count from 1
      if (claimCustomGift(session, activeId, id)) return;
      const row = giftOf(session, id);
      if (!row) throw new Refusal('RowMissing');
      // Priced gifts must come through sell, otherwise this call would hand them out for nothing.
      if (row.price) throw new Refusal('BadParameter');
      give(session, row.rewards);
      take(session, row);
    },
  },
};

sell(
  PayType.TimedGift,
  (session, { productId }) => {
    const row = giftOf(session, productId);
    // A free gift gives undefined and so can't be ordered; it is left to the call above.
    return row?.price ? RechargeConfig.getCfgByTypeAndNum(RechargeRewardType.dailyWeekMonthGift, productId) : undefined;
  },
  (session, order) => {
    const row = gifts().find(({ id }) => id === order.productId)!;
    // Only the row's own rewards are delivered. The parts are counted in take, but their rewards
    // aren't added.
    handOver(session, order, row.rewards);
    take(session, row);
  },
);
