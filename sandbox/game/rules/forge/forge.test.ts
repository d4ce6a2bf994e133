/*
 * Plays forging, selling back, dissolving, rune work and the use of items through the same calls
 * that a client makes. One world serves the whole run, and each test gets a new player with plenty
 * of coins, so that the tests don't see each other's goods. Most checks compare holdings before
 * and after a call, and refusals are checked by their code.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { MoneyId } from '#rules/player/MoneyId';
import { type Caller, type TestWorld, testWorld } from '../../../testWorld';
import { bag, give, owned } from '../../goods/bag';
import { heroes } from '../../people/heroes';
import { forge } from './forge';

const RUNE = 205201;
const NEXT_RUNE = 205301;
const RED_RUNE = 205601;

let place: TestWorld;
let anna: Caller;
/**
 * Gives each test another name, and with it a player of its own in the shared world.
 */
let names = 0;
beforeAll(async () => {
  place = await testWorld();
});
afterAll(() => place.close());
beforeEach(() => {
  anna = place.join(`anna${names++}`);
  place.world.act(() => give(anna.session, `${MoneyId.coin}#10000000`));
});
const has = (id: number): number => owned(anna.session, id);
const gain = (rewards: string): void => place.world.act(() => give(anna.session, rewards));
/**
 * Returns the cells themselves, so one item may yield several entries, each with its own uid.
 */
const pieces = (id: number) => anna.session.of(bag).stacks.filter((stack) => stack.id === id);

test('a chain of forges uses what it makes, or leaves everything as it was', () => {
  gain('211001#6');
  const [weapons, coins] = [has(211001), has(MoneyId.coin)];
  // Two of the first recipe could be made, but they don't suffice for nine of the second. The
  // refusal must undo nothing, because nothing may have been taken yet.
  expect(anna.refusal('RPC_Shop_Proxy.async_compound', { 212001: 2, 212101: 9 })).toBe(1002);
  expect([has(211001), has(MoneyId.coin)]).toEqual([weapons, coins]);
  const better = has(212001);
  anna.call('RPC_Shop_Proxy.async_compound', { 212001: 2, 212101: 1 });
  // The two 212001 are made from six 211001 and used up at once by the 212101, so their number
  // doesn't change. Coins are due for both steps: 2 * 460 + 640 = 1560.
  expect([has(211001), has(212001), has(MoneyId.coin)]).toEqual([weapons - 6, better, coins - 2 * 460 - 640]);
  expect(anna.session.of(forge).past.at(-1)?.outputItems).toEqual({ 212101: 1 });
  expect(anna.refusal('RPC_Shop_Proxy.async_compound', { [NEXT_RUNE]: 1 })).toBe(1134);
});

test('only what was sold can be bought back', () => {
  const id = 307001;
  gain(`${id}#5`);
  const [props, coins] = [has(id), has(MoneyId.coin)];
  // The player owns five, but has sold none so far.
  expect(anna.refusal('RPC_Shop_Proxy.async_buyItemDirec', id, 1)).toBe(1002);
  anna.call('RPC_Shop_Proxy.async_sellItem', { [id]: 3 });
  expect(has(MoneyId.coin)).toBeGreaterThan(coins);
  expect(anna.refusal('RPC_Shop_Proxy.async_buyItemDirec', id, 4)).toBe(1002);
  // also after a cut line
  anna.leave();
  anna.come();
  anna.call('RPC_Shop_Proxy.async_buyItemDirec', id, 3);
  // Buying back costs exactly what the sale brought, so both numbers return to where they began.
  expect([has(id), has(MoneyId.coin)]).toEqual([props, coins]);
  gain(`${RUNE}#1`);
  expect(anna.refusal('RPC_Bag_Proxy.async_sell', false, [pieces(RUNE)[0]!.uid])).toBe(1136);
});

test('robots that fill several cells are dissolved in one go', () => {
  const id = 820101;
  gain(`${id}#150`);
  const count = has(id);
  // Names just the first cell, while the number may go beyond what that cell holds.
  const dissolve = (num: number) => () => anna.call('RPC_Shop_Proxy.async_recycle', { [pieces(id)[0]!.uid]: num });
  expect(dissolve(count + 1)).toThrow();
  expect(anna.changeBy(dissolve(count))).toEqual({ [id]: -count, 332001: 2 * count });
});

test('five runes surely melt into a better one; two cost coins alone when it fails', () => {
  gain(`${RUNE}#5`);
  const uids = pieces(RUNE).map(({ uid }) => uid);
  expect(anna.call('RPC_Equip_Proxy.async_compoundRune', uids)).toEqual([true]);
  expect([pieces(RUNE).length, pieces(NEXT_RUNE).length, has(MoneyId.smelting)]).toEqual([0, 1, 2]);
  let melted = 0;
  // Each round adds two runes. A success uses both up and a failure leaves them, so ten successes
  // in forty rounds would leave 80 - 20 = 60.
  for (let i = 0; i < 40; i++) {
    gain(`${RUNE}#2`);
    const [success] = anna.call(
      'RPC_Equip_Proxy.async_compoundRune',
      pieces(RUNE)
        .slice(0, 2)
        .map(({ uid }) => uid),
    );
    if (success) melted++;
  }
  expect(melted).toBeGreaterThan(0);
  expect(melted).toBeLessThan(20);
  expect(pieces(RUNE)).toHaveLength(80 - 2 * melted);
});

test('a recast waits until it is taken, and the lucky one brings a skill of the highest level', () => {
  gain(`${RED_RUNE}#1&309001#1000`);
  const { uid, extra } = pieces(RED_RUNE)[0]!;
  // Looks the rune up again at each use, so that the checks see its present state.
  const of = () => pieces(RED_RUNE)[0]!.extra as { sk: number[]; psk?: number[]; rc?: number };
  const first = of().sk;
  expect(Object.values((extra!.atr as { attr: object }).attr)).toHaveLength(2);
  // Ten recasts leave the skills in use as they were and just raise the counter; the eleventh,
  // below, is the lucky one.
  for (let i = 0; i < 10; i++) anna.call('RPC_Equip_Proxy.async_recastRune', uid, 0);
  expect(of()).toMatchObject({ sk: first, rc: 10 });
  anna.call('RPC_Equip_Proxy.async_recastRune', uid, 0);
  const rolled = of().psk!;
  expect(rolled.some((id) => id % 10 === 3)).toBe(true);
  anna.call('RPC_Equip_Proxy.async_saveRecastRune', uid, 0);
  expect(of()).toMatchObject({ sk: rolled, rc: 0 });
  // The result was taken by the first save, so there is nothing left to save.
  expect(anna.refusal('RPC_Equip_Proxy.async_saveRecastRune', uid, 0)).not.toBe(0);
});

test('fragments of a star bring a hero of that star', () => {
  gain('402003#30&404004#40');
  const use = (id: number, count: number) => {
    anna.call('RPC_Bag_Proxy.async_use', 1, pieces(id)[0]!.uid, count, 0);
    // The newest hero stands last in the list.
    return anna.session.of(heroes).heroes.at(-1)!.star;
  };
  expect([use(402003, 30), use(404004, 40)]).toEqual([3, 4]);
});

test('idle cards bring what the party gathers in their time, all at once', () => {
  // levels pay coins of their own
  place.world.act(() => {
    anna.session.touch().level = 60;
  });
  gain('356001#3');
  const coins = has(MoneyId.coin);
  anna.call('RPC_Bag_Proxy.async_use', 1, pieces(356001)[0]!.uid, 1, 0);
  const once = has(MoneyId.coin) - coins;
  anna.call('RPC_Bag_Proxy.async_use', 1, pieces(356001)[0]!.uid, 2, 0);
  expect(once).toBeGreaterThan(0);
  // Measured from the start: one card and then two together must bring three times the first gain,
  // so a stack of cards pays for each of them.
  expect(has(MoneyId.coin) - coins).toBe(3 * once);
  expect(has(356001)).toBe(0);
});
