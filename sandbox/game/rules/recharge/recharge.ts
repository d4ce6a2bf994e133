/*
 * Handles three kinds of offers around spending: one-time VIP gifts, the packs of the privilege
 * shop and the optional growth packs. Each purchase follows the same path: refusals first, then
 * payment and goods, then the count in the state, and last a message built from that new state.
 * Packs for diamonds go through a direct call, while packs for money go through sell, whose first
 * function checks the order and finds its price entry and whose second delivers. The family also
 * turns the VIP level into hero bonuses.
 */
import { activeTemplateTable } from '#core/tables/t_active_template';
import { growUpGiftTable } from '#core/tables/t_grow_up_gift';
import { type RechargePrivilegeShopRow, rechargePrivilegeShopTable } from '#core/tables/t_recharge_privilege_shop';
import { record } from '#net/records';
import { CMD_ACTIVE_GROW_UP_OPTIONAL_GIFT } from '#protocol/giftpack';
import { CMD_RECHARGE_PRIVILEGE_SHOP_DATA, SRechargePrivilegeShop } from '#protocol/recharge';
import { SIntIntMap } from '#protocol/value';
import { ActivityType } from '#rules/activities/ActivityType';
import { MoneyId } from '#rules/player/MoneyId';
import { PayType } from '#rules/recharge/PayType';
import { PriceKind, priceOf } from '#rules/recharge/privilegePacks';
import { RechargeConfig, RechargeRewardType } from '#rules/recharge/RechargeConfig';
import { VipConfig, vipGiftOf } from '#rules/recharge/VipConfig';
import { type Bonus, type Family, Refusal, tell } from '../../family';
import { runOf } from '../../goods/activities';
import { give, pay } from '../../goods/bag';
import { type Bought, boughtOf, countBought, handOver, sell } from '../../goods/purchases';
import { tellVip, vipOf } from '../../people/player';
import type { Session } from '../../Session';
import { dayNumber } from '../../time/calendar';

interface State {
  /**
   * The levels whose gift was bought. Nothing here resets them, so each gift can be had once.
   */
  vipGifts: number[];
  /**
   * Purchases counted by period, kept apart from the optional packs because the ids come from
   * different tables.
   */
  packs: Bought;
  optional: Bought;
  /** By privilege the day on which it ends. */
  privileges: Record<number, number>;
}
/**
 * The stored end day itself no longer counts. Bought on day 100, a privilege ends on day 130 and
 * is held from day 100 to day 129, which makes 30 days.
 */
const PRIVILEGE_DAYS = 30;

/** Whether a privilege of the privilege shop is held. */
export const hasPrivilege = (session: Session, type: number): boolean =>
  (session.of(recharge).privileges[type] ?? 0) > dayNumber(session.now);

/** Whether a pack of the privilege shop was bought in its period. */
export const isPackBought = (session: Session, id: number): boolean =>
  boughtOf(session, session.of(recharge).packs, id, rechargePrivilegeShopTable.get(id)!.limitPeriod) > 0;

const shopOf = (session: Session): SRechargePrivilegeShop => {
  const { privileges } = session.of(recharge);
  // Only packs bought in their current period are listed; one that is absent can be bought.
  const bought = rechargePrivilegeShopTable.all().filter(({ id }) => isPackBought(session, id));
  return record(SRechargePrivilegeShop, {
    buyState: Object.fromEntries(bought.map(({ id }) => [id, true])),
    privilegeTotalDays: privileges,
  });
};
const tellShop = (session: Session): void => session.push(CMD_RECHARGE_PRIVILEGE_SHOP_DATA, shopOf(session));

/** A pack that is still to be had in its period. */
function packOf(session: Session, id: number): RechargePrivilegeShopRow {
  const row = rechargePrivilegeShopTable.get(id);
  if (!row) throw new Refusal('RowMissing');
  if (isPackBought(session, id)) throw new Refusal('BuyLimit');
  return row;
}
function take(session: Session, { id, limitPeriod, privilegesList }: RechargePrivilegeShopRow): void {
  const state = session.of(recharge);
  countBought(session, state.packs, id, limitPeriod);
  // The later of today and the old end is the base. With an end at day 130, buying again on day
  // 110 gives 160, while buying on day 140 gives 170 and not 160, so days without the privilege
  // aren't charged.
  const today = dayNumber(session.now);
  // a privilege that is still running is extended
  for (const type of privilegesList)
    state.privileges[type] = Math.max(today, state.privileges[type] ?? 0) + PRIVILEGE_DAYS;
  // Sent last, so that the message holds both the new count and the new end days.
  tellShop(session);
}

const optionalOf = (session: Session): SIntIntMap => {
  const { optional } = session.of(recharge);
  // Lists every optional pack, also those that weren't bought, each counted in its own period.
  const counts = growUpGiftTable
    .where({ type: ActivityType.OptionalGifts })
    .map(({ id, limitPeriod }) => [id, boughtOf(session, optional, id, limitPeriod)]);
  return record(SIntIntMap, { maps: Object.fromEntries(counts) });
};

/** What VIP levels bring, the privilege shop, and the packs for those who grow. */
export const recharge: Family<State> = {
  name: 'recharge',
  start: () => ({ vipGifts: [], packs: {}, optional: {}, privileges: {} }),
  data: [tell(CMD_RECHARGE_PRIVILEGE_SHOP_DATA, shopOf), tell(CMD_ACTIVE_GROW_UP_OPTIONAL_GIFT, optionalOf)],
  // A new day can begin a new period for packs and end privileges without any action of the
  // player, so both messages are sent again.
  day(session) {
    tellShop(session);
    session.push(CMD_ACTIVE_GROW_UP_OPTIONAL_GIFT, optionalOf(session));
  },
  common(session) {
    const level = vipOf(session);
    // Without a VIP level there is no column to read in the rows below.
    if (!level) return [];
    return VipConfig.getVipCfg()
      .filter((row) => VipConfig.isVipAttr(row))
      .flatMap((row): Bonus[] => {
        // Each attribute row has one column per VIP level, and only that of the current level is
        // read, so its value must already include what lower levels bring.
        const { attrGroup = 0, attrName, value = 0 } = VipConfig.getVipAttr(String(row[level]));
        return [[attrGroup, Number(attrName), value]];
      });
  },
  // Hands out the stored list itself, not a copy; whoever reads it must not change it.
  vipGifts: (session) => session.of(recharge).vipGifts,
  calls: {
    'RPC_Vip_Proxy.async_buyVipGift': (session, level) => {
      const state = session.of(recharge);
      const gift = vipGiftOf(level);
      if (!gift) throw new Refusal('RowMissing');
      // The gifts of lower levels stay available: at VIP 5 the gift of level 3 can still be
      // bought, but not that of level 6.
      if (vipOf(session) < level) throw new Refusal('VipTooLow', String(level));
      if (state.vipGifts.includes(level)) throw new Refusal('BuyLimit');
      pay(session, [{ id: MoneyId.diamond, count: gift.price }]);
      give(session, gift.items);
      state.vipGifts.push(level);
      tellVip(session);
    },
    'RPC_RechargePrivilegeShop_Proxy.async_buyPrivilegeByDiamond': (session, id) => {
      const row = packOf(session, id);
      // An amount of 0 goes through whatever its kind, so a free pack is claimed by this call and
      // costs 0 diamonds.
      const { kind, amount } = priceOf(row);
      // packs for money are paid at the till
      if (kind === PriceKind.Money && amount) throw new Refusal('BadParameter');
      pay(session, [{ id: MoneyId.diamond, count: amount }]);
      give(session, row.rewards);
      take(session, row);
    },
  },
};

sell(
  PayType.PrivilegeShop,
  (session, { productId }) => {
    // Throws if the pack was already bought in its period, so the order is refused before any
    // money is asked for.
    const row = packOf(session, productId);
    return priceOf(row).kind === PriceKind.Money
      ? RechargeConfig.getCfgByTypeAndIndex(RechargeRewardType.privilegeShop, productId)
      : undefined;
  },
  (session, order) => {
    // Read straight from the table, as packOf would refuse; the limit was already checked with the
    // order.
    const row = rechargePrivilegeShopTable.get(order.productId)!;
    handOver(session, order, row.rewards);
    take(session, row);
  },
);

const packs = () => growUpGiftTable.where({ type: ActivityType.OptionalGifts });
sell(
  PayType.GrowUpGift,
  (session, { activeId, productId }) => {
    // Custom gifts use the same PayType, and their orders are left to customgifts.ts by answering
    // undefined.
    if (activeTemplateTable.get(activeId)?.type !== ActivityType.OptionalGifts) return undefined;
    if (!runOf(session, activeId)) throw new Refusal('ActivityEnded');
    const pack = packs().find(({ id }) => id === productId);
    if (!pack) return undefined;
    // Unlike the packs of the privilege shop these may be bought several times: with a limit of 2,
    // counts 0 and 1 pass and 2 is refused.
    if (boughtOf(session, session.of(recharge).optional, pack.id, pack.limitPeriod) >= pack.limit)
      throw new Refusal('BuyLimit');
    return RechargeConfig.getCfgById(pack.rechargeId);
  },
  (session, order) => {
    const pack = packs().find(({ id }) => id === order.productId)!;
    handOver(session, order, pack.rewards);
    // Counted before the message is built, or the client would be told the old count.
    countBought(session, session.of(recharge).optional, pack.id, pack.limitPeriod);
    session.push(CMD_ACTIVE_GROW_UP_OPTIONAL_GIFT, optionalOf(session));
  },
);
