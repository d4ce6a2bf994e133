import { activeGiftTable } from '#core/tables/t_active_gift';
import { activeTemplateTable } from '#core/tables/t_active_template';
import { record } from '#net/records';
import { CMD_ACTIVE_FREE_HERO, CMD_ACTIVE_HERO_BUY, SFreeHero } from '#protocol/fund';
import { SIntIntMap } from '#protocol/value';
import { ActiveTemplateConfig } from '#rules/activities/ActiveTemplateConfig';
import { readRewards } from '#rules/items/rewardText';
import { FREE_HERO, HERO_SALE, heroOnSale, SALE_SEEN } from '#rules/recharge/heroOffers';
import { PayType } from '#rules/recharge/PayType';
import { RechargeConfig } from '#rules/recharge/RechargeConfig';
import { runOf, runOfType } from '../activities';
import { type Family, Refusal, tell } from '../family';
import { giveHero } from '../heroes';
import { handOver, sell } from '../purchases';
import type { Session } from '../Session';

interface State {
  hasHero: boolean;
  /** Heroes for money that were bought, and under 0 whether the offer was looked at. */
  sale: Record<number, number>;
}
const freeInfo = (session: Session): SFreeHero => record(SFreeHero, { isGetHero: session.of(heroexperience).hasHero });
const saleInfo = (session: Session): SIntIntMap => record(SIntIntMap, { maps: { ...session.of(heroexperience).sale } });

/** A hero for each newcomer, and one for money. */
export const heroexperience: Family<State> = {
  name: 'heroexperience',
  start: () => ({ hasHero: false, sale: {} }),
  data: [tell(CMD_ACTIVE_FREE_HERO, freeInfo), tell(CMD_ACTIVE_HERO_BUY, saleInfo)],
  calls: {
    'RPC_Active_Proxy.async_getFreeHeroOrSkin': (session, activeId) => {
      const state = session.of(heroexperience);
      if (activeTemplateTable.get(activeId)?.type !== FREE_HERO) throw new Refusal('RowMissing');
      if (!runOf(session, activeId)) throw new Refusal('ActivityEnded');
      if (state.hasHero) throw new Refusal('RewardTaken');
      giveHero(session, Number.parseInt(ActiveTemplateConfig.getContent1(FREE_HERO), 10));
      state.hasHero = true;
      session.push(CMD_ACTIVE_FREE_HERO, freeInfo(session));
    },
    'RPC_Active_Proxy.async_setHeroBuyRedPoint': (session) => {
      session.of(heroexperience).sale[SALE_SEEN] = 1;
      session.push(CMD_ACTIVE_HERO_BUY, saleInfo(session));
    },
  },
};

sell(
  PayType.Hero,
  (session, { productId }) => {
    const run = runOfType(session, HERO_SALE);
    const pack = activeGiftTable.where({ activeId: run.config_id }).find(({ id }) => id === productId);
    if (!pack) return undefined;
    if (session.of(heroexperience).sale[pack.id]) throw new Refusal('BuyLimit');
    return RechargeConfig.getCfgByTypeAndRecharge(HERO_SALE, pack.price * 10);
  },
  (session, order) => {
    const pack = activeGiftTable.get(order.productId)!;
    // the card of the hero is the hero itself
    giveHero(session, heroOnSale(pack));
    handOver(session, order, readRewards(pack.rewards).slice(1));
    session.of(heroexperience).sale[pack.id] = 1;
    session.push(CMD_ACTIVE_HERO_BUY, saleInfo(session));
  },
);
