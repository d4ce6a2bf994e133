/*
 * Tests what happens to goods when the bag gives, takes or has no room, mostly by comparing the
 * stock before and after with the letters that hold the rest. The tests share one world, opened
 * before the first and closed after the last, and each joins under a name of its own so that
 * stocks do not mix. Changes made directly go through `world.act`, while fetching letters and
 * opening boxes go through the player's calls. The last two tests read the messages sent to the
 * player, because there the order and content of what is told matter.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { levelTable } from '#core/tables/t_level';
import { CMD_PLAYER_MONEY_OPER_LIST } from '#protocol/bag';
import { CMD_ADD_EXP, CMD_LEVEL_UP } from '#protocol/player';
import { MoneyId } from '#rules/player/MoneyId';
import { type Caller, type TestWorld, testWorld } from '../../testWorld';
import { mail } from '../rules/mail';
import { DAY } from '../time/calendar';
import { bag, give, hasRoom, owned, pay } from './bag';
import { add, earn, hasAttach } from './letters';

let place: TestWorld;
beforeAll(async () => {
  place = await testWorld();
});
afterAll(() => place.close());

const PACK = 501001;
const LIMIT = 999;
const SUPPLIES = 29903;
const RUNE = 205201;
const FRAME = 1130008;
const PARTS = 332001;

test('stacks end at their limit, and costs are taken from all of them', () => {
  const { session } = place.join('anna');
  const stacks = (): number[] =>
    session
      .of(bag)
      .stacks.filter(({ id }) => id === PACK)
      .map(({ num }) => num);
  const change = (run: () => void): number[] => {
    place.world.act(run);
    return stacks();
  };
  // Pays away whatever a new player starts with, so that the stacks below hold only what this test
  // gives.
  change(() => pay(session, [{ id: PACK, count: owned(session, PACK) }]));
  expect(change(() => give(session, [{ id: PACK, count: LIMIT * 2 + 1 }]))).toEqual([LIMIT, LIMIT, 1]);
  // Of 1999 pieces 1000 are paid, more than any one stack holds; the 999 left must lie in a single
  // full stack.
  expect(change(() => pay(session, [{ id: PACK, count: LIMIT + 1 }]))).toEqual([LIMIT]);
  expect(() => change(() => pay(session, [{ id: PACK, count: LIMIT + 1 }]))).toThrow();
  // The refused payment of 1000 must leave the 999 untouched, not take what was there.
  expect([stacks(), hasRoom(session, [{ id: PACK, count: LIMIT * 1000 }])]).toEqual([[LIMIT], false]);
});

test('a full shelf of runes holds nothing else back, neither what is earned nor what other letters hold', () => {
  const dora = place.join('dora');
  const { session } = dora;
  const coins = owned(session, MoneyId.coin);
  place.world.act(() => {
    // Fills the shelf one rune at a time, so that not even a single one fits afterwards.
    while (hasRoom(session, [{ id: RUNE, count: 1 }])) give(session, [{ id: RUNE, count: 1 }]);
    const finds = [
      { id: RUNE, count: 1 },
      { id: MoneyId.coin, count: 700 },
    ];
    earn(session, 'BagFull', finds);
  });
  expect(owned(session, MoneyId.coin) - coins).toBe(700);
  const waiting = () => session.of(mail).letters.filter(hasAttach);
  expect(waiting().map(({ gifts }) => gifts)).toEqual([`${RUNE}#1`]);
  place.world.act(() => add(session.of(mail), { sender: '', title: '', content: '', gifts: `${MoneyId.coin}#50` }, 0));
  dora.call(
    'RPC_Mail_Proxy.async_fetchMailAttachment',
    waiting().map(({ id }) => id),
  );
  // 700 earned and 50 fetched: the letter with the rune is fetched in the same call, cannot be
  // emptied, and must not stop the coins.
  expect(owned(session, MoneyId.coin) - coins).toBe(750);
  expect(waiting().map(({ gifts }) => gifts)).toEqual([`${RUNE}#1`]);
});

test.each([RUNE, FRAME])('more of %s than a shelf has room for comes out of its letter bit by bit', (id) => {
  const fritz = place.join(`fritz${id}`);
  const { session } = fritz;
  const waiting = () => session.of(mail).letters.filter(hasAttach);
  place.world.act(() => earn(session, 'BagFull', [{ id, count: 500 }]));
  // What fitted of the 500. If that were 200, the letter would hold 300, and after 30 are paid and
  // fetched again, 270, with the shelf back at 200.
  const room = owned(session, id);
  expect(waiting().map(({ gifts }) => gifts)).toEqual([`${id}#${500 - room}`]);
  place.world.act(() => pay(session, [{ id, count: 30 }]));
  fritz.call('RPC_Mail_Proxy.async_fetchMailAttachment', [waiting()[0]!.id]);
  expect([owned(session, id), waiting().map(({ gifts }) => gifts)]).toEqual([room, [`${id}#${470 - room}`]]);
});

test('what is earned twice in one reward is never refused, however full the bag is', () => {
  const { session } = place.join('greta');
  const gain = { id: PARTS, count: 2 };
  place.world.act(() => {
    // Counts from what is owned already, so the total is 9996 whatever the player started with.
    give(session, [{ id: PARTS, count: 9996 - owned(session, PARTS) }]);
    while (hasRoom(session, [{ id: PACK, count: LIMIT }])) give(session, [{ id: PACK, count: LIMIT }]);
    earn(session, 'BagFull', [gain, gain, { id: PACK, count: LIMIT }]);
  });
  // The two gains of 2 must arrive as one entry of 4, next to the packs, in a single letter.
  expect(session.of(mail).letters.at(-1)!.gifts).toBe(`${PARTS}#4&${PACK}#${LIMIT}`);
});

test('a letter whose gift was claimed can be read again, however old it is', () => {
  const player = place.join('emil');
  const { session } = player;
  const letter = { sender: '', title: '旧航标', content: '', gifts: `${MoneyId.coin}#1` };
  const { id } = place.world.act(() => add(session.of(mail), letter, session.now - 30 * DAY));
  // Fetching comes first, because the rule under test is about a letter whose gift is already
  // gone.
  player.call('RPC_Mail_Proxy.async_fetchMailAttachment', [id]);
  expect(player.call('RPC_Mail_Proxy.async_getMail', id)).toMatchObject([{ title: letter.title }]);
});

test('a box of supplies holds a piece of its colour; where one may choose, nobody gets all', () => {
  const player: Caller = place.join('ben');
  const { session } = player;
  // Boxes are used by the uid of their stack, not by their item id; the stack must exist when this
  // is called.
  const uidOf = (id: number): number => session.of(bag).stacks.find((stack) => stack.id === id)!.uid;
  place.world.act(() =>
    give(session, [
      { id: SUPPLIES, count: 3 },
      { id: 504001, count: 1 },
    ]),
  );
  // Sums four kinds, since a box may yield any of them: three boxes must make three pieces,
  // whichever they are.
  const pieces = (): number => [214001, 224001, 234001, 244001].reduce((sum, id) => sum + owned(session, id), 0);
  player.call('RPC_Bag_Proxy.async_use', 1, uidOf(SUPPLIES), 3, 0);
  expect([pieces(), owned(session, SUPPLIES)]).toEqual([3, 0]);
  // With 0 as the last argument nothing is chosen and the call is refused. The box must survive
  // that, as the next line opens it with choice 2, where 0 means no refusal.
  expect(player.refusal('RPC_Bag_Proxy.async_use', 1, uidOf(504001), 1, 0)).toBeGreaterThan(0);
  expect(player.refusal('RPC_Bag_Proxy.async_use', 1, uidOf(504001), 1, 2)).toBe(0);
});

test('coins that come with a new level are told after those that came before it', () => {
  const player: Caller = place.grown('cora', 60);
  const { session } = player;
  const before = session.player.level;
  place.world.act(() =>
    give(session, [
      { id: MoneyId.coin, count: 5 },
      { id: MoneyId.playerExp, count: 1e7 },
    ]),
  );
  // Coins can appear more than once in the message, so the last entry counts. If the 5 coins were
  // told after those of the new level, it would show less than is owned.
  const told = player.last(CMD_PLAYER_MONEY_OPER_LIST)!.opers.findLast(({ moneyId }) => moneyId === MoneyId.coin);
  expect(session.player.level).toBeGreaterThan(before);
  expect(told?.moneyNum).toBe(owned(session, MoneyId.coin));
});

test('the experience of the last level fills up and stays full', () => {
  const last = levelTable.all().at(-1)!;
  const player: Caller = place.grown('dana', last.level - 1);
  const { session } = player;
  const gain = (): void => place.world.act(() => give(session, [{ id: MoneyId.playerExp, count: 1e7 }]));
  gain();
  // Read between the two gains, so that these values belong to the step into the last level.
  const { level, exp } = player.last(CMD_LEVEL_UP)!;
  gain();
  // The first gain must stop at the full experience of the last level, and the second must be told
  // as 0 added.
  expect([level, exp, player.last(CMD_ADD_EXP)!.exp]).toEqual([last.level, last.exp, 0]);
});
