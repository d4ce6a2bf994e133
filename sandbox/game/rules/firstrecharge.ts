/*
 * Rewards payments in two ways: by what was paid within one day, and by tiers of the total that
 * open further rewards on later days. The day's sum and claims live in a daily period, while the
 * times at which tiers were reached and their claims stay in the family state. A payment raises
 * the day's sum and then pushes the state, and building that state is also what records newly
 * reached tiers.
 */
import { type FirstRechargeRow, firstRechargeTable } from '#core/tables/t_first_recharge';
import { record } from '#net/records';
import { CMD_FIRST_RECHARGE_DATA, SFirstRechargeData } from '#protocol/recharge';
import { FirstRecharge } from '#rules/recharge/firstRecharge';
import { YUAN } from '#rules/recharge/PayType';
import { type Family, Refusal, tell } from '../family';
import { claim } from '../goods/activities';
import { sendLeft } from '../goods/letters';
import { paid } from '../goods/purchases';
import type { Session } from '../Session';
import { dayNumber, dayOf } from '../time/calendar';
import { period } from '../time/periods';

interface State {
  /** When each tier was reached, by its amount in tenths of a yuan. */
  reached: Record<number, number>;
  /**
   * Claimed rows of the lasting tiers; those of the daily kind are kept in `Today`.
   */
  got: number[];
}
interface Today {
  paid: number;
  got: number[];
}
const rows = (type: FirstRecharge): readonly FirstRechargeRow[] => firstRechargeTable.where({ type });
const isPaid = (sum: number, { amount }: FirstRechargeRow): boolean => sum >= amount * YUAN;

/** What was earned and not claimed comes by letter. */
const today = period<Today>({
  name: 'firstrecharge',
  start: ({ now }) => dayOf(now),
  first: () => ({ paid: 0, got: [] }),
  over(session, { paid: sum, got }) {
    // Works on the sum and claims handed in for the day that is over, not on those of the new day.
    const left = rows(FirstRecharge.Day).filter((row) => isPaid(sum, row) && !got.includes(row.id));
    sendLeft(
      session,
      'FirstRechargeLeft',
      left.map(({ rewards }) => rewards),
    );
  },
});

function reach(session: Session): void {
  const { reached } = session.of(firstrecharge);
  // Safe to repeat: `??=` keeps the first time a tier was seen as reached, and the waiting days
  // are counted from that.
  for (const row of rows(FirstRecharge.Super))
    if (isPaid(paid(session).total, row)) reached[row.amount * YUAN] ??= session.now;
}
function infoOf(session: Session): SFirstRechargeData {
  // Must come before the state is read, or a tier reached by the latest payment would be missing
  // from the answer.
  reach(session);
  const { reached, got } = session.of(firstrecharge);
  return record(SFirstRechargeData, {
    rewardState: Object.fromEntries([...got, ...today(session).got].map((id) => [id, true])),
    time: { ...reached },
  });
}
const tellState = (session: Session): void => session.push(CMD_FIRST_RECHARGE_DATA, infoOf(session));

function isDue(session: Session, { amount, day }: FirstRechargeRow): boolean {
  const since = session.of(firstrecharge).reached[amount * YUAN];
  // Counts calendar days, with the day of reaching as day 1: reached on day 100, a row with day 3
  // is due from day 102 on, since 102 - 100 + 1 = 3. A tier not reached yet is never due.
  return !!since && dayNumber(session.now) - dayNumber(since) + 1 >= day;
}

/** Rewards for the payments of a day, and for the first ones ever. */
export const firstrecharge: Family<State> = {
  name: 'firstrecharge',
  start: () => ({ reached: {}, got: [] }),
  data: [tell(CMD_FIRST_RECHARGE_DATA, infoOf)],
  day: tellState,
  paid(session, price) {
    today(session).paid += price;
    tellState(session);
  },
  calls: {
    'RPC_RechargeReward_Proxy.async_getFirstRechargeReward': (session, id) => {
      const row = firstRechargeTable.all().find((each) => each.id === id);
      if (!row) throw new Refusal('RowMissing');
      // The two kinds differ in both the list of claims and the condition: the day's sum for one,
      // the days since the tier was reached for the other.
      if (row.type === FirstRecharge.Day) {
        const state = today(session);
        claim(session, state.got, id, isPaid(state.paid, row), row.rewards);
      } else claim(session, session.of(firstrecharge).got, id, isDue(session, row), row.rewards);
      tellState(session);
    },
  },
};
