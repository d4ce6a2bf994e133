/*
 * Offers packs for a limited time after certain successes, and sells them while they are on show.
 * The hook after looks for newly fulfilled packs and notes when each was offered; infoOf then
 * turns that state into the list the client sees. The price function asks the same list, so what
 * is shown and what can be bought agree. An entry is kept after its offer has ended, which keeps
 * the pack from being offered again.
 */
import { OpenConfig } from '#core/config/OpenConfig';
import { discountGiftTable } from '#core/tables/t_discount_gift';
import { record } from '#net/records';
import { CMD_DISCOUNT_GIFT, CMD_NEW_DISCOUNT_GIFT, SDiscountGift, SGift } from '#protocol/welfare';
import { HugeDiscountGiftUtil } from '#rules/recharge/HugeDiscountGiftUtil';
import { PayType } from '#rules/recharge/PayType';
import { RechargeConfig, RechargeRewardType } from '#rules/recharge/RechargeConfig';
import { type Family, Refusal, tell } from '../family';
import { handOver, paid, sell } from '../goods/purchases';
import type { Session } from '../Session';
import { hasDone } from './mission';

interface Started {
  since: number;
  bought: number;
  /** The player has closed the window of a pack that has no other end. */
  isOver?: boolean;
}
/** Packs that have ever been offered to a player, each once. */
type State = Record<number, Started>;

const infoOf = (session: Session): SDiscountGift => {
  // Packs that were closed, or were fulfilled before the first look, are dropped here; the rest is
  // narrowed down by the present time below.
  const started = Object.entries(session.of(hugediscountgift)).filter(([, { isOver }]) => !isOver);
  const gifts = started.map(([id, { since, bought }]) => [
    id,
    record(SGift, { id: Number(id), buyTimes: bought, beginTime: since }),
  ]);
  return HugeDiscountGiftUtil.getNowShowData(
    record(SDiscountGift, { showGift: Object.fromEntries(gifts) }),
    session.now,
  )!;
};

/** Packs offered after a success, for an hour or two. */
export const hugediscountgift: Family<State> = {
  name: 'hugediscountgift',
  // successes from before the first look bring no offer
  start: (session) =>
    Object.fromEntries(
      discountGiftTable
        .all()
        .filter(({ starts }) => hasDone(session, starts))
        .map(({ id }) => [id, { since: 0, bought: 0, isOver: true }]),
    ),
  data: [tell(CMD_DISCOUNT_GIFT, infoOf)],
  after(session) {
    const state = session.of(hugediscountgift);
    // Below this level nothing is noted, so a success from that time can still bring its offer
    // later, if hasDone holds then.
    if (session.player.level < OpenConfig.levelOf('HugeDiscountGift')) return;
    // A pack is fresh if it has no entry yet and its success is reached. Those marked unpaid are
    // left out as soon as the player has paid anything.
    const fresh = discountGiftTable
      .all()
      .filter(({ id, starts, unpaid }) => !state[id] && !(unpaid && paid(session).total) && hasDone(session, starts));
    // Without this the client would get a message about new packs each time the hook runs.
    if (!fresh.length) return;
    for (const { id } of fresh) state[id] = { since: session.now, bought: 0 };
    session.push(CMD_NEW_DISCOUNT_GIFT, infoOf(session));
  },
  calls: {
    // packs stay on offer until they are ended
    'RPC_DiscountGift_Proxy.async_keepGift': (session) => session.push(CMD_DISCOUNT_GIFT, infoOf(session)),
    'RPC_DiscountGift_Proxy.async_endGiftBuy': (session) => {
      const state = session.of(hugediscountgift);
      // Only packs without minutes are ended by hand; the others run out by the clock. One that
      // was never offered has no entry and is passed over.
      for (const { id, minutes } of discountGiftTable.all()) if (!minutes && state[id]) state[id].isOver = true;
      session.push(CMD_DISCOUNT_GIFT, infoOf(session));
    },
  },
};

sell(
  PayType.HugeDiscountGift,
  (session, { productId }) => {
    const row = discountGiftTable.get(productId);
    const gift = session.of(hugediscountgift)[productId];
    if (!row) return undefined;
    // Checked before the offer itself, so that a pack bought up to its limit is reported as such
    // and not as ended.
    if (gift && gift.bought >= row.limit) throw new Refusal('BuyLimit');
    // The list is made anew at the time of the purchase, so a pack that ran out after the client
    // last saw it is refused.
    if (!(productId in infoOf(session).showGift)) throw new Refusal('ActivityEnded');
    return RechargeConfig.getCfgByTypeAndRecharge(RechargeRewardType.hugeDiscountGift, row.price);
  },
  (session, order) => {
    // An order follows a price given above, which needs an entry for the pack. The count goes up
    // before the push, so the message shows the new number.
    session.of(hugediscountgift)[order.productId]!.bought++;
    handOver(session, order, discountGiftTable.get(order.productId)!.rewards);
    session.push(CMD_DISCOUNT_GIFT, infoOf(session));
  },
);
