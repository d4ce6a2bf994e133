import { type DailySignRow, dailySignTable } from '#core/tables/t_daily_sign';
import { record } from '#net/records';
import { CMD_DAILY_SIGN_DATA, SDailySign } from '#protocol/signin';
import { SignDay, signMonth } from '#rules/welfare/signIn';
import { type Family, Refusal, tell } from '../../family';
import { give } from '../../goods/bag';
import { send } from '../../goods/letters';
import { paid, purchases } from '../../goods/purchases';
import type { Session } from '../../Session';
import { asWritten, DAY, dayOf, monthOf } from '../../time/calendar';
import { period } from '../../time/periods';

interface Month {
  days: SignDay[];
  /** The day on which the list grew last. */
  grown: number;
}
/** Months have 28 to 31 days, so that their number since the first sign-in is counted one by one. */
function monthsSince(first: number, now: number): number {
  let months = 0;
  for (let month = monthOf(now); month > monthOf(first); month = monthOf(month - DAY)) months++;
  return months;
}
const rowsOf = ({ world, player }: Session, time: number): readonly DailySignRow[] =>
  dailySignTable.where({ month: signMonth(monthsSince(world.server(player.server).opened, time)) });

const month = period({
  name: 'dailysign',
  start: ({ now }) => monthOf(now),
  first: (): Month => ({ days: [], grown: 0 }),
  over(session, state) {
    const { days, grown } = state;
    const name = `${new Date(asWritten(grown)).getUTCMonth() + 1}月的签到`;
    if (days.at(-1) === SignDay.Claimable)
      send(session, 'ActivityLeft', rowsOf(session, grown)[days.length - 1]?.reward, name);
    sendSecond(session, state);
  },
});
/** Sends the last day's second gift by letter, if a payment has opened it and it was not claimed. */
function sendSecond(session: Session, { days, grown }: Month): void {
  const { last } = session.of(purchases);
  const state = days.at(-1);
  // an unclaimed day stays open until its month is over
  const isOpened =
    (state === SignDay.Claimable && last >= grown && monthOf(last) === monthOf(grown)) ||
    (state === SignDay.Once && dayOf(last) === grown);
  if (isOpened) send(session, 'ActivityLeft', rowsOf(session, grown)[days.length - 1]?.extraReward, '签到加赠');
}
/** Adds a day to the list, unless the last one is still unclaimed. */
function signs(session: Session): Month {
  const state = month(session);
  const today = dayOf(session.now);
  const isOver = state.days.at(-1) !== SignDay.Claimable && state.days.length < rowsOf(session, session.now).length;
  if (state.grown !== today && isOver) {
    sendSecond(session, state);
    state.days.push(SignDay.Claimable);
    state.grown = today;
  }
  return state;
}
const infoOf = (session: Session): SDailySign =>
  record(SDailySign, { todayRecharged: paid(session).today > 0, signRewardState: [...signs(session).days] });
const tellSigns = (session: Session): void => session.push(CMD_DAILY_SIGN_DATA, infoOf(session));

/** A gift for each day of play, and a second one for players who pay on it. */
export const dailysign: Family<object> = {
  name: 'dailysign',
  start: () => ({}),
  data: [tell(CMD_DAILY_SIGN_DATA, infoOf)],
  day: tellSigns,
  paid: tellSigns,
  calls: {
    'RPC_BenefitSystem_Proxy.async_getDailySignReward': (session) => {
      const { days } = signs(session);
      const last = days.length - 1;
      const row = rowsOf(session, session.now)[last]!;
      if (days[last] === SignDay.Done) throw new Refusal('RewardTaken');
      const isSecond = days[last] === SignDay.Once;
      if (isSecond && !paid(session).today) throw new Refusal('ConditionNotMet');
      give(session, isSecond ? row.extraReward : row.reward);
      days[last] = isSecond ? SignDay.Done : SignDay.Once;
      tellSigns(session);
    },
  },
};
