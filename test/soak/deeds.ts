import { readFileSync } from 'node:fs';
import { itemTable } from '#core/tables/t_item';
import { Identity, Identity12 } from '#net/Identity';
import {
  CMD_PLAYER_BAG_ITEM_OPER_LIST,
  CMD_PLAYER_MONEY_OPER_LIST,
  type SPlayerBagItemOperList,
  type SPlayerMoneyOperList,
} from '#protocol/bag';
import { Oper } from '#rules/items/Oper';
import { families } from '../../sandbox/game/families';
import { Refusal } from '../../sandbox/game/family';
import { bag, give } from '../../sandbox/game/goods/bag';
import { openOrder, settlePayment } from '../../sandbox/game/goods/purchases';
import { heroes } from '../../sandbox/game/people/heroes';
import type { Session } from '../../sandbox/game/Session';
import { HOUR } from '../../sandbox/game/time/calendar';
import { testWorld } from '../../sandbox/testWorld';
import type { Trial } from './trial';

const SECONDS = 60;
const LEVEL = 85;
/** How often a call is tried in each round, since most random arguments are refused. */
const GUESSES = 12;
const REMEMBERED = 60;
/** Calls that would end the run. */
const FINAL = /disbandGuild|leaveGuild|loginGame|sacrificeHero|deleteMail/;

interface Field {
  name: string;
  type: string;
}
type Handler = (session: Session, ...args: unknown[]) => unknown;
type Books = Record<string, number>;

const pick = <T>(list: readonly T[]): T => list[Math.floor(Math.random() * list.length)]!;
const kept = (session: Session): Books => ({
  ...session.of(bag).money,
  ...Object.fromEntries(session.of(bag).stacks.map(({ uid, num }) => [`piece ${uid}`, num])),
});
const difference = (one: Books, other: Books): string[] =>
  [...new Set([...Object.keys(one), ...Object.keys(other)])]
    .filter((id) => (one[id] ?? 0) !== (other[id] ?? 0))
    .map((id) => `${id}: ${one[id] ?? 0} and ${other[id] ?? 0}`);

/** Makes random requests in any order, and checks that the page is told of everything that comes and goes. */
export const deeds: Trial = async (lose) => {
  const { services } = JSON.parse(readFileSync('src/protocol/protocol.json', 'utf8')) as {
    services: { name: string; methods: { name: string; args: Field[] }[] }[];
  };
  const place = await testWorld();
  const { world } = place;
  const [{ session }, other] = [place.grown('anna', LEVEL), place.grown('ben', LEVEL)];
  world.live(1);
  for (const { id } of itemTable.all()) world.act(() => give(session, [{ id, count: 5 }], true));

  /** What the page would know from the pushes so far. */
  let told = kept(session);
  /** Numbers that the page has received, by field name: most requests use them again. */
  const heard = new Map<string, number[]>();
  const hear = (value: unknown, depth = 0): void => {
    if (!value || typeof value !== 'object' || depth > 4) return;
    for (const [name, each] of Object.entries(value)) {
      if (typeof each !== 'number') hear(each, depth + 1);
      else heard.set(name.toLowerCase(), [...(heard.get(name.toLowerCase()) ?? []), each].slice(-REMEMBERED));
    }
  };
  session.send = (command, record) => {
    if (command === CMD_PLAYER_MONEY_OPER_LIST)
      for (const { moneyId, moneyNum } of (record as unknown as SPlayerMoneyOperList).opers) told[moneyId] = moneyNum;
    else if (command === CMD_PLAYER_BAG_ITEM_OPER_LIST)
      for (const { operType, item } of (record as unknown as SPlayerBagItemOperList).opers) {
        if (item.bagType === 1) told[`piece ${item.itemUid}`] = operType === Oper.Remove ? 0 : item.itemNum;
      }
    else hear(record);
  };
  const guess = ({ name, type }: Field): unknown => {
    const [, outer = type, inner = ''] = /^(\w+)<(.*)>$/.exec(type) ?? [];
    const part = { name, type: inner.slice(inner.indexOf(',') + 1) };
    if (outer === 'Arr') return [guess({ name, type: inner })];
    if (outer === 'Map') return { [pick([1, 2, 3, pick(session.of(bag).stacks).uid])]: guess(part) };
    if (outer === 'S') return '晨星';
    if (outer === 'B') return Math.random() < 0.5;
    if (outer === 'Id') return new Identity(1, 1, 1, other.session.player.id);
    if (outer === 'Id12') return new Identity12(1, 1, 1, other.session.player.id, 1);
    if (outer === 'I8' || outer === 'U8') return pick(session.of(bag).stacks).uid;
    if (/role/i.test(name)) return pick(session.of(heroes).heroes).roleId;
    const known = heard.get(name.toLowerCase());
    return known && Math.random() < 0.5 ? pick(known) : Math.floor(Math.random() * 14);
  };

  let done = 0;
  const tries = (said: string, deed: () => unknown): boolean => {
    try {
      hear(world.act(deed));
    } catch (error) {
      if (!(error instanceof Refusal)) lose(`${said}: ${(error as Error).stack}`);
      return false;
    }
    done++;
    const untold = difference(told, kept(session));
    if (untold.length) lose(`${said}: told and kept differ, ${untold.slice(0, 5)}`);
    told = kept(session);
    return true;
  };
  for (const end = Date.now() + SECONDS * 1000; Date.now() < end; ) {
    for (const { name, methods } of services)
      for (const method of methods) {
        const call = `${name}.${method.name}`;
        const handler = families.flatMap(
          ({ calls }) => (calls as Record<string, Handler> | undefined)?.[call] ?? [],
        )[0];
        // some calls take whole records, whose fields can't be guessed
        if (!handler || FINAL.test(call) || method.args.some(({ type }) => type.includes('.'))) continue;
        for (let i = 0; i < GUESSES; i++) {
          const args = method.args.map(guess);
          if (tries(`${call}(${JSON.stringify(args)})`, () => handler(session, ...args))) break;
        }
        const order = openOrder(session);
        if (order) tries(`pays ${order.name}`, () => settlePayment(session, order.id));
        if (order && world.act(() => settlePayment(session, order.id))) lose(`${order.name} was paid twice`);
      }
    place.conditions.clockAhead += 7 * HOUR;
    tries('hours pass', () => world.live(1));
    world.wake(session);
    told = kept(session);
  }
  place.close();
  return done;
};
