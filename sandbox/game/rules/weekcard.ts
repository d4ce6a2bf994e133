/*
 * Sells a card for the current week and pays one reward for each of its days, either on request or
 * by letter once the week is over. Purchase, claim and client message all read the same state
 * through week(session), so they agree on whether the card is paid and which days are taken. Weeks
 * are counted from the server's opening day, not from the calendar.
 */
import { weekCardTable } from '#core/tables/t_week_card';
import { record } from '#net/records';
import { CMD_WEEK_CARD_INFO, SWeekCardInfo } from '#protocol/misc';
import { PayType } from '#rules/recharge/PayType';
import { RechargeConfig } from '#rules/recharge/RechargeConfig';
import { WEEK, weekCardDay, weekCardFirst } from '#rules/welfare/weekCard';
import { type Family, Refusal, tell } from '../family';
import { give } from '../goods/bag';
import { sendLeft } from '../goods/letters';
import { sell } from '../goods/purchases';
import type { Session } from '../Session';
import { DAY, dayOf, openDay } from '../time/calendar';
import { period } from '../time/periods';

const card = () => weekCardTable.get(1)!;
const today = (session: Session): number => weekCardDay(openDay(session));
const week = period({
  name: 'weekcard',
  // Midnight of day 1 of the running week: on day 3 this goes back two days from today's midnight.
  start: (session) => dayOf(session.now) - (today(session) - 1) * DAY,
  first: () => ({ isBought: false, got: [] as number[] }),
  over(session, { isBought, got }) {
    if (!isBought) return;
    // One reward for each unclaimed day: with a WEEK of 7 and got [1, 3], five go out. The count
    // can't turn negative, because a claim refuses duplicates and days after today.
    sendLeft(session, 'CardDays', Array<string>(WEEK - got.length).fill(card().rewardsBought), '超值周卡');
  },
});
const infoOf = (session: Session): SWeekCardInfo => {
  const { isBought, got } = week(session);
  return record(SWeekCardInfo, {
    isActivate: isBought,
    rewardsInfo: Object.fromEntries(got.map((day) => [day, true])),
  });
};
const tellCard = (session: Session): void => session.push(CMD_WEEK_CARD_INFO, infoOf(session));

/** Paid once a week, with a reward for each of its days, also those before the payment. */
export const weekcard: Family<object> = {
  name: 'weekcard',
  start: () => ({}),
  data: [tell(CMD_WEEK_CARD_INFO, infoOf)],
  day: tellCard,
  calls: {
    'RPC_WeekCard_Proxy.async_getWeekCardDailyReward': (session, day) => {
      const { isBought, got } = week(session);
      if (!isBought || day < 1 || day > today(session)) throw new Refusal('ConditionNotMet');
      if (got.includes(day)) throw new Refusal('RewardTaken');
      give(session, card().rewardsBought);
      got.push(day);
      tellCard(session);
    },
  },
};

sell(
  PayType.WeekCard,
  (session, { productId }) => {
    if (productId !== card().rechargeId) return undefined;
    if (openDay(session) < weekCardFirst()) throw new Refusal('FeatureClosed');
    if (week(session).isBought) throw new Refusal('BuyLimit');
    return RechargeConfig.getCfgById(productId);
  },
  (session) => {
    // The list of taken days is still empty here, since claims are refused before payment, so on
    // day 3 the days 1 to 3 can all be claimed at once.
    week(session).isBought = true;
    tellCard(session);
  },
);
