/*
 * Two grown players share one world, and for about a minute the first one's session gets guessed
 * calls, order payments and deeds with heroes. A ledger built only from the pushes runs beside the
 * real bag, and after each deed that was done the two are compared. Each round ends with hours
 * passing, so the next one meets a later clock.
 */
import { itemTable } from '#core/tables/t_item';
import {
  CMD_PLAYER_BAG_ITEM_OPER_LIST,
  CMD_PLAYER_MONEY_OPER_LIST,
  type SPlayerBagItemOperList,
  type SPlayerMoneyOperList,
} from '#protocol/bag';
import { Oper } from '#rules/items/Oper';
import { bag, give } from '../../sandbox/game/goods/bag';
import { openOrder, settlePayment } from '../../sandbox/game/goods/purchases';
import type { Session } from '../../sandbox/game/Session';
import { HOUR } from '../../sandbox/game/time/calendar';
import { pageCalls } from '../../sandbox/testCalls';
import { testWorld } from '../../sandbox/testWorld';
import { Guesser } from '../Guesser';
import { doWithHero, stuckOf } from './belongings';
import type { Trial } from './trial';

const SECONDS = 60;
const LEVEL = 85;
/** Deeds with heroes between two rounds of all calls. */
const WITH_HEROES = 1500;
/** Calls that would end the run. */
const FINAL = /disbandGuild|leaveGuild|sacrificeHero|deleteMail/;

type Books = Record<string, number>;

/**
 * Money and pieces share one record; the prefix keeps a piece with uid 7 apart from money with id
 * 7.
 */
const kept = (session: Session): Books => ({
  ...session.of(bag).money,
  ...Object.fromEntries(session.of(bag).stacks.map(({ uid, num }) => [`piece ${uid}`, num])),
});
/**
 * A missing entry counts as 0, so a removed piece that was told as 0 agrees with a bag that no
 * longer lists it.
 */
const difference = (one: Books, other: Books): string[] =>
  [...new Set([...Object.keys(one), ...Object.keys(other)])]
    .filter((id) => (one[id] ?? 0) !== (other[id] ?? 0))
    .map((id) => `${id}: ${one[id] ?? 0} and ${other[id] ?? 0}`);

/**
 * Makes random requests in any order, and checks that the page is told of everything that comes and goes, and that
 * nothing is stuck on a hero.
 */
export const deeds: Trial = async (lose, { seed = Date.now() % 1e9 }) => {
  const place = await testWorld();
  const { world } = place;
  const [anna, ben] = [place.grown('anna', LEVEL), place.grown('ben', LEVEL)];
  const { session } = anna;
  world.live(1);
  for (const { id } of itemTable.all()) world.act(() => give(session, [{ id, count: 5 }], true));

  const guesser = new Guesser(anna, ben.session.player.id, seed);
  /** What the page would know from the pushes so far. */
  let told = kept(session);
  // Pushes carry new totals, not changes, so they overwrite what was told before.
  session.send = (command, record) => {
    if (command === CMD_PLAYER_MONEY_OPER_LIST)
      for (const { moneyId, moneyNum } of (record as unknown as SPlayerMoneyOperList).opers) told[moneyId] = moneyNum;
    else if (command === CMD_PLAYER_BAG_ITEM_OPER_LIST)
      for (const { operType, item } of (record as unknown as SPlayerBagItemOperList).opers) {
        if (item.bagType === 1) told[`piece ${item.itemUid}`] = operType === Oper.Remove ? 0 : item.itemNum;
      }
    else guesser.hear(record);
  };

  let done = 0;
  /** A deed says what it was; nothing when it wasn't done. */
  const tries = (deed: () => string | undefined): void => {
    try {
      const said = deed();
      if (!said) return;
      done++;
      const untold = difference(told, kept(session));
      if (untold.length) lose(`${said}: told and kept differ, ${untold.slice(0, 5)}`);
      // Starts again from the real bag, so one missed push is reported once and not after every
      // later deed.
      told = kept(session);
    } catch (error) {
      lose(error);
    }
  };
  // The clock is read only between rounds, so a round that has begun is finished even past the
  // minute.
  for (const end = Date.now() + SECONDS * 1000; Date.now() < end; ) {
    for (const each of pageCalls) {
      // some calls take whole records, whose fields can't be guessed
      if (FINAL.test(each.call) || each.args.some(({ type }) => type.includes('.'))) continue;
      tries(() => guesser.make(each));
      const order = openOrder(session);
      if (!order) continue;
      tries(() => (world.act(() => settlePayment(session, order.id)) ? `pays ${order.name}` : undefined));
      if (world.act(() => settlePayment(session, order.id))) lose(`${order.name} was paid twice`);
    }
    for (let left = WITH_HEROES; left; left--)
      tries(() => {
        const said = doWithHero(anna, (limit) => world.roll(limit));
        const stuck = said ? stuckOf(anna) : [];
        if (stuck.length) lose(`${said}: ${stuck.slice(0, 5)}`);
        return said;
      });
    // As 7 and 24 share no factor, these steps come to every hour of the day before one repeats.
    place.conditions.clockAhead += 7 * HOUR;
    tries(() => {
      world.live(1);
      return 'hours pass';
    });
    // This runs outside of tries, so the ledger is taken anew and changes from waking aren't
    // compared.
    world.wake(session);
    told = kept(session);
  }
  place.close();
  return done;
};
