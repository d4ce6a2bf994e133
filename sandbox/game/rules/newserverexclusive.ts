/*
 * Sells packs whose rows belong to the current run of an activity, and counts per player how often
 * each was bought. The first function given to `sell` checks an order against those rows and
 * counts, and names its recharge entry; the second books the order, hands over the rewards and
 * tells the page the new counts.
 */
import { type ActiveGiftRow, activeGiftTable } from '#core/tables/t_active_gift';
import { record } from '#net/records';
import { CMD_ACTIVE_NEW_SERVER_EXCLUSIVE } from '#protocol/giftpack';
import { SIntIntMap } from '#protocol/value';
import { ActivityType } from '#rules/activities/ActivityType';
import { PayType } from '#rules/recharge/PayType';
import { RechargeConfig, RechargeRewardType } from '#rules/recharge/RechargeConfig';
import { type Family, Refusal } from '../family';
import { during, page, runOfType } from '../goods/activities';
import { handOver, sell } from '../goods/purchases';

const gifts = (activeId: number): readonly ActiveGiftRow[] => activeGiftTable.where({ activeId });
const bought = during<Record<number, number>>('newserverexclusive', ActivityType.NewServerExclusive, () => ({}));
const { tellOf, page: told } = page(ActivityType.NewServerExclusive, CMD_ACTIVE_NEW_SERVER_EXCLUSIVE, (session) =>
  record(SIntIntMap, { maps: { ...bought(session) } }),
);

/** Packs for the first two weeks of a server. */
export const newserverexclusive: Family<object> = { name: 'newserverexclusive', start: () => ({}), ...told };

sell(
  PayType.NewServerExclusive,
  (session, { productId }) => {
    const rows = gifts(runOfType(session, ActivityType.NewServerExclusive).config_id);
    const place = rows.findIndex(({ id }) => id === productId);
    // A product from another run's packs ends here with undefined, not with a refusal.
    if (place < 0) return undefined;
    if ((bought(session)[productId] ?? 0) >= rows[place]!.limit) throw new Refusal('BuyLimit');
    // Entries count from 1 in row order: the row at index 2 asks for number 3.
    return RechargeConfig.getCfgByTypeAndNum(RechargeRewardType.newServerExclusive, place + 1);
  },
  (session, order) => {
    const counts = bought(session);
    counts[order.productId] = (counts[order.productId] ?? 0) + 1;
    handOver(session, order, activeGiftTable.get(order.productId)!.rewards);
    tellOf(session);
  },
);
