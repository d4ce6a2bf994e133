/*
 * Each server keeps one shared list of orders, while every player has a weekly count of trades
 * used. Publishing consumes the hero at once and lists an order; an exchange consumes the heroes
 * asked for, closes the order and sends both sides fragments by letter. Each hour an open market
 * lets neighbours accept and add orders, and a closed one returns what is left to its sellers.
 * Changes to the list go through publish and close, which also announce them to the whole server.
 */
import { ConstConfig } from '#core/config/ConstConfig';
import { OpenConfig } from '#core/config/OpenConfig';
import { heroTable } from '#core/tables/t_hero';
import { record } from '#net/records';
import {
  CMD_MARKET_PLACE_OPER_INFO,
  CMD_PLAYER_MARKET_PLACE_INFO,
  SMarketOperInfo,
  SMarketPlaceInfo,
  SMarketPlaceInfos,
  SPlayerMarketPlaceInfo,
} from '#protocol/market';
import { WEEKEND } from '#rules/hours';
import { EPrivilege, VipConfig } from '#rules/recharge/VipConfig';
import { DIGITS, fits, isFixed, mayWant, OrderNews, slotsFor, TRADED_STAR } from '#rules/trading/tradeRules';
import { type Family, Refusal, tell } from '../family';
import { send } from '../goods/letters';
import { paid } from '../goods/purchases';
import { idleHero } from '../people/heroes';
import { isNeighbour, neighboursOf } from '../people/neighbours';
import { miniOf } from '../people/people';
import { vipOf } from '../people/player';
import type { Session } from '../Session';
import { DAY, dayOf, HOUR, lastOf, weekOf } from '../time/calendar';
import { period } from '../time/periods';
import type { World } from '../World';
import { consume } from './hero/equip';

interface Order {
  id: number;
  seller: number;
  heroId: number;
  /**
   * One entry for each hero asked for, in slot order: either the id of a certain hero or a small
   * number that stands for a race.
   */
  wanted: number[];
  /**
   * Empty when anybody may accept.
   */
  password: string;
  time: number;
}
interface Shared {
  next: number;
  orders: Order[];
}
/** So many fragments make a hero. Traded heroes travel as fragments. */
const FRAGMENTS = 50;
/**
 * Added to a hero id this gives the id of its fragments: 400000 + 50504 = 450504.
 */
const FRAGMENT_OF = 400_000;
/**
 * Neighbours fill the list up to this number; it doesn't limit what players publish.
 */
const ORDERS = 8;

/**
 * Counts calendar days, with the opening day as 1. A server opened at 18:00 is on day 2 at 01:00
 * that night, as 25 hours have passed since the midnight before it opened.
 */
const openDay = (world: World, server: number): number =>
  Math.floor((world.now - dayOf(world.server(server).opened)) / DAY) + 1;
/**
 * Both ends of the configured range of days are included. Otherwise the market opens WEEKEND hours
 * into the week and stays open until weekOf moves on to the next one.
 */
function isOpen(world: World, server: number): boolean {
  const day = openDay(world, server);
  const isEarly = day >= ConstConfig.getValue('MarketPlace') && day <= ConstConfig.getValue2('MarketPlace');
  return isEarly || world.now >= weekOf(world.now) + WEEKEND * HOUR;
}
/** Open days in a row count as one market. */
const week = period({
  name: 'trades',
  start: ({ now }) => weekOf(now),
  first: () => ({ used: 0, hasLooked: false }),
});
const infoOf = (session: Session): SPlayerMarketPlaceInfo => {
  const { used, hasLooked } = week(session);
  return record(SPlayerMarketPlaceInfo, { exchangeNum: used, clickRedPoint: hasLooked });
};
function useTrade(session: Session, by = 1): void {
  const state = week(session);
  // An order from Sunday may be returned on Monday, when the new week's count is still 0; the
  // lower bound keeps it from becoming -1.
  state.used = Math.max(0, state.used + by);
  session.push(CMD_PLAYER_MARKET_PLACE_INFO, infoOf(session));
}
/**
 * Buyers and sellers pass the same checks, because publishing and accepting each use up a trade.
 * Nothing is changed here, so a refusal costs nothing.
 */
function checkTrader(session: Session): void {
  if (!isOpen(session.world, session.player.server)) throw new Refusal('FeatureClosed');
  if (!paid(session).week) throw new Refusal('ConditionNotMet');
  const most = VipConfig.getTimesByTypeLv(EPrivilege.Trades, vipOf(session));
  if (week(session).used >= most) throw new Refusal('TradeLimit', String(most));
}
/** Refuses heroes that were improved, are locked, in a line-up or otherwise in use. */
function checkHero(session: Session, roleId: number): number {
  const hero = idleHero(session, roleId);
  const isFresh = hero.level <= 1 && !hero.stage && hero.star === TRADED_STAR && !Object.keys(hero.worn ?? {}).length;
  // The star in the table must match as well, so a hero raised to this star from a lower one is
  // refused.
  if (!isFresh || heroTable.get(hero.heroId)?.star !== TRADED_STAR) throw new Refusal('TradeHeroWrong');
  return hero.heroId;
}

/**
 * Builds what clients see of an order. The wanted slots travel as JSON text, so [5] becomes
 * {"l":[5]}.
 */
const orderOf = (world: World, { id, seller, heroId, wanted, password, time }: Order): SMarketPlaceInfo =>
  record(SMarketPlaceInfo, {
    id,
    entity: miniOf(world.session(seller)),
    sellHero: heroId,
    exchangeHero: JSON.stringify({ l: wanted }),
    // whether there is a password, never the password itself
    password: password ? '1' : '',
    time,
  });
function announce(world: World, server: number, type: OrderNews, order: Order): void {
  const change = record(SMarketOperInfo, { type, info: orderOf(world, order) });
  for (const each of world.everyone(server)) each.push(CMD_MARKET_PLACE_OPER_INFO, change);
}
/**
 * Neighbours get no letter. For hero 50504 the gift reads 450504#50, which is enough fragments for
 * one hero.
 */
function deliver(to: Session, name: 'TradeDone' | 'TradeBack', heroId: number): void {
  if (!isNeighbour(to)) send(to, name, `${FRAGMENT_OF + heroId}#${FRAGMENTS}`, heroTable.get(heroId)?.name ?? '');
}

function publish(world: World, server: number, order: Omit<Order, 'id' | 'time'>): void {
  const state = world.shared(tradingcenter, server);
  const listed = { ...order, id: state.next++, time: world.now };
  state.orders.push(listed);
  announce(world, server, OrderNews.Added, listed);
}
/**
 * The order is matched by identity, so it has to be the object from the list and not a copy. The
 * list is replaced rather than changed in place, which lets callers go on looping over an earlier
 * one.
 */
function close(world: World, server: number, order: Order, how: OrderNews): void {
  const state = world.shared(tradingcenter, server);
  state.orders = state.orders.filter((each) => each !== order);
  announce(world, server, how, order);
}
/**
 * Callers must have settled whether the order may be returned. Neighbours publish without using a
 * trade, so they have none to get back.
 */
function giveBack(world: World, server: number, order: Order): void {
  const seller = world.session(order.seller);
  close(world, server, order, OrderNews.Cancelled);
  deliver(seller, 'TradeBack', order.heroId);
  if (!isNeighbour(seller)) useTrade(seller, -1);
}
function find(session: Session, id: number): Order {
  const order = session.shared(tradingcenter).orders.find((each) => each.id === id);
  if (!order) throw new Refusal('OrderNotExist');
  return order;
}

/** Neighbours offer heroes, half of them for any hero of a race, and accept orders that have waited for a while. */
function live(world: World, server: number): void {
  const state = world.shared(tradingcenter, server);
  const people = neighboursOf(world, server);
  // Any neighbour will do as the source of random rolls; a server without neighbours gets neither
  // new orders nor buyers.
  const [anybody] = people;
  if (!anybody) return;
  const pick = <T>(list: readonly T[]): T => list[anybody.roll(list.length)]!;
  const five = heroTable.all().filter(({ star }) => star === TRADED_STAR);
  // Orders published at this very moment are passed over, so a player's offer isn't taken the
  // instant it is listed.
  for (const order of state.orders.filter(
    ({ seller, time }) => time < world.now && !isNeighbour(world.session(seller)),
  )) {
    // Orders with a password wait for a player who knows it.
    if (order.password) continue;
    close(world, server, order, OrderNews.Done);
    // The seller gets one hero for each slot, drawn from those that fit it.
    for (const slot of order.wanted)
      deliver(world.session(order.seller), 'TradeDone', pick(five.filter(({ id }) => fits(slot, id))).id);
  }
  // Orders of players count, too: with three left, five are added.
  while (state.orders.length < ORDERS) {
    const hero = pick(five);
    // Slots that are already set are kept. An empty one becomes, by an even roll, either a race
    // from 1 to 5 or a certain hero other than the one offered.
    const wanted = slotsFor(hero.id).map((slot) => {
      if (slot) return slot;
      return anybody.roll(2) ? 1 + anybody.roll(5) : pick(five.filter(({ id }) => id !== hero.id)).id;
    });
    publish(world, server, { seller: pick(people).player.id, heroId: hero.id, wanted, password: '' });
  }
}

/** A market in which players swap heroes, on weekends and in the second week of a server. */
export const tradingcenter: Family<object, Shared> = {
  name: 'tradingCenter',
  start: () => ({}),
  share: () => ({ next: 1, orders: [] }),
  // this push tells of changes: a page that asks gets nothing
  data: [tell(CMD_MARKET_PLACE_OPER_INFO, () => null), tell(CMD_PLAYER_MARKET_PLACE_INFO, infoOf)],
  day: (session) => session.push(CMD_PLAYER_MARKET_PLACE_INFO, infoOf(session)),
  // The next full hour: at 12:20 this gives 13:00.
  next: ({ now }) => lastOf(now, HOUR) + HOUR,
  due(world, server) {
    if (isOpen(world, server)) live(world, server);
    else for (const order of [...world.shared(tradingcenter, server).orders]) giveBack(world, server, order);
  },
  calls: {
    'RPC_MarketPlace_Proxy.async_getMarketPlaceList': (session) => {
      const { world } = session;
      const state = week(session);
      if (!state.hasLooked) {
        state.hasLooked = true;
        session.push(CMD_PLAYER_MARKET_PLACE_INFO, infoOf(session));
      }
      const isThere = isOpen(world, session.player.server);
      // the first visitor of a server doesn't wait for the hour
      if (isThere && !session.shared(tradingcenter).orders.length) live(world, session.player.server);
      // After closing, orders stay in the shared list until the hourly run returns them, so they
      // are hidden here.
      const orders = isThere ? session.shared(tradingcenter).orders : [];
      return [record(SMarketPlaceInfos, { infos: orders.map((order) => orderOf(world, order)) })];
    },
    'RPC_MarketPlace_Proxy.async_publish': (session, roleId, wanted, password) => {
      checkTrader(session);
      const least = OpenConfig.levelOf('TradingCenter');
      // The level counts from day 11 of the server on; up to day 10 lower levels may publish as
      // well.
      if (session.player.level < least && openDay(session.world, session.player.server) > 10)
        throw new Refusal('LevelTooLow', String(least));
      const heroId = checkHero(session, roleId);
      const slots = slotsFor(heroId);
      const isRight = wanted.length === slots.length && slots.every((slot, i) => mayWant(slot, wanted[i]!));
      if (!isRight || (password && !(password.length === DIGITS && /^\d+$/.test(password))))
        throw new Refusal('BadParameter');
      // All checks are done by now. The hero is consumed before the order is listed, so it can't
      // be offered twice.
      consume(session, [roleId]);
      useTrade(session);
      publish(session.world, session.player.server, { seller: session.player.id, heroId, wanted, password });
    },
    'RPC_MarketPlace_Proxy.async_cancelPublish': (session, id) => {
      const order = find(session, id);
      // An order of somebody else is answered as if it didn't exist. Neither opening hours nor the
      // trade limit matter for cancelling.
      if (order.seller !== session.player.id) throw new Refusal('OrderNotExist');
      giveBack(session.world, session.player.server, order);
    },
    'RPC_MarketPlace_Proxy.async_exchange': (session, id, roleIds, password) => {
      checkTrader(session);
      const order = find(session, id);
      if (order.seller === session.player.id) throw new Refusal('CannotSelf');
      if (order.password !== password) throw new Refusal('TradePasswordWrong');
      // Role ids must differ, or one hero could fill two slots.
      const isComplete = roleIds.length === order.wanted.length && new Set(roleIds).size === roleIds.length;
      if (!isComplete) throw new Refusal('BadParameter');
      const given = roleIds.map((roleId) => checkHero(session, roleId));
      // Heroes are matched to slots by position, so the order of roleIds matters.
      const wrong = order.wanted.find((slot, i) => !fits(slot, given[i]!));
      if (wrong !== undefined)
        throw new Refusal('TradeHeroWrong', isFixed(wrong) ? (heroTable.get(wrong)?.name ?? '') : '');
      consume(session, roleIds);
      useTrade(session);
      // Once closed, the order can't be found by a second buyer. The seller's trade was already
      // counted when publishing.
      close(session.world, session.player.server, order, OrderNews.Done);
      deliver(session, 'TradeDone', order.heroId);
      for (const heroId of given) deliver(session.world.session(order.seller), 'TradeDone', heroId);
    },
  },
};
