/*
 * Sells a card that pays one reward a day and remembers for a session which sale it came from,
 * when it began and which days were claimed. Page, purchase and claim all reach it through cardOf,
 * which first notices a new sale, mails what the old card still owes and empties it. Buying then
 * sets the first day, claiming adds to the list, and both push the new state.
 */
import { blackGoldCardRewardTable } from '#core/tables/t_black_gold_card_reward';
import { record } from '#net/records';
import { CMD_BLACK_GOLD_CARD, SBlackGoldCardData } from '#protocol/vip';
import { ActivityType } from '#rules/activities/ActivityType';
import { PayType } from '#rules/recharge/PayType';
import { RechargeConfig, RechargeRewardType } from '#rules/recharge/RechargeConfig';
import { type Family, Refusal, tell } from '../../family';
import { findRun, runOfType } from '../../goods/activities';
import { give } from '../../goods/bag';
import { sendLeft } from '../../goods/letters';
import { sell } from '../../goods/purchases';
import type { Session } from '../../Session';
import { DAY, dayOf } from '../../time/calendar';

interface Card {
  /** Which sale it belongs to. */
  run: number;
  /** Its first day; 0 while it isn't bought. */
  since: number;
  got: number[];
}
const CLAIMED = 1;
const CLAIMABLE = 2;
const rows = () => blackGoldCardRewardTable.all();
/**
 * Day 1 opens at since itself, day 3 two days later.
 */
const opens = ({ since }: Card, day: number): number => since + (day - 1) * DAY;

/** A card pays on after its sale, until the next one begins. */
function cardOf(session: Session): Card {
  const card = session.of(goldcard);
  // Between sales there is no run, so the card's own number stands in and nothing changes.
  const run = findRun(session, ActivityType.BlackWeekCard)?.openDt ?? card.run;
  if (run === card.run) return card;
  // Has to be worked out before the reset below clears since and got. Days that haven't opened yet
  // are owed too; a card never bought owes nothing.
  const left = card.since ? rows().filter(({ day }) => !card.got.includes(day)) : [];
  Object.assign(card, { run, since: 0, got: [] });
  sendLeft(
    session,
    'CardDays',
    left.map(({ rewards }) => rewards),
    '黑金周卡',
  );
  return card;
}
function infoOf(session: Session): SBlackGoldCardData {
  const card = cardOf(session);
  const stateOf = (day: number): number =>
    card.got.includes(day) ? CLAIMED : opens(card, day) <= session.now ? CLAIMABLE : 0;
  return record(SBlackGoldCardData, {
    isbuy: card.since > 0,
    daysReward: card.since
      ? Object.fromEntries(rows().map(({ day }) => [day, { first: stateOf(day), second: opens(card, day) }]))
      : {},
  });
}
const tellCard = (session: Session): void => session.push(CMD_BLACK_GOLD_CARD, infoOf(session));

/** Paid once, with a reward for each of seven days, taken in order. */
export const goldcard: Family<Card> = {
  name: 'goldcard',
  start: () => ({ run: 0, since: 0, got: [] }),
  data: [tell(CMD_BLACK_GOLD_CARD, infoOf)],
  day: tellCard,
  calls: {
    'RPC_BlackGoldCard_Proxy.async_getReward': (session, id) => {
      const row = rows().find((each) => each.id === id);
      if (!row) throw new Refusal('RowMissing');
      const card = cardOf(session);
      if (card.got.includes(row.day)) throw new Refusal('RewardTaken');
      // Day 4 needs day 3 in got; day 1 needs nothing before it.
      const isNext = row.day === 1 || card.got.includes(row.day - 1);
      if (!card.since || !isNext || opens(card, row.day) > session.now) throw new Refusal('ConditionNotMet');
      give(session, row.rewards);
      card.got.push(row.day);
      tellCard(session);
    },
  },
};
sell(
  PayType.BlackWeekCard,
  (session) => {
    runOfType(session, ActivityType.BlackWeekCard);
    // Going through cardOf empties a card from an earlier sale first, so only a second purchase in
    // the same sale is refused.
    if (cardOf(session).since) throw new Refusal('BuyLimit');
    return RechargeConfig.getCfgByTypeAndNum(RechargeRewardType.blackWeekCard, 1);
  },
  (session) => {
    // Counting from the start of the day lets day 1 be claimed at once and later days open at
    // midnight.
    Object.assign(cardOf(session), { since: dayOf(session.now), got: [] });
    tellCard(session);
  },
);
