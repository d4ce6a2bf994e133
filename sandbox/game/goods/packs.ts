/*
 * Registers one seller for the packs of an activity type and hands back the page part that the
 * activity's family needs. Before an order is made, the first callback given to `sell` picks the
 * price row or refuses. Once it is paid, the second raises the count, hands over the goods and
 * tells the page. Both work on the same counts in `bought`, kept by gift id.
 */
import { activeGiftTable } from '#core/tables/t_active_gift';
import type { Command } from '#net/records';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import type { ActivityType } from '#rules/activities/ActivityType';
import type { PayType } from '#rules/recharge/PayType';
import { RechargeConfig, type RechargeRewardType } from '#rules/recharge/RechargeConfig';
import { type Family, Refusal } from '../family';
import { during, page, runOfType } from './activities';
import { handOver, sell } from './purchases';

interface Packs<R> {
  type: ActivityType;
  /** What its packs are filed under, where that isn't its own number. */
  filed?: number;
  payType: PayType;
  product: RechargeRewardType;
  command: Command<R>;
  record(bought: Record<number, number>): R;
}

/** Packs for money while an activity runs, each a few times. Gifts and what is paid for them stand in the same order. */
export function sellPacks<R>(packs: Packs<R>): Pick<Family<unknown>, 'data' | 'day'> {
  const { type, payType, product, command, record } = packs;
  const bought = during<Record<number, number>>(`packs.${type}`, type, () => ({}));
  const { tellOf, page: told } = page(type, command, (session) => record(bought(session)));
  const gifts = () => activeGiftTable.where({ activeId: packs.filed ?? ActiveTemplateConfig.getIdBy(type) });
  sell(
    payType,
    (session, { productId }) => {
      runOfType(session, type);
      const place = gifts().findIndex(({ id }) => id === productId);
      // Answering nothing lets the next seller of the same pay type be asked; a refusal here would
      // end that search.
      if (place < 0) return undefined;
      if ((bought(session)[productId] ?? 0) >= gifts()[place]!.limit) throw new Refusal('BuyLimit');
      // Price rows count from 1: the third gift has place 2 and is paid by row 3.
      return RechargeConfig.getCfgByTypeAndNum(product, place + 1);
    },
    (session, order) => {
      const counts = bought(session);
      counts[order.productId] = (counts[order.productId] ?? 0) + 1;
      handOver(session, order, gifts().find(({ id }) => id === order.productId)!.rewards);
      tellOf(session);
    },
  );
  return told;
}
