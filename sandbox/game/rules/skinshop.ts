import { type SkinShopRow, skinShopTable } from '#core/tables/t_skin_shop';
import { record } from '#net/records';
import { CMD_COMPLETE_SKIN, SCompleteSkin } from '#protocol/copyresult';
import { CMD_PLAYER_SKIN_SHOP_INFO, SSkinShopInfo } from '#protocol/shop';
import { ActivityType } from '#rules/activities/ActivityType';
import { CopyType } from '#rules/copies/CopyType';
import { isPerAttr, SHARE } from '#rules/heroes/AttrInfo';
import { SKIN_BONUSES, SKIN_TRIAL, skinsOnSale } from '#rules/heroes/skins';
import { PayType } from '#rules/recharge/PayType';
import { RechargeConfig, RechargeRewardType } from '#rules/recharge/RechargeConfig';
import { type Bonus, type Family, Refusal, tell } from '../family';
import { type Challenger, foes } from '../fights/battle';
import { enter, settle } from '../fights/copies';
import { findRun, runOfType } from '../goods/activities';
import { handOver, sell } from '../goods/purchases';
import { heroesChanged, heroOf } from '../people/heroes';
import { lineUpOf } from '../people/lineUps';
import type { Session } from '../Session';
import { handup } from './handup';

interface State {
  /** Of those for one hero, the last is worn. */
  owned: number[];
}
/** Bosses of the campaign, by checkpoint. */
const BOSS = 101000;
/** In a trial the hero has this star at least. */
const TRIAL_STARS = 6;
/** How far along the own way its foe waits: the next boss wins against a party that lends a place to somebody bare. */
const TRIAL_SHARE = 0.8;
const HUNDREDTHS = 100;

function infoOf(session: Session): SSkinShopInfo {
  const run = findRun(session, ActivityType.SkinShop);
  const { owned } = session.of(skinshop);
  return record(SSkinShopInfo, {
    skinInfo: Object.fromEntries(run ? skinsOnSale().map(({ id }) => [id, owned.includes(id)]) : []),
    closeDate: run?.endDt ?? 0,
  });
}
const tellShop = (session: Session): void => session.push(CMD_PLAYER_SKIN_SHOP_INFO, infoOf(session));
const skinOf = (id: number): SkinShopRow => {
  const row = skinsOnSale().find((each) => each.id === id);
  if (!row) throw new Refusal('RowMissing');
  return row;
};

/** The hero wears it from now on. A present doesn't cover what was bought: nobody could put that on again. */
export function gainSkin(session: Session, id: number): void {
  const { owned } = session.of(skinshop);
  if (skinsOnSale().some((each) => each.id === id)) owned.push(id);
  else owned.unshift(id);
  heroesChanged(session);
  tellShop(session);
}

/** The party with the hero in the skin; one of them makes room if the hero isn't in it. */
function trialParty(session: Session, { id, heroId }: SkinShopRow): Challenger[] {
  const party = lineUpOf(session, CopyType.MainLine);
  const own = party.find((hero) => hero.heroId === heroId);
  const level = Math.max(...party.map((hero) => hero.level));
  const star = Math.max(TRIAL_STARS, own?.star ?? 0);
  const place = own?.place ?? party.at(-1)?.place ?? 1;
  return [...party.filter((hero) => hero.place !== place), { heroId, level, star, place, skin: id }];
}

/** Other clothes for heroes, sold at times. They make their heroes a little stronger, too. */
export const skinshop: Family<State> = {
  name: 'skinshop',
  start: () => ({ owned: [] }),
  data: [tell(CMD_PLAYER_SKIN_SHOP_INFO, infoOf)],
  day: tellShop,
  bonus(session, { heroId }) {
    const worn = skinShopTable.pick(session.of(skinshop).owned).filter((row) => row.heroId === heroId);
    return worn.flatMap(() =>
      SKIN_BONUSES.map(([code, percent]): Bonus => [isPerAttr(code) ? 0 : SHARE, code, percent * HUNDREDTHS]),
    );
  },
  skin: (session, { heroId }) =>
    skinShopTable.pick(session.of(skinshop).owned).findLast((row) => row.heroId === heroId)?.id ?? 0,
  calls: {
    'RPC_Game_Proxy.async_equipHeroSkin': (session, roleId, id) => {
      const state = session.of(skinshop);
      const isOwn = state.owned.includes(id) && skinShopTable.get(id)?.heroId === heroOf(session, roleId).heroId;
      if (!isOwn) throw new Refusal('ConditionNotMet');
      state.owned = [...state.owned.filter((each) => each !== id), id];
      heroesChanged(session);
    },
    'RPC_ShopSkin_Proxy.async_heroSkillFight': (session, id) => {
      const row = skinOf(id);
      runOfType(session, ActivityType.SkinShop);
      const foe = foes(BOSS + Math.ceil(session.of(handup).checkpoint * TRIAL_SHARE));
      enter(session, SKIN_TRIAL, { foe, own: trialParty(session, row), isFree: true });
    },
  },
};
settle(CopyType.SkinTrial, CMD_COMPLETE_SKIN, () => new SCompleteSkin());

sell(
  PayType.SkinShop,
  (session, { productId }) => {
    const { id } = skinOf(productId);
    runOfType(session, ActivityType.SkinShop);
    if (session.of(skinshop).owned.includes(id)) throw new Refusal('BuyLimit');
    return RechargeConfig.getCfgByTypeAndNum(RechargeRewardType.skinShop, id);
  },
  (session, order) => {
    gainSkin(session, order.productId);
    handOver(session, order, skinShopTable.get(order.productId)!.rewards);
  },
);
