/*
 * Runs two shops where a currency found by the party is exchanged for goods while an activity is
 * open. The function shop makes for each the purchases of the run, the finds on the march and the
 * exchange itself; the pages report the purchases to the client. While a run lasts, finds adds
 * currency to what the march brings and exchange spends it. When it is over, what is left is
 * turned into coins and sent by letter.
 */
import { activeTemplateTable } from '#core/tables/t_active_template';
import { dropTable } from '#core/tables/t_drop';
import { shopSellActiveTable } from '#core/tables/t_shop_sell_active';
import { record } from '#net/records';
import {
  CMD_ACTIVE_FIRE_PROTECTION,
  CMD_ACTIVE_LIMITED_TIME_REDEMPTION,
  SFireProtection,
  SLimitedTimeRedemption,
} from '#protocol/festival';
import { ActivityType } from '#rules/activities/ActivityType';
import { ItemConfig } from '#rules/items/ItemConfig';
import { type Reward, readRewards } from '#rules/items/rewardText';
import { MoneyId } from '#rules/player/MoneyId';
import { type Family, Refusal } from '../../family';
import { during, findRun, page, runOfType } from '../../goods/activities';
import { give, owned, pay } from '../../goods/bag';
import { dropOf } from '../../goods/draws';
import { send } from '../../goods/letters';
import type { Session } from '../../Session';
import { DAY, MINUTE } from '../../time/calendar';
import { gathered } from '../handup';

/**
 * Row of the shop to how often it was bought in this run; the limit of the row is measured against
 * it.
 */
type Bought = Record<number, number>;
/** What a unit of left-over currency is worth. */
const COINS = 1000;

/** A shop whose currency the party finds on its march while the activity runs. */
function shop(type: number, shopType: number, dropId: number) {
  // The drop row itself says which item is the currency, so the shop and the finds cannot name
  // different ones.
  const currency = (): number => readRewards(dropTable.get(dropId)?.randomItems)[0]!.id;
  const bought = during<Bought>(
    `exchange.${type}`,
    type,
    () => ({}),
    (session, _, start) => {
      const id = currency();
      const held = owned(session, id);
      // what the party had found by then and nobody has taken yet counts, too
      const end = start + activeTemplateTable.where({ type })[0]!.days * DAY;
      // A negative span counts as 0, which leaves just what the player holds.
      const found = dropOf(session, dropId, Math.max(0, gathered(session, start, end)));
      const count = held + (found[0]?.count ?? 0);
      // Who has nothing left gets no letter.
      if (!count) return;
      // Only what is in the bag can be taken from it; the finds were never put there and count for
      // the letter alone. With 7 held and 5 found, 7 are taken and 12 * 1000 = 12000 coins are
      // sent.
      if (held) pay(session, [{ id, count: held }]);
      send(session, 'CurrencyLeft', `${MoneyId.coin}#${count * COINS}`, ItemConfig.getCfg(id)!.name, count);
    },
  );
  const finds = (session: Session, minutes: number): readonly Reward[] => {
    const run = findRun(session, type);
    if (!run) return [];
    // only the time since the activity began counts
    return dropOf(session, dropId, Math.min(minutes, Math.ceil((session.now - run.openDt) / MINUTE)));
  };
  const exchange = (session: Session, id: number, count: number): void => {
    // Called for its check alone: it stops the exchange when no such activity runs.
    runOfType(session, type);
    const row = shopSellActiveTable.where({ shopType }).find((each) => each.id === id);
    // Written this way round, the check also refuses a count that is not a number.
    if (!row || !(count > 0)) throw new Refusal('RowMissing');
    const state = bought(session);
    // The whole order must fit: with a limit of 5 and 3 bought, 2 more pass but 3 are refused, and
    // nothing is sold in part.
    if ((state[id] ?? 0) + count > row.limit) throw new Refusal('BuyLimit');
    // Cost and goods are written for one exchange, so both are multiplied by the count: a cost of
    // 20 taken 3 times is 60.
    const times = (text: string) => readRewards(text).map((each) => ({ id: each.id, count: each.count * count }));
    pay(session, times(row.cost));
    give(session, times(row.goods));
    // Noted only after payment, so an exchange that fails while paying does not use up the limit.
    state[id] = (state[id] ?? 0) + count;
  };
  return { bought, finds, exchange };
}
/**
 * Each shop has its own activity, its own rows in the common shop table and its own drop.
 */
const harbour = shop(ActivityType.Exchange, 1, 900001);
const brigade = shop(ActivityType.FireProtection, 2, 900002);
const harbourPage = page(ActivityType.Exchange, CMD_ACTIVE_LIMITED_TIME_REDEMPTION, (session, activeId) =>
  record(SLimitedTimeRedemption, { activeId, LimitedTimeRedemptionNum: harbour.bought(session) }),
);
const brigadePage = page(ActivityType.FireProtection, CMD_ACTIVE_FIRE_PROTECTION, (session, activeId) =>
  record(SFireProtection, { activeId, FireProtectionNum: brigade.bought(session) }),
);

/** Shops that open for a week, each with a currency of its own. */
export const exchanges: Family<object> = {
  name: 'exchanges',
  start: () => ({}),
  data: [...harbourPage.page.data!, ...brigadePage.page.data!],
  // A new day may open or close a run, so both pages are told again.
  day(session) {
    harbourPage.tellOf(session);
    brigadePage.tellOf(session);
  },
  // Both shops are asked each time; one whose activity is not running adds nothing.
  finds: (session, minutes) => [harbour, brigade].flatMap((shop) => shop.finds(session, minutes)),
  calls: {
    'RPC_Active_Proxy.async_redemptionLimitedTimeRedemptionItem': (session, _activeId, id, count) => {
      harbour.exchange(session, id, count);
      harbourPage.tellOf(session);
    },
    'RPC_Active_Proxy.async_fireProtectionExchange': (session, _activeId, id, count) => {
      brigade.exchange(session, id, count);
      brigadePage.tellOf(session);
    },
  },
};
