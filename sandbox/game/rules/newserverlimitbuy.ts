/*
 * Sells packs that depend on how far the sale's run has come. The check before an order asks
 * `packsAt` which packs are on offer at this moment and compares the player's count with the
 * limit; the handler of the order raises that count, hands over the rewards and tells the page.
 */
import { limitBuyTable } from '#core/tables/t_limit_buy';
import { record } from '#net/records';
import { CMD_ACTIVE_LIMIT_BUY, SLimitBuy } from '#protocol/fund';
import { ActivityType } from '#rules/activities/ActivityType';
import { packsAt } from '#rules/recharge/limitBuy';
import { PayType } from '#rules/recharge/PayType';
import { RechargeConfig, RechargeRewardType } from '#rules/recharge/RechargeConfig';
import { type Family, Refusal } from '../family';
import { during, page, runOfType } from '../goods/activities';
import { handOver, sell } from '../goods/purchases';

const bought = during<Record<number, number>>('newserverlimitbuy', ActivityType.LimitBuy, () => ({}));
const { tellOf, page: told } = page(ActivityType.LimitBuy, CMD_ACTIVE_LIMIT_BUY, (session) =>
  record(SLimitBuy, { buyTimes: { ...bought(session) } }),
);

/** Three packs for a server's first days, and three others for the last of them. */
export const newserverlimitbuy: Family<object> = { name: 'newserverlimitbuy', start: () => ({}), ...told };

sell(
  PayType.NewServerLimitBuy,
  (session, { productId }) => {
    const { endDt } = runOfType(session, ActivityType.LimitBuy);
    // A run whose end is 0 counts as one that never ends. A known pack is refused, too, while the
    // other set is on offer.
    const row = packsAt(endDt || Number.POSITIVE_INFINITY, session.now).find(({ id }) => id === productId);
    if (!row) throw new Refusal('ActivityEnded');
    if ((bought(session)[productId] ?? 0) >= row.limit) throw new Refusal('BuyLimit');
    // Here the product id itself is the entry's number, not its place in a list.
    return RechargeConfig.getCfgByTypeAndNum(RechargeRewardType.newServerLimitBuy, productId);
  },
  (session, order) => {
    const counts = bought(session);
    counts[order.productId] = (counts[order.productId] ?? 0) + 1;
    handOver(session, order, limitBuyTable.get(order.productId)!.rewards);
    tellOf(session);
  },
);
