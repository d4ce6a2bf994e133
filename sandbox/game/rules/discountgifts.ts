/*
 * Sells the packs of one activity, each once per player and run. The first callback of sell checks
 * the order and finds its price row; the second records the purchase, hands over the rewards and
 * tells the player. Both share the bought list, which during keeps for the activity.
 */
import { activeGiftTable } from '#core/tables/t_active_gift';
import { record } from '#net/records';
import { CMD_ACTIVE_LIMIT_DISCOUNT_GIFT, SLimitedTimeDiscountGift } from '#protocol/giftpack';
import { PayType } from '#rules/recharge/PayType';
import { RechargeConfig, RechargeRewardType } from '#rules/recharge/RechargeConfig';
import { during, page, runOfType } from '../activities';
import type { Family } from '../family';
import { Refusal } from '../family';
import { handOver, sell } from '../purchases';

const TYPE = 223;
/** These gifts are filed under the type. */
const gifts = () => activeGiftTable.where({ activeId: TYPE });
const state = during<{ bought: number[] }>('discountgifts', TYPE, () => ({ bought: [] }));
const { tellOf, page: told } = page(TYPE, CMD_ACTIVE_LIMIT_DISCOUNT_GIFT, (session) =>
  record(SLimitedTimeDiscountGift, {
    gift_Infos: Object.fromEntries(state(session).bought.map((id) => [id, true])),
  }),
);

/** Packs for little money, each once in a run. */
export const discountgifts: Family<object> = { name: 'discountgifts', start: () => ({}), ...told };

sell(
  PayType.LimitDiscountGift,
  (session, { productId }) => {
    runOfType(session, TYPE);
    // Price rows are numbered by position among the gifts, counted from 1: the third gift has
    // place 2 and price row 3. Reordering the table therefore changes which price belongs to a
    // gift.
    const place = gifts().findIndex(({ id }) => id === productId);
    if (state(session).bought.includes(productId)) throw new Refusal('BuyLimit');
    return place < 0 ? undefined : RechargeConfig.getCfgByTypeAndNum(RechargeRewardType.limitDiscountGift, place + 1);
  },
  (session, order) => {
    state(session).bought.push(order.productId);
    handOver(session, order, gifts().find(({ id }) => id === order.productId)!.rewards);
    tellOf(session);
  },
);
