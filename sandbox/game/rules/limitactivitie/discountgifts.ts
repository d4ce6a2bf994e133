/*
 * Sets up the sale of cheap packs in a limited activity by handing its types and its message to
 * sellPacks, whose result is spread into the family. It keeps no state of its own.
 */
import { record } from '#net/records';
import { CMD_ACTIVE_LIMIT_DISCOUNT_GIFT, SLimitedTimeDiscountGift } from '#protocol/giftpack';
import { ActivityType } from '#rules/activities/ActivityType';
import { PayType } from '#rules/recharge/PayType';
import { RechargeRewardType } from '#rules/recharge/RechargeConfig';
import type { Family } from '../../family';
import { sellPacks } from '../../goods/packs';

/** Packs for little money, each once in a run. */
export const discountgifts: Family<object> = {
  name: 'discountgifts',
  start: () => ({}),
  ...sellPacks({
    type: ActivityType.DiscountGifts,
    filed: ActivityType.DiscountGifts,
    payType: PayType.LimitDiscountGift,
    product: RechargeRewardType.limitDiscountGift,
    command: CMD_ACTIVE_LIMIT_DISCOUNT_GIFT,
    // The client wants only a yes for each pack bought, so the counts are dropped and just the ids
    // kept.
    record: (bought) =>
      record(SLimitedTimeDiscountGift, {
        gift_Infos: Object.fromEntries(Object.keys(bought).map((id) => [id, true])),
      }),
  }),
};
