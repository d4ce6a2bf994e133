/*
 * Sells or gives away gifts in which the player picks two of the items. A pick is checked and
 * stored first; the gift is then obtained either through claimCustomGift, if it has no price, or
 * through the purchase registered at the end. Both ways build the contents with goodsOf and finish
 * with take, which marks the gift as taken and tells the client.
 */
import { activeTemplateTable } from '#core/tables/t_active_template';
import { type GrowUpGiftRow, growUpGiftTable } from '#core/tables/t_grow_up_gift';
import { record } from '#net/records';
import { CMD_ACTIVE_CUSTOM_GIFT, SCustomGift } from '#protocol/giftpack';
import { SIntIntPair } from '#protocol/value';
import { ActivityType } from '#rules/activities/ActivityType';
import { type Reward, readRewards } from '#rules/items/rewardText';
import { PayType } from '#rules/recharge/PayType';
import { RechargeConfig } from '#rules/recharge/RechargeConfig';
import { type Family, Refusal, tell } from '../../family';
import { runOfType } from '../../goods/activities';
import { give } from '../../goods/bag';
import { handOver, sell } from '../../goods/purchases';
import type { Session } from '../../Session';

/** The two items that were picked for each gift. */
type Picks = Record<number, number[]>;
interface State {
  /**
   * May be overwritten by a new choice at any time until the gift is taken.
   */
  picked: Picks;
  taken: Picks;
}

const infoOf = (session: Session): SCustomGift =>
  record(SCustomGift, {
    buyGift: Object.fromEntries(
      Object.entries(session.of(customgifts).taken).map(([id, [first, second]]) => [
        id,
        record(SIntIntPair, { first, second }),
      ]),
    ),
  });

/**
 * Gives undefined for an id that is no custom gift, so that each caller can decide what this
 * means, but throws when the gift was already taken.
 */
function giftOf(session: Session, id: number): GrowUpGiftRow | undefined {
  const row = growUpGiftTable.where({ type: ActivityType.CustomGifts }).find((each) => each.id === id);
  if (!row) return undefined;
  runOfType(session, ActivityType.CustomGifts);
  if (session.of(customgifts).taken[id]) throw new Refusal('BuyLimit');
  return row;
}
/** What a gift brings with these picks; one that isn't offered there is refused. */
function goodsOf({ rewards, choice1, choice2 }: GrowUpGiftRow, picks: readonly number[] = []): Reward[] {
  // The order of the picks matters: the first must come from choice1, the second from choice2.
  // Only the id is matched, so the count comes from the table. Without stored picks nothing
  // matches and the gift is refused.
  const chosen = [choice1, choice2].map((list, i) => readRewards(list).find(({ id }) => id === picks[i]));
  if (!chosen[0] || !chosen[1]) throw new Refusal('ConditionNotMet');
  return [...readRewards(rewards), chosen[0], chosen[1]];
}
function take(session: Session, id: number, picks: number[]): void {
  session.of(customgifts).taken[id] = picks;
  session.push(CMD_ACTIVE_CUSTOM_GIFT, infoOf(session));
}

/** Gifts of which two parts are the player's own choice, each once. */
export const customgifts: Family<State> = {
  name: 'customgifts',
  start: () => ({ picked: {}, taken: {} }),
  data: [tell(CMD_ACTIVE_CUSTOM_GIFT, infoOf)],
  calls: {
    'RPC_Active_Proxy.async_chooseCustomGift': (session, _activeId, id, first, second) => {
      const row = giftOf(session, id);
      if (!row) throw new Refusal('RowMissing');
      // Called only for its refusal, so that picks which aren't offered never reach the state.
      goodsOf(row, [first, second]);
      session.of(customgifts).picked[id] = [first, second];
    },
  },
};
/** Claims the one that is free; false when the activity is another one. */
export function claimCustomGift(session: Session, activeId: number, id: number): boolean {
  // The false lets async_getTimedFreeGift go on with its own gifts, as both share one call.
  if (activeTemplateTable.get(activeId)?.type !== ActivityType.CustomGifts) return false;
  const row = giftOf(session, id);
  if (!row) throw new Refusal('RowMissing');
  if (row.price) throw new Refusal('BadParameter');
  const picks = session.of(customgifts).picked[id];
  give(session, goodsOf(row, picks));
  // The picks can't be undefined here, since goodsOf would have thrown before anything was given.
  take(session, id, picks!);
  return true;
}

sell(
  PayType.GrowUpGift,
  (session, order) => {
    // Optional gifts are registered under the same PayType in recharge.ts; each side answers
    // undefined for activities of another type.
    if (activeTemplateTable.get(order.activeId)?.type !== ActivityType.CustomGifts) return undefined;
    const row = giftOf(session, order.productId);
    if (!row?.price) return undefined;
    // The picks are fixed in the order. If the player chooses anew before the delivery, the goods
    // are still those that were ordered.
    order.chosen = session.of(customgifts).picked[row.id];
    goodsOf(row, order.chosen);
    return RechargeConfig.getCfgById(row.rechargeId);
  },
  (session, order) => {
    // Looked up without giftOf, so that an activity which ends after the order doesn't hold back
    // the delivery.
    const row = growUpGiftTable.where({ type: ActivityType.CustomGifts }).find(({ id }) => id === order.productId)!;
    handOver(session, order, goodsOf(row, order.chosen));
    take(session, row.id, order.chosen!);
  },
);
