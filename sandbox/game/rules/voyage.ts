/*
 * Sends heroes on missions that take hours and pays when they return. A player draws offers for
 * the day, picks one by its index, pays energy and later collects, or pays diamonds to finish
 * early; both endings go through `bringHome`. Offers and counters start anew each day, while
 * voyages under way are kept in the family's state until they are collected. The last functions
 * guard the energy tank for rewards from elsewhere: one trims what has no room, the other asks the
 * player first.
 */
import { OpenConfig } from '#core/config/OpenConfig';
import { type XingHangMissionRow, xingHangMissionTable } from '#core/tables/t_xing_hang_mission';
import { Milliseconds } from '#core/time/units';
import { record } from '#net/records';
import {
  CMD_XING_HANG_ENERGY_OVERFLOW,
  CMD_XING_HANG_INFO,
  SXingHangEnergyOverflow,
  SXingHangInfo,
  SXingHangMission,
} from '#protocol/voyage';
import { energyCap } from '#rules/army/corps';
import {
  ENERGY,
  energyPrice,
  finishPrice,
  freeRefreshes,
  HALF_TIME,
  lackOf,
  MORE_REWARDS,
  refreshPrice,
  VOUCHER,
} from '#rules/copies/voyages';
import { type Reward, readRewards } from '#rules/items/rewardText';
import { Deed } from '#rules/missions/Deed';
import { MoneyId } from '#rules/player/MoneyId';
import { type Family, Refusal, tell } from '../family';
import { canPay, owned, pay } from '../goods/bag';
import { pick } from '../goods/draws';
import { earn } from '../goods/letters';
import { heroOf } from '../people/heroes';
import type { Session } from '../Session';
import { dayOf } from '../time/calendar';
import { period } from '../time/periods';
import { machinestory } from './machinestory';
import { hasPrivilege, isPackBought } from './recharge/recharge';

interface Voyage {
  id: number;
  /**
   * The moment of return, in milliseconds.
   */
  ends: number;
  heroes: number[];
  /**
   * The duration after any halving, so the page can show progress against the real length.
   */
  seconds: number;
  /** Sent while the privilege ran: it may end before they are back. */
  isDoubled?: boolean;
}
type State = { sent: Voyage[] };

interface Today {
  offers: number[];
  refreshes: number;
  sent: number;
  /** Has agreed to lose energy. */
  isWarned?: boolean;
}

const OFFERS = 6;
/** How often a colour is offered, in per cent. */
const CHANCES = [0, 30, 30, 20, 12, 5, 2, 1];

/** Offers of the day. */
const today = period({
  name: 'voyage',
  start: ({ now }) => dayOf(now),
  first: (): Today => ({ offers: [], refreshes: 0, sent: 0 }),
});
const infoOf = (session: Session): SXingHangInfo => {
  const { offers, refreshes, sent } = today(session);
  // Keeps the order of `sent`, because the requests to complete and to hurry name a voyage by its
  // index there.
  const requestList = session
    .of(voyage)
    .sent.map(({ id, ends, heroes, seconds }) =>
      record(SXingHangMission, { id, endTime: ends, heros: heroes, totalTime: seconds }),
    );
  return record(SXingHangInfo, {
    refreshMission: offers,
    todayRefresh: refreshes,
    requestList,
    todayEnterNum: sent,
  });
};
const tellInfo = (session: Session): void => session.push(CMD_XING_HANG_INFO, infoOf(session));

/** Draws the day's offers. The page tells missions apart by their row, so none may appear twice or be under way. */
function layOut(session: Session): void {
  const taken = session.of(voyage).sent.map(({ id }) => id);
  const offers: number[] = [];
  // Each round draws a colour by weight and then a row of that colour evenly, so a colour with
  // many rows isn't offered more often for it.
  while (offers.length < OFFERS) {
    const left = xingHangMissionTable.all().filter(({ id }) => ![...taken, ...offers].includes(id));
    // With fewer than six missions left to choose from, the list stays shorter.
    if (!left.length) break;
    const colours = [...new Set(left.map(({ color }) => color))];
    const colour = pick(session, colours, (each) => CHANCES[each] ?? 0);
    const rows = left.filter(({ color }) => color === colour);
    offers.push(rows[session.roll(rows.length)]!.id);
  }
  today(session).offers = offers;
}
const rowOf = (id: number): XingHangMissionRow => xingHangMissionTable.get(id)!;

function bringHome(session: Session, voyages: readonly Voyage[]): void {
  // A privilege that runs now counts as much as one that ran at departure, and both together still
  // double just once.
  const isDoubled = hasPrivilege(session, MORE_REWARDS);
  const rewards = voyages.flatMap((each) => {
    const times = isDoubled || each.isDoubled ? 2 : 1;
    return readRewards(rowOf(each.id).rewards).map(({ id, count }) => ({ id, count: count * times }));
  });
  earn(session, 'BagFull', rewards);
  const state = session.of(voyage);
  // Compares the objects themselves, so callers have to pass entries taken from `sent` and not
  // copies.
  state.sent = state.sent.filter((each) => !voyages.includes(each));
  session.report(Deed.VoyageDone, 0, voyages.length);
  tellInfo(session);
}

const isAway = (session: Session, roleId: number): boolean =>
  session.of(voyage).sent.some(({ heroes }) => heroes.includes(roleId));

/** Heroes who are sent out for hours. */
export const voyage: Family<State> = {
  name: 'voyage',
  start: () => ({ sent: [] }),
  data: [
    tell(CMD_XING_HANG_INFO, infoOf),
    // this push asks a question: there is nothing to answer at sign-in
    tell(CMD_XING_HANG_ENERGY_OVERFLOW, () => null),
  ],
  day: tellInfo,
  knows: isAway,
  holds: (session, { roleId }) => (isAway(session, roleId) ? 'HeroOnVoyage' : undefined),
  calls: {
    'RPC_XingHang_Proxy.async_refresh': (session) => {
      const state = today(session);
      const voucher = [{ id: VOUCHER, count: 1 }];
      // A voucher goes before diamonds. Payment comes before the count and the draw, so if it
      // throws, the old offers stay.
      if (state.refreshes >= freeRefreshes())
        pay(session, canPay(session, voucher) ? voucher : [{ id: MoneyId.diamond, count: refreshPrice() }]);
      state.refreshes++;
      layOut(session);
      tellInfo(session);
      return [state.refreshes, state.offers.length];
    },
    'RPC_XingHang_Proxy.async_request': (session, index, roleIds) => {
      const state = today(session);
      // An index outside the list gives undefined and ends in RowMissing.
      const id = state.offers[index];
      const row = id && xingHangMissionTable.get(id);
      if (!row) throw new Refusal('RowMissing');
      const { sent } = session.of(voyage);
      const away = sent.flatMap(({ heroes }) => heroes);
      if (roleIds.some((roleId) => away.includes(roleId))) throw new Refusal('HeroOnVoyage');
      if (new Set(roleIds).size < roleIds.length) throw new Refusal('FormationTwice');
      if (roleIds.length > row.phylesList.length) throw new Refusal('BadParameter');
      const party = roleIds.map((roleId) => heroOf(session, roleId));
      if (lackOf(row, party)) throw new Refusal('RaceWrong');
      // Follows all the checks, so a refused party costs no energy.
      pay(session, [{ id: ENERGY, count: energyPrice() }]);
      // a month can be longer than the privilege
      const isHalved = hasPrivilege(session, HALF_TIME) || isPackBought(session, HALF_TIME);
      // Either right halves the time, and having both doesn't quarter it: 28,800 seconds become
      // 14,400.
      const seconds = row.duration / (isHalved ? 2 : 1);
      const ends = session.now + seconds * Milliseconds.second;
      sent.push({ id, ends, heroes: [...roleIds], seconds, isDoubled: hasPrivilege(session, MORE_REWARDS) });
      // The later offers move up by one, so an index is valid only for the list last sent.
      state.offers = state.offers.filter((each) => each !== id);
      state.sent++;
      session.report(Deed.VoyageSent);
      tellInfo(session);
    },
    'RPC_XingHang_Proxy.async_complete': (session, indexes) => {
      const { sent } = session.of(voyage);
      // Repeated and unknown indexes make this list shorter than the request, which is then
      // refused as a whole: [0, 0] finds one voyage for two indexes. An empty request is refused
      // too.
      const done = [...new Set(indexes)].flatMap((index) => sent[index] ?? []);
      if (done.length < indexes.length || !done.length) throw new Refusal('RowMissing');
      // One voyage still under way stops them all. A voyage that ends at this very moment counts
      // as finished.
      if (done.some((each) => each.ends > session.now)) throw new Refusal('VoyageRunning');
      bringHome(session, done);
    },
    'RPC_XingHang_Proxy.async_quickFinish': (session, index) => {
      const hurried = session.of(voyage).sent[index];
      if (!hurried) throw new Refusal('RowMissing');
      // Part of a second is dropped, so 90.4 seconds are priced as 90. A voyage that has ended
      // already is brought home without payment.
      const left = Math.max(0, Math.floor((hurried.ends - session.now) / Milliseconds.second));
      if (hurried.ends > session.now) pay(session, [{ id: MoneyId.diamond, count: finishPrice(left) }]);
      bringHome(session, [hurried]);
    },
  },
};

/** Room in the energy tank, which legions enlarge. */
const roomOf = (session: Session): number =>
  Math.max(0, energyCap(session.of(machinestory).corps) - owned(session, ENERGY));

/** Removes energy for which the tank has no room. */
export const intoTank = (session: Session, rewards: readonly Reward[]): Reward[] =>
  rewards
    .map(({ id, count }) => ({ id, count: id === ENERGY ? Math.min(count, roomOf(session)) : count }))
    .filter(({ count }) => count > 0);
/**
 * Asks the player first when a reward has more energy than the tank has room. Whoever has agreed isn't asked about a full
 * tank again that day.
 */
export function asksAboutEnergy(
  session: Session,
  rewards: readonly Reward[],
  interfaceName: string,
  isAgreed: boolean,
): boolean {
  const gain = rewards.find(({ id }) => id === ENERGY)?.count ?? 0;
  const room = roomOf(session);
  // When everything fits there is no question, and an agreement sent along isn't noted either.
  if (session.player.level < OpenConfig.levelOf('Voyage') || gain <= room) return false;
  const state = today(session);
  state.isWarned ||= isAgreed;
  // A full tank asks until the player has agreed that day. With some room left it asks each time:
  // room for 500 and a gain of 800 brings the question back despite an earlier agreement.
  const asks = !isAgreed && (room > 0 || !state.isWarned);
  if (asks) session.push(CMD_XING_HANG_ENERGY_OVERFLOW, record(SXingHangEnergyOverflow, { interfaceName }));
  return asks;
}
