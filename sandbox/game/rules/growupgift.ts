/*
 * Sells a gift pack that opens a list of goals, and pays the reward of a goal once the pack is
 * bought and the goal is done. The purchase and the claims share one state: the sale sets
 * isBought, and claims read it and work on got. After both, the player is told the new state.
 */
import { activeTemplateTable } from '#core/tables/t_active_template';
import { growUpGiftTable } from '#core/tables/t_grow_up_gift';
import { growUpGiftRewardTable } from '#core/tables/t_grow_up_gift_reward';
import { record } from '#net/records';
import { CMD_ACTIVE_GROW_UP_GIFT, SGrowUpGift } from '#protocol/giftpack';
import { ActivityType } from '#rules/activities/ActivityType';
import { PayType } from '#rules/recharge/PayType';
import { RechargeConfig } from '#rules/recharge/RechargeConfig';
import { type Family, Refusal, tell } from '../family';
import { claim, runOf } from '../goods/activities';
import { handOver, sell } from '../goods/purchases';
import type { Session } from '../Session';
import { hasDone } from './mission';

interface State {
  isBought: boolean;
  got: number[];
}

const infoOf = (session: Session): SGrowUpGift => {
  const { isBought, got } = session.of(growupgift);
  return record(SGrowUpGift, { isBuy: Number(isBought), get: [...got] });
};
const tellGift = (session: Session): void => session.push(CMD_ACTIVE_GROW_UP_GIFT, infoOf(session));

/** Bought once; its goals can be claimed after the sale, too. */
export const growupgift: Family<State> = {
  name: 'growupgift',
  start: () => ({ isBought: false, got: [] }),
  data: [tell(CMD_ACTIVE_GROW_UP_GIFT, infoOf)],
  calls: {
    'RPC_Active_Proxy.async_getGrowUpGiftReward': (session, _activeId, id) => {
      const { isBought, got } = session.of(growupgift);
      const row = growUpGiftRewardTable.all().find((each) => each.id === id);
      if (!row) throw new Refusal('RowMissing');
      // The purchase is part of the condition, so a finished goal cannot be claimed without it.
      claim(session, got, id, isBought && hasDone(session, row.goal), row.reward);
      tellGift(session);
    },
  },
};

// The first callback checks an order and names its price row, the second delivers it. A product or
// activity of another kind gives undefined, while an ended run or a second purchase is refused
// with an error.
sell(
  PayType.GrowUpGift,
  (session, { activeId, productId }) => {
    const pack = growUpGiftTable.where({ type: ActivityType.GrowUpGift }).find(({ id }) => id === productId);
    if (!pack || activeTemplateTable.get(activeId)?.type !== ActivityType.GrowUpGift) return undefined;
    if (!runOf(session, activeId)) throw new Refusal('ActivityEnded');
    if (session.of(growupgift).isBought) throw new Refusal('BuyLimit');
    return RechargeConfig.getCfgById(pack.rechargeId);
  },
  (session, order) => {
    const pack = growUpGiftTable.where({ type: ActivityType.GrowUpGift }).find(({ id }) => id === order.productId);
    // Set before tellGift, which would otherwise still send isBuy as 0.
    session.of(growupgift).isBought = true;
    handOver(session, order, pack?.rewards ?? '');
    tellGift(session);
  },
);
