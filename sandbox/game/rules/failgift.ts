/*
 * Sells a pack for diamonds that must have been shown on the same day before it can be bought.
 * Both marks sit in a period that starts with the day, so the offer comes back each day, and which
 * pack it is depends on the player's checkpoint.
 */
import { failureGiftTable } from '#core/tables/t_failure_gift';
import { record } from '#net/records';
import { CMD_FAILURE_GIFT_DATA, SFailureGift } from '#protocol/welfare';
import { MoneyId } from '#rules/player/MoneyId';
import { failureGiftAt } from '#rules/recharge/failureGift';
import { type Family, Refusal, tell } from '../family';
import { give, pay } from '../goods/bag';
import type { Session } from '../Session';
import { dayOf } from '../time/calendar';
import { period } from '../time/periods';
import { handup } from './handup';

const today = period({
  name: 'failgift',
  start: ({ now }) => dayOf(now),
  first: () => ({ isShown: false, isBought: false }),
});
/**
 * `isOpened` is true until the pack has been shown, and false for the rest of the day.
 */
const infoOf = (session: Session): SFailureGift => record(SFailureGift, { isOpened: !today(session).isShown });
const tellGift = (session: Session): void => session.push(CMD_FAILURE_GIFT_DATA, infoOf(session));

/** A pack offered after a defeat, once a day. It can be bought until midnight. */
export const failgift: Family<object> = {
  name: 'failgift',
  start: () => ({}),
  data: [tell(CMD_FAILURE_GIFT_DATA, infoOf)],
  day: tellGift,
  calls: {
    'RPC_FailureGift_Proxy.async_setOpenedState': (session) => {
      const state = today(session);
      // A repeated call changes nothing and sends no message.
      if (state.isShown) return;
      state.isShown = true;
      tellGift(session);
    },
    'RPC_FailureGift_Proxy.async_buyFailureGift': (session, id) => {
      const state = today(session);
      const row = failureGiftTable.get(id);
      // The id must be the pack for the checkpoint the player has now. One that belonged to an
      // earlier checkpoint is refused, even if it was shown to him.
      if (!row || id !== failureGiftAt(session.of(handup).checkpoint)) throw new Refusal('RowMissing');
      if (!state.isShown) throw new Refusal('ConditionNotMet');
      if (state.isBought) throw new Refusal('BuyLimit');
      // If paying throws, nothing is given and `isBought` stays false, so he can try again.
      pay(session, [{ id: MoneyId.diamond, count: row.price }]);
      give(session, row.rewards);
      state.isBought = true;
    },
  },
};
