import type { RechargeRewardRow } from '#core/tables/t_recharge_reward';
import { record } from '#net/records';
import {
  CMD_PLAYER_RECHARGE_INFO,
  CMD_PLAYER_RECHARGE_REWARD_INFO,
  SRechargeInfo,
  SRechargeRewardInfo,
} from '#protocol/recharge';
import { ItemConfig } from '#rules/items/ItemConfig';
import { type Reward, readRewards } from '#rules/items/rewardText';
import { Deed } from '#rules/missions/Deed';
import { MoneyId } from '#rules/player/MoneyId';
import { PayType, YUAN } from '#rules/recharge/PayType';
import { RechargeConfig, RechargeRewardType } from '#rules/recharge/RechargeConfig';
import { VipConfig } from '#rules/recharge/VipConfig';
import { type Family, Refusal, tell } from '../family';
import { facts } from '../people/facts';
import { heroesChanged } from '../people/heroes';
import { setVip, vipOf } from '../people/player';
import type { Session } from '../Session';
import { dayOf, monthOf, weekOf } from '../time/calendar';
import { period } from '../time/periods';
import { balances, give, owned } from './bag';
import { earn, letters, send } from './letters';

/** What a player wants to pay for. */
export interface Order {
  id: number;
  payType: number;
  activeId: number;
  /** The product's number in its own feature. */
  productId: number;
  /** The row of `t_recharge_reward` that is paid, with its price in tenths of a yuan. */
  rowId: number;
  price: number;
  /** What question, till and letter call it. */
  name: string;
  /** Items that the player picked for it: later choices don't change what is paid. */
  chosen?: number[];
  /** Several families may sell under one kind: the number of the one that sold this. */
  seller: number;
}
interface State {
  next: number;
  /** Waits at the till; a new one takes its place. */
  open?: Order;
  total: number;
  count: number;
  most: number;
  last: number;
  /** Diamond packages whose first purchase was doubled. */
  doubled: number[];
}
type Wanted = Pick<Order, 'payType' | 'activeId' | 'productId' | 'price' | 'chosen' | 'name'>;
interface Offer {
  /** May note in the order what the player has chosen, and a name that says more than the row's. */
  may(session: Session, order: Wanted): RechargeRewardRow | undefined;
  deliver(session: Session, order: Order): void;
}

const offers = new Map<number, Offer[]>();
/**
 * Sells something for money. `may` finds the row that is paid, refuses what can't be bought now, and answers nothing
 * for what another seller of the same kind has. `deliver` runs once, when it is paid, however late that is.
 */
export function sell(payType: PayType, may: Offer['may'], deliver: Offer['deliver']): void {
  offers.set(payType, [...(offers.get(payType) ?? []), { may, deliver }]);
}
function offerOf(session: Session, order: Wanted): { seller: number; row: RechargeRewardRow } {
  for (const [seller, { may }] of (offers.get(order.payType) ?? []).entries()) {
    const row = may(session, order);
    if (row) return { seller, row };
  }
  throw new Refusal('RowMissing');
}
const deliver = (session: Session, order: Order): void =>
  offers.get(order.payType)?.[order.seller]?.deliver(session, order);
/** What is paid is never refused: what finds no room in the bag comes by letter. */
export const handOver = (session: Session, { name }: Order, goods: string | readonly Reward[]): void =>
  earn(session, 'Purchase', goods, false, name);

/** Tables name a month by 3 or by 7. */
export const PERIODS: Record<number, (now: number) => number> = { 1: dayOf, 2: weekOf, 3: monthOf, 7: monthOf };
/** How often each product was bought, and since when that counts. */
export type Bought = Record<number, [count: number, since: number]>;
/** Limits hold for a period, or for good. */
const since = ({ now }: Session, limitPeriod: number): number => PERIODS[limitPeriod]?.(now) ?? 0;
export function boughtOf(session: Session, bought: Bought, id: number, limitPeriod: number): number {
  const [count, from] = bought[id] ?? [0, 0];
  return from === since(session, limitPeriod) ? count : 0;
}
export function countBought(session: Session, bought: Bought, id: number, limitPeriod: number, count = 1): void {
  bought[id] = [boughtOf(session, bought, id, limitPeriod) + count, since(session, limitPeriod)];
}

declare module '../family' {
  interface Family<Own, Shared> {
    /** After each payment, with its price in tenths of a yuan. */
    paid?(session: Session, price: number, order: Order): void;
  }
}

const amount = (name: string, start: (now: number) => number): ((session: Session) => { paid: number }) =>
  period({ name: `paid.${name}`, start: ({ now }) => start(now), first: () => ({ paid: 0 }) });
const today = amount('day', dayOf);
const week = amount('week', weekOf);
const month = amount('month', monthOf);
/** What was paid today, this week and this month, in tenths of a yuan. */
export const paid = (session: Session): { today: number; week: number; month: number; total: number } => ({
  today: today(session).paid,
  week: week(session).paid,
  month: month(session).paid,
  total: session.of(purchases).total,
});

const infoOf = (session: Session): SRechargeInfo => {
  const { total, count, most, last } = session.of(purchases);
  const sums = paid(session);
  return record(SRechargeInfo, {
    todayRecharge: sums.today,
    weekRecharge: sums.week,
    monthRecharge: sums.month,
    totalRecharge: total,
    rechargeCount: count,
    maxDayRecharge: most,
    lastRechargeDt: last,
  });
};
const firstOf = (session: Session): SRechargeRewardInfo =>
  record(SRechargeRewardInfo, {
    firstRechargeState: Object.fromEntries(session.of(purchases).doubled.map((id) => [id, true])),
  });

/** Orders and payments. The till itself stands outside of the game. */
export const purchases: Family<State> = {
  name: 'purchases',
  start: () => ({ next: 1, total: 0, count: 0, most: 0, last: 0, doubled: [] }),
  data: [tell(CMD_PLAYER_RECHARGE_INFO, infoOf), tell(CMD_PLAYER_RECHARGE_REWARD_INFO, firstOf)],
  day: (session) => session.push(CMD_PLAYER_RECHARGE_INFO, infoOf(session)),
  calls: {
    'RPC_Recharge_Proxy.async_prepareRecharge': (session, payType, price, activeId, productId) => {
      const state = session.of(purchases);
      const wanted: Wanted = { payType, activeId, productId, price, name: '' };
      const { seller, row } = offerOf(session, wanted);
      // the page shows the price of its own table, which may be older
      if (row.price !== price) throw new Refusal('GoodsChanged');
      const order = { ...wanted, id: state.next++, rowId: row.id, name: wanted.name || row.name, seller };
      if (price) state.open = order;
      else deliver(session, order);
    },
  },
};

/** What waits to be paid by a player. */
export const openOrder = (session: Session): Order | undefined => session.of(purchases).open;

/** VIP experience from playing counts like payments. Nobody loses a level. */
function riseInVip(session: Session): void {
  const reached = VipConfig.levelOf(session.of(purchases).total + owned(session, MoneyId.vipExp));
  if (reached <= vipOf(session)) return;
  setVip(session, reached);
  // each level strengthens all heroes, so the page needs their new power now
  heroesChanged(session);
}
balances.set(MoneyId.vipExp, riseInVip);

/** Delivers an order that was paid. Being told twice changes nothing. */
export function settlePayment(session: Session, orderId: number): boolean {
  const state = session.of(purchases);
  const order = state.open;
  if (order?.id !== orderId) return false;
  state.open = undefined;
  const { price } = order;
  for (const sum of [today, week, month]) sum(session).paid += price;
  state.total += price;
  state.count++;
  state.most = Math.max(state.most, today(session).paid);
  state.last = session.now;
  riseInVip(session);
  session.push(CMD_PLAYER_RECHARGE_INFO, infoOf(session));
  const { next } = session.of(letters);
  // an order that was made in time is delivered, even when the offer has ended since
  deliver(session, order);
  // the page that would show it has gone; what finds no room tells by itself
  if (!session.isOnline && session.of(letters).next === next) send(session, 'PurchaseAway', '', order.name);
  for (const family of session.world.families) family.paid?.(session, price, order);
  return true;
}

/** The first purchase of a package brings twice as many. */
function diamondsOf(session: Session, row: RechargeRewardRow): Reward[] {
  const times = session.of(purchases).doubled.includes(row.id) ? 1 : 2;
  return readRewards(row.reward).map(({ id, count }) => ({ id, count: count * times }));
}
sell(
  PayType.Diamonds,
  (session, order) => {
    const row = RechargeConfig.getCfgByTypeAndId(RechargeRewardType.diamonds, order.productId);
    const [reward] = row ? diamondsOf(session, row) : [];
    if (reward) order.name = `${reward.count}${ItemConfig.getCfg(reward.id)?.name ?? ''}`;
    return row;
  },
  (session, { rowId }) => {
    const { doubled } = session.of(purchases);
    give(session, diamondsOf(session, RechargeConfig.getCfgById(rowId)!));
    if (doubled.includes(rowId)) return;
    doubled.push(rowId);
    session.push(CMD_PLAYER_RECHARGE_REWARD_INFO, firstOf(session));
  },
);

// missions count whole yuan
facts.set(Deed.Recharge, (session) => Math.floor(paid(session).total / YUAN));
facts.set(Deed.RechargeToday, (session) => Math.floor(paid(session).today / YUAN));
