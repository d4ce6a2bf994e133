/*
 * Sells packs to players who have won a hero of enough stars, with a limit per pack and day. One
 * daily period holds both the purchase counts and the mark that the offer was opened, and the page
 * is pushed after either changes. A purchase passes through the two callbacks at the end: the
 * first decides whether the product may be sold, the second counts it and hands over the goods.
 */
import { fiveStarHeroGiftTable } from '#core/tables/t_five_star_hero_gift';
import { record } from '#net/records';
import { CMD_FIVE_STAR_HERO_GIFT_DATA, SFiveStarHeroGift } from '#protocol/welfare';
import { WON_STARS } from '#rules/recharge/heroOffers';
import { PayType } from '#rules/recharge/PayType';
import { RechargeConfig, RechargeRewardType } from '#rules/recharge/RechargeConfig';
import { type Family, Refusal, tell } from '../family';
import { handOver, sell } from '../goods/purchases';
import { heroes } from '../people/heroes';
import type { Session } from '../Session';
import { dayOf } from '../time/calendar';
import { period } from '../time/periods';

interface Today {
  isOpened: boolean;
  /**
   * Keyed by gift id, not by the product id that an order carries.
   */
  bought: Record<number, number>;
}
const today = period<Today>({
  name: 'fivestarhero',
  start: ({ now }) => dayOf(now),
  first: () => ({ isOpened: false, bought: {} }),
});
const infoOf = (session: Session): SFiveStarHeroGift => {
  const { isOpened, bought } = today(session);
  return record(SFiveStarHeroGift, { todayOpened: isOpened, nums: { ...bought } });
};
const tellGifts = (session: Session): void => session.push(CMD_FIVE_STAR_HERO_GIFT_DATA, infoOf(session));

/** Packs for those who have won a five-star hero, shown once a day. */
export const fivestarhero: Family<object> = {
  name: 'fivestarhero',
  start: () => ({}),
  data: [tell(CMD_FIVE_STAR_HERO_GIFT_DATA, infoOf)],
  day: tellGifts,
  calls: {
    'RPC_FiveStarHero_Proxy.async_setTodayOpenedState': (session) => {
      today(session).isOpened = true;
      tellGifts(session);
    },
  },
};

/**
 * Goes from the product to its recharge row, and from that row's index to the gift. Either lookup
 * may fail, and the result is then undefined.
 */
const giftOf = (rowId: number) => {
  const row = RechargeConfig.getCfgByTypeAndId(RechargeRewardType.fiveStarHero, rowId);
  return fiveStarHeroGiftTable.all().find(({ id }) => id === row?.index);
};
sell(
  PayType.FiveStarHero,
  (session, { productId }) => {
    const gift = giftOf(productId);
    if (!gift) return undefined;
    const { best } = session.of(heroes);
    // One hero with enough stars will do; a player with no entries in `best` is refused.
    if (!Object.values(best).some((star) => star >= WON_STARS)) throw new Refusal('ConditionNotMet');
    // A pack not bought today counts as 0. With a limit of 2, the third purchase of the day is
    // refused.
    if ((today(session).bought[gift.id] ?? 0) >= gift.limit) throw new Refusal('BuyLimit');
    return RechargeConfig.getCfgById(productId);
  },
  (session, order) => {
    const gift = giftOf(order.productId)!;
    const { bought } = today(session);
    // Raised on delivery and not in the check above, so merely asking for a product doesn't use up
    // the limit.
    bought[gift.id] = (bought[gift.id] ?? 0) + 1;
    handOver(session, order, gift.rewards);
    tellGifts(session);
  },
);
