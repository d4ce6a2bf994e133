/*
 * Sells goods for what players own and keeps each player's offers, purchase counts and refreshes
 * per shop. `buy`, `refresh`, `day` and `recordOf` reach a shop through `shopOf`, which makes it
 * on first use and credits free refreshes that have come due. A purchase or refresh makes its
 * checks, then takes the payment, changes the shop and pushes its new record. For free refreshes
 * that come later, `remind` notes one time per player in the shared `ends`; `next` names the
 * earliest of them, and `due` tells those players and notes their next time.
 */
import { serverConstTable } from '#core/tables/t_server_const';
import { type ShopRow, shopTable } from '#core/tables/t_shop';
import type { ShopSellRow } from '#core/tables/t_shop_sell';
import { record } from '#net/records';
import { CMD_PLAYER_SHOP, CMD_SHOPS_INFO, SPlayerShop, SShopItem, SShopsInfo } from '#protocol/shop';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { Deed } from '#rules/missions/Deed';
import { isOffered, MOST_AT_ONCE, piecesOf, ShopCode, ShopConfig } from '#rules/shops/ShopConfig';
import { type Family, Refusal, tell } from '../family';
import { vipOf } from '../people/player';
import type { Session } from '../Session';
import { DAY, dayOf, HOUR, openDay } from '../time/calendar';
import type { World } from '../World';
import { give, pay } from './bag';
import { type Bought, boughtOf, countBought, PERIODS } from './purchases';

/** Goods that a changing shop lays out at a time. */
const LAID_OUT: Record<number, number> = {
  [ShopCode.Skills]: 9,
  [ShopCode.Lucky]: 9,
  [ShopCode.TreasureSeeking]: 6,
  [ShopCode.CrossArena]: 6,
};

interface Shop {
  /** Sell ids on offer, where they change. */
  goods: number[];
  /** By sell id. */
  bought: Bought;
  /**
   * Free refreshes left. Once they are back at the row's full number, `next` is 0 and nothing is
   * being waited for, except in the shop that renews itself.
   */
  free: number;
  /** When the next free refresh comes. */
  next: number;
  /**
   * Refreshes since the last new day, free and paid alike; the row's `most` limits them.
   */
  times: number;
}
/**
 * By shop code.
 */
type State = Record<number, Shop>;
interface Shared {
  /** When a player's page has to hear of a free refresh. */
  ends: Record<number, number>;
}

declare module '../family' {
  interface Family<Own, Shared> {
    /** Whether the player hasn't come far enough for something that a shop offers. */
    withholds?(session: Session, sell: ShopSellRow): boolean;
  }
}

const changes = ({ code }: ShopRow): boolean => code in LAID_OUT;
/**
 * Such a shop is laid out anew each day. Its free refreshes are neither used nor told, and its
 * `next` is the start of the coming day.
 */
const renewsItself = (code: number): boolean => code === ShopCode.TreasureSeeking;
/**
 * A row without refreshes gets 0 for both; a `most` of 0 means that there is no daily limit, not
 * that none is allowed.
 */
const refreshesOf = ({ refreshesList: [refreshes] }: ShopRow): { free: number; most: number } =>
  refreshes ?? { free: 0, most: 0 };
const pause = (): number => (serverConstTable.get('ShopRefresh')?.value ?? 8) * HOUR;

/**
 * Reading a shop can change it: the first look lays out goods, and later ones may add free
 * refreshes. Whoever needs the count from before must take it from the state first, as `due` does.
 */
function shopOf(session: Session, row: ShopRow): Shop {
  const state = session.of(shops);
  let shop = state[row.code];
  if (!shop) {
    shop = { goods: [], bought: {}, free: refreshesOf(row).free, next: 0, times: 0 };
    state[row.code] = shop;
    if (changes(row)) layOut(session, row, shop);
  }
  if (renewsItself(row.code)) shop.next = dayOf(session.now) + DAY;
  else gainFree(session, row, shop);
  return shop;
}
/** Free refreshes come back one at a time. */
function gainFree(session: Session, row: ShopRow, shop: Shop): void {
  const { free: most } = refreshesOf(row);
  // Counts on from the time that was due, not from now, so being away costs nothing. With 3 at
  // most, 0 left, `next` at 8:00 and a pause of 8 hours, a look at 17:00 adds two and sets `next`
  // to midnight.
  while (shop.free < most && shop.next <= session.now) {
    shop.free++;
    shop.next = shop.free < most ? shop.next + pause() : 0;
  }
}
/** The level that equipment needs; 0 for all other goods. */
const wornFrom = ({ itemId }: ShopSellRow): number => {
  const item = new ItemData(itemId);
  return ItemUtil.isEquip(item) ? item.level : 0;
};
/** What a changing shop may lay out: of equipment only the best that the player can wear by now. */
function offersOf(session: Session, { code, level }: ShopRow): ShopSellRow[] {
  const rows = ShopConfig.getSellsByCode(code).filter((each) => isOffered(each, openDay(session)));
  // Below the shop's own level a player counts as having just reached it, so the goods suit the
  // moment when the shop opens to them.
  const worn = rows.map(wornFrom).filter((from) => from <= Math.max(level, session.player.level));
  // Equipment for levels 8, 30 and 50 at player level 45 leaves only 30; goods that aren't
  // equipment have 0 and stay. If everything is out of reach, the maximum of nothing is -Infinity,
  // which fits no row.
  return rows.filter((row) => [0, Math.max(...worn)].includes(wornFrom(row)));
}
/**
 * Purchases under a daily, weekly or monthly limit stay counted, so a refresh doesn't open such a
 * limit again before its time.
 */
function layOut(session: Session, row: ShopRow, shop: Shop): void {
  const rows = offersOf(session, row);
  const left = rows.map(({ sellId }) => sellId);
  shop.goods = [];
  // Each id drawn is taken out of `left`, so nothing is laid out twice. With fewer ids than places
  // the shop just stays smaller.
  while (left.length && shop.goods.length < LAID_OUT[row.code]!)
    shop.goods.push(...left.splice(session.roll(left.length), 1));
  // a limit without a period holds until the goods change
  for (const { sellId, limitPeriod } of rows) if (!PERIODS[limitPeriod]) delete shop.bought[sellId];
}

/** A shop with fixed goods tells only of those that were bought. Slots count from 1. */
function recordOf(session: Session, row: ShopRow): SPlayerShop {
  const shop = shopOf(session, row);
  // Number keys come in rising order, so slots in a fixed shop can move: with only 7 bought it has
  // slot 1, and once 5 is bought too, 7 has slot 2.
  const ids = changes(row) ? shop.goods : Object.keys(shop.bought).map(Number);
  const goods: SPlayerShop['goods'] = {};
  for (const [i, itemId] of ids.entries()) {
    const sell = ShopConfig.getShopSellById(itemId);
    // Skipping leaves a gap instead of moving the rest up, so the slots still match the places in
    // `shop.goods` that `buy` looks at.
    if (!sell) continue;
    const bought = boughtOf(session, shop.bought, itemId, sell.limitPeriod);
    goods[i + 1] = record(SShopItem, { itemId, bought });
  }
  return record(SPlayerShop, {
    shopCode: row.code,
    goods,
    refresh_free: renewsItself(row.code) ? 0 : shop.free,
    next_free_time: shop.next,
    refresh_times: shop.times,
  });
}
const allOf = (session: Session): SShopsInfo =>
  record(SShopsInfo, { shops: Object.fromEntries(shopTable.all().map((row) => [row.code, recordOf(session, row)])) });

/** Sells something, after the same checks that the page has made. */
function buy(session: Session, sell: ShopSellRow | undefined, num: number, slot = 0): void {
  const row = sell && shopTable.get(sell.shopCode);
  if (!sell || !row) throw new Refusal('RowMissing');
  // A negative number would turn the price into a gain, and a fraction would break the counts, so
  // both end here before anything is multiplied.
  if (!Number.isInteger(num) || num < 1 || num > MOST_AT_ONCE) throw new Refusal('BadParameter');
  if (session.player.level < row.level) throw new Refusal('LevelTooLow', String(row.level));
  const shop = shopOf(session, row);
  // In a changing shop a slot has to hold exactly these goods; slot 0 means that none was named,
  // and then it is enough that they are laid out. A fixed shop ignores the slot and asks only
  // whether the row is offered by now.
  const isThere = changes(row)
    ? slot
      ? shop.goods[slot - 1] === sell.sellId
      : shop.goods.includes(sell.sellId)
    : isOffered(sell, openDay(session));
  if (!isThere) throw new Refusal('GoodsChanged');
  if (sell.vip && vipOf(session) < sell.vip) throw new Refusal('VipTooLow', String(sell.vip));
  if (session.world.families.some((family) => family.withholds?.(session, sell))) throw new Refusal('ConditionNotMet');
  const { sellId, limit, limitPeriod } = sell;
  // The whole number has to fit: with 3 bought of 5, a purchase of 3 is refused and not cut down
  // to 2.
  if (limit && boughtOf(session, shop.bought, sellId, limitPeriod) + num > limit) throw new Refusal('BuyLimit');
  // Comes before the goods, so if it throws, nothing has been given or counted.
  pay(session, [{ id: sell.currency, count: sell.price * num }]);
  give(session, [{ id: sell.itemId, count: piecesOf(sell) * num }]);
  session.report(Deed.Purchase, sell.shopCode, num);
  // Without a limit nothing is counted, so the shop's record is unchanged and needs no telling.
  if (!limit) return;
  countBought(session, shop.bought, sellId, limitPeriod, num);
  session.push(CMD_PLAYER_SHOP, recordOf(session, row));
}

function refresh(session: Session, row: ShopRow): void {
  // Credits free refreshes that are due first, so that nobody pays for one that has just come
  // back.
  const shop = shopOf(session, row);
  const { free, most } = refreshesOf(row);
  if (session.player.level < row.level) throw new Refusal('LevelTooLow', String(row.level));
  // A shop without a price for refreshing can't be refreshed at all, not even for free.
  if (!row.refreshCost) throw new Refusal('BadParameter');
  if (most && shop.times >= most) throw new Refusal('TimesUsedUp');
  const isBought = ({ sellId, limitPeriod }: ShopSellRow): boolean =>
    boughtOf(session, shop.bought, sellId, limitPeriod) > 0;
  // Refreshing a fixed shop only clears its counts, so with nothing counted there would be nothing
  // to pay for.
  if (!changes(row) && !ShopConfig.getSellsByCode(row.code).some(isBought))
    throw new Refusal('ConditionNotMet', '买过限购商品');
  if (shop.free > 0 && !renewsItself(row.code)) {
    // The wait starts only when the first of a full number is used: 3 to 2 sets `next`, while 2 to
    // 1 leaves the running wait alone. The comparison sees the count before it is lowered.
    if (shop.free-- === free) shop.next = session.now + pause();
    remind(session, shop.next);
  } else pay(session, row.refreshCost);
  shop.times++;
  if (changes(row)) layOut(session, row, shop);
  else shop.bought = {};
  session.push(CMD_PLAYER_SHOP, recordOf(session, row));
}
function remind(session: Session, time: number): void {
  const { ends } = session.shared(shops);
  // One time serves all shops of a player, so the earliest wins; a player without an entry counts
  // as Infinity.
  ends[session.player.id] = Math.min(ends[session.player.id] ?? Infinity, time);
}

/** All shops that sell for what players own: what is on offer, what was bought, refreshes free and paid. */
export const shops: Family<State, Shared> = {
  name: 'shops',
  start: () => ({}),
  share: () => ({ ends: {} }),
  data: [tell(CMD_SHOPS_INFO, allOf)],
  day(session) {
    for (const row of shopTable.all()) {
      const shop = shopOf(session, row);
      shop.times = 0;
      // A fixed shop keeps no goods of its own, so the check below finds nothing outgrown there
      // and leaves it as it is.
      const offers = offersOf(session, row).map(({ sellId }) => sellId);
      // what the player has outgrown goes in the night
      if (renewsItself(row.code) || shop.goods.some((each) => !offers.includes(each))) layOut(session, row, shop);
    }
    session.push(CMD_SHOPS_INFO, allOf(session));
  },
  // Infinity stands for nobody waiting; without it the result would be the same for an empty list,
  // as `Math.min` of nothing is Infinity.
  next: (world: World, server) => Math.min(...Object.values(world.shared(shops, server).ends), Infinity),
  due(world, server, time) {
    const { ends } = world.shared(shops, server);
    for (const id of Object.keys(ends).map(Number)) {
      if (ends[id]! > time) continue;
      // Has to go before new times are noted: `remind` keeps the smaller one, so the old time
      // would win and stay due for good.
      delete ends[id];
      const session = world.session(id);
      for (const row of shopTable.all()) {
        // Read straight from the state, because `shopOf` would already add what has come back and
        // the difference would be lost.
        const before = session.of(shops)[row.code]?.free;
        // A shop that the player never had is skipped, which also keeps `shopOf` from making it
        // here.
        if (before === undefined || !changes(row) || renewsItself(row.code)) continue;
        const { next, free } = shopOf(session, row);
        if (free !== before) session.push(CMD_PLAYER_SHOP, recordOf(session, row));
        // A shop that is full again has 0 here and asks for no further reminder.
        if (next > time) remind(session, next);
      }
    }
  },
  calls: {
    'RPC_Shop_Proxy.async_buyItem': (session, slot, sellId, num) =>
      buy(session, ShopConfig.getShopSellById(sellId), num, slot),
    'RPC_Shop_Proxy.async_buy': (session, sellId, itemId, price, num) => {
      const sell = ShopConfig.getShopSellById(sellId);
      // The page sends along what it showed, and a purchase on other terms is refused. An unknown
      // id passes this line and is refused in `buy`.
      if (sell && (sell.itemId !== itemId || sell.price !== price)) throw new Refusal('GoodsChanged');
      buy(session, sell, num);
    },
    'RPC_Shop_Proxy.async_refresh': (session, code) => {
      const row = shopTable.get(code);
      if (!row) throw new Refusal('RowMissing');
      refresh(session, row);
    },
  },
};
