/*
 * Gives a free hero once, a free skin once to those who have that hero and have stayed long
 * enough, and sells further heroes for money. The free gifts come through one call, which tells
 * them apart by the type of the activity. A purchase goes through the two functions handed to
 * sell: the first finds the price or refuses, the second delivers. All of them share one state,
 * and each change is pushed to the client after it is stored.
 */
import { activeGiftTable } from '#core/tables/t_active_gift';
import { activeTemplateTable } from '#core/tables/t_active_template';
import { record } from '#net/records';
import { CMD_ACTIVE_FREE_HERO, CMD_ACTIVE_FREE_SKIN, CMD_ACTIVE_HERO_BUY, SFreeHero, SFreeSkin } from '#protocol/fund';
import { SIntIntMap } from '#protocol/value';
import { ActivityType } from '#rules/activities/ActivityType';
import { readRewards } from '#rules/items/rewardText';
import { heroOnSale, SALE_SEEN, SKIN_DAY } from '#rules/recharge/heroOffers';
import { PayType, YUAN } from '#rules/recharge/PayType';
import { RechargeConfig } from '#rules/recharge/RechargeConfig';
import { type Family, Refusal, tell } from '../family';
import { runOf, runOfType } from '../goods/activities';
import { handOver, sell } from '../goods/purchases';
import { giveHero } from '../people/heroes';
import type { Session } from '../Session';
import { dayNumber } from '../time/calendar';
import { gainSkin } from './skinshop';

interface State {
  hasHero: boolean;
  hasSkin: boolean;
  /** Bought hero offers; under 0 stands whether the offer was looked at. */
  sale: Record<number, number>;
}
/**
 * The day of creation is day 1: created on day 103 and asked on day 105, a player is at 105 - 103
 * + 1 = 3.
 */
const roleDay = ({ now, player }: Session): number => dayNumber(now) - dayNumber(player.created) + 1;
const freeInfo = (session: Session): SFreeHero => record(SFreeHero, { isGetHero: session.of(heroexperience).hasHero });
const skinInfo = (session: Session): SFreeSkin => record(SFreeSkin, { isGetSkin: session.of(heroexperience).hasSkin });
/**
 * The message gets a copy of the map, so later purchases do not change a record that was already
 * made.
 */
const saleInfo = (session: Session): SIntIntMap => record(SIntIntMap, { maps: { ...session.of(heroexperience).sale } });

/** A hero for each newcomer with clothes for those who stay, and one for money. */
export const heroexperience: Family<State> = {
  name: 'heroexperience',
  start: () => ({ hasHero: false, hasSkin: false, sale: {} }),
  data: [
    tell(CMD_ACTIVE_FREE_HERO, freeInfo),
    tell(CMD_ACTIVE_FREE_SKIN, skinInfo),
    tell(CMD_ACTIVE_HERO_BUY, saleInfo),
  ],
  calls: {
    'RPC_Active_Proxy.async_getFreeHeroOrSkin': (session, activeId) => {
      const state = session.of(heroexperience);
      // An unknown activity id leaves the type undefined, which the next check refuses like a
      // wrong type.
      const { type, content = '' } = activeTemplateTable.get(activeId) ?? {};
      if (type !== ActivityType.FreeHero && type !== ActivityType.FreeSkin) throw new Refusal('RowMissing');
      if (!runOf(session, activeId)) throw new Refusal('ActivityEnded');
      if (type === ActivityType.FreeSkin) {
        // The skin needs the free hero to have been claimed here; owning the same hero from
        // elsewhere does not count.
        if (!state.hasHero || roleDay(session) < SKIN_DAY) throw new Refusal('ConditionNotMet');
        if (state.hasSkin) throw new Refusal('RewardTaken');
        state.hasSkin = true;
        gainSkin(session, Number(content));
        session.push(CMD_ACTIVE_FREE_SKIN, skinInfo(session));
        return;
      }
      if (state.hasHero) throw new Refusal('RewardTaken');
      // For both gifts the content of the activity row is a plain id: of the skin above, of the
      // hero here.
      giveHero(session, Number.parseInt(content, 10));
      state.hasHero = true;
      session.push(CMD_ACTIVE_FREE_HERO, freeInfo(session));
    },
    'RPC_Active_Proxy.async_setHeroBuyRedPoint': (session) => {
      // The mark lives in the same map as the purchases, under a key below 0, so it cannot collide
      // with a pack id.
      session.of(heroexperience).sale[SALE_SEEN] = 1;
      session.push(CMD_ACTIVE_HERO_BUY, saleInfo(session));
    },
  },
};

sell(
  PayType.Hero,
  (session, { productId }) => {
    const run = runOfType(session, ActivityType.HeroSale);
    // The pack must belong to the sale that runs now. A pack of another sale is not found, and the
    // undefined result offers no price for it.
    const pack = activeGiftTable.where({ activeId: run.config_id }).find(({ id }) => id === productId);
    if (!pack) return undefined;
    if (session.of(heroexperience).sale[pack.id]) throw new Refusal('BuyLimit');
    return RechargeConfig.getCfgByTypeAndRecharge(ActivityType.HeroSale, pack.price * YUAN);
  },
  (session, order) => {
    // The price function has found this pack before an order is made, so the row is taken as
    // present.
    const pack = activeGiftTable.get(order.productId)!;
    // the item that stands for the hero is replaced by the hero
    giveHero(session, heroOnSale(pack));
    // The first reward is the item that stands for the hero, so only the rest is handed over.
    // Without the slice the player would get both.
    handOver(session, order, readRewards(pack.rewards).slice(1));
    // Any value other than 0 blocks a second purchase in the price function above.
    session.of(heroexperience).sale[pack.id] = 1;
    session.push(CMD_ACTIVE_HERO_BUY, saleInfo(session));
  },
);
