/*
 * Plays the exploration through the calls that a player makes, and checks the messages, the bag
 * and the refusals that follow. The tests share one world, but each that plays grows its own
 * explorer, so no run carries over from one to another. Where play would take long or depend on
 * luck, a test writes straight into the stored run. The last test moves the clock of the shared
 * world two days ahead and leaves it there.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { CMD_COMPLETE_SHENJIEEXPLORE } from '#protocol/copyresult';
import { CMD_FIGHT_INFO, type SFightSide, type SMapFightEntity, type SMapFightPlayer } from '#protocol/fight';
import { CMD_UPDATE_PLAYER_ARRANGE } from '#protocol/player';
import {
  CMD_GET_SHEN_JIE_EXPLORE_DATA,
  CMD_SHEN_JIE_EXPLORE_CURRENT_LAYER_GAIN,
  CMD_SHEN_JIE_EXPLORE_SHOP_ITEM,
  type SShenJieExploreInfo,
} from '#protocol/shenjie';
import { CopyType } from '#rules/copies/CopyType';
import { around, contentRow, FIELDS, GATE, GUARDS, QuizState, ShenJieEvent } from '#rules/copies/shenjie';
import { MoneyId } from '#rules/player/MoneyId';
import { type Caller, type TestWorld, testWorld } from '../../../testWorld';
import { abandon } from '../../fights/copies';
import { give, owned } from '../../goods/bag';
import { attributesOf, grown, heroes, partyOf } from '../../people/heroes';
import { DAY } from '../../time/calendar';
import { periods } from '../../time/periods';
import { shenjieexplore } from './shenjieexplore';

const COPY = 1301;
let place: TestWorld;
beforeAll(async () => {
  place = await testWorld();
  place.world.live(1);
});
afterAll(() => place.close());

const infoOf = ({ session }: Caller): SShenJieExploreInfo => place.current(CMD_GET_SHEN_JIE_EXPLORE_DATA, session);
function explorer(name: string, level: number): { player: Caller; heroIds: number[] } {
  const player = place.grown(name, level);
  const heroIds = player.session
    .of(heroes)
    .heroes.slice(0, 5)
    .map(({ roleId }) => roleId);
  // Asking for the data begins the run. Some tests write into the stored run right after this,
  // which needs one to be there.
  infoOf(player);
  // Gives the heroes places from 1 on, in the order of their ids in the list: five heroes stand on
  // 1 to 5.
  const cells = Object.fromEntries(heroIds.map((roleId, i) => [roleId, i + 1]));
  player.call('RPC_Role_Proxy.async_setArrange', CopyType.ShenJie, 1, { 0: cells });
  return { player, heroIds };
}
const challenge = (player: Caller, roleId: number, guard: number): boolean => {
  player.call('RPC_ShenJieExplore_Proxy.async_challengeShenJieExplore', roleId, guard);
  // Fights to the end and tells whether the player won. Tests that need a battle still going make
  // the call themselves.
  return !player.finish(COPY, CMD_COMPLETE_SHENJIEEXPLORE).failed;
};
const cellOf = (info: SShenJieExploreInfo, event: ShenJieEvent): [cell: number, contents: number[]] => {
  // Finds the first open cell with this event. Covered cells aren't in the message, so the guards
  // beside it must be beaten first, else the destructuring throws.
  const [cell, { content }] = Object.entries(info.positionEvents).find(([, each]) => each.event === event)!;
  return [Number(cell), Object.keys(content).map(Number)];
};

test('the outer guards uncover all cells between them', () => {
  // Read as rows of five, 7 touches 1 to 3, 6, 8 and 11 to 13. The list is expected without 13.
  expect(around(7)).toEqual([1, 2, 3, 6, 8, 11, 12]);
  const outer = GUARDS.filter((guard) => guard !== GATE);
  // Compared as sets, since a cell between two guards comes up twice and the order doesn't matter.
  // If a field were missing here, it would stay covered after the four outer guards had fallen.
  expect(new Set(outer.flatMap(around))).toEqual(new Set(FIELDS));
});

test('a cleared layer pays once for each thing on it, and leads to the next', () => {
  const { player, heroIds } = explorer('clearing', 60);
  const use = (cell: number, id: number, choice: number): number =>
    player.call('RPC_ShenJieExplore_Proxy.async_useOpenedGridEvent', cell, id, choice)[1];
  // The gate is refused while the outer guards stand, which is why it comes last in the loop
  // below.
  expect(player.refusal('RPC_ShenJieExplore_Proxy.async_challengeShenJieExplore', heroIds[0]!, GATE)).not.toBe(0);
  for (const guard of [7, 9, 17, 19, GATE]) expect(challenge(player, heroIds[0]!, guard)).toBe(true);

  const info = infoOf(player);
  expect(Object.keys(info.positionEvents)).toHaveLength(FIELDS.length);
  // Nothing has been chosen yet, so these two come from uncovered cells alone. The times are added
  // up because the same buff drawn twice is one entry with 2.
  expect(Object.values(info.buffs).reduce((sum, times) => sum + times)).toBe(2);

  const [quiz, questions] = cellOf(info, ShenJieEvent.Quiz);
  const answers = questions.map((id) => contentRow(id)!);
  expect(use(quiz, questions[0]!, answers[0]!.discountOrAnswer)).toBe(QuizState.Right);
  // One more than the right answer is wrong for certain, and the quiz takes any number as an
  // answer.
  expect(use(quiz, questions[1]!, answers[1]!.discountOrAnswer + 1)).toBe(QuizState.Wrong);
  // A wrong answer closes the question too, so there is no second try.
  expect(player.refusal('RPC_ShenJieExplore_Proxy.async_useOpenedGridEvent', quiz, questions[1]!, 1)).not.toBe(0);

  const [game, stakes] = cellOf(info, ShenJieEvent.Finger);
  const coins = owned(player.session, MoneyId.coin);
  const outcome = use(game, stakes[0]!, 0);
  // Outcomes count from 1, so the first 0 is just a filler. The others are net changes after the
  // stake is paid: 3000 for outcome 1, nothing for 2 and 1000 for 3.
  expect(owned(player.session, MoneyId.coin) - coins).toBe([0, 3000, 0, 1000][outcome]);
  expect(player.refusal('RPC_ShenJieExplore_Proxy.async_useOpenedGridEvent', game, stakes[0]!, 0)).not.toBe(0);

  const [talk, [words]] = cellOf(info, ShenJieEvent.Talk);
  use(talk, words!, 1);
  // The two buffs from before and one for the first answer.
  expect(Object.values(infoOf(player).buffs).reduce((sum, times) => sum + times)).toBe(3);

  player.call('RPC_ShenJieExplore_Proxy.async_getTargetReward', 1);
  // Target 1 was claimed just now, and target 2 isn't reached with five guards beaten.
  expect(player.refusal('RPC_ShenJieExplore_Proxy.async_getTargetReward', 1)).not.toBe(0);
  expect(player.refusal('RPC_ShenJieExplore_Proxy.async_getTargetReward', 2)).not.toBe(0);

  player.call('RPC_ShenJieExplore_Proxy.async_enterNextLayer');
  // A lower bound, because the finger game is random and adds 0, 1000 or 3000 coins to the gains.
  expect(player.last(CMD_SHEN_JIE_EXPLORE_CURRENT_LAYER_GAIN)!.maps[MoneyId.coin]).toBeGreaterThanOrEqual(5000);
  expect(infoOf(player)).toMatchObject({ currentLayer: 2, monsterBloods: {}, positionEvents: {} });
  expect(player.refusal('RPC_ShenJieExplore_Proxy.async_enterNextLayer')).not.toBe(0);
});

test('wounds stay, potions heal and hurt, and called goods wait in the shop', () => {
  const { player, heroIds } = explorer('wounded', 30);
  const [first, second] = heroIds as [number, number];
  const cell = 17;
  // At level 1 the hero loses, yet he wounds the guard, and both results are needed below.
  player.session.of(heroes).heroes[0]!.level = 1;
  expect(challenge(player, first, cell)).toBe(false);
  // Copied, so that the numbers from before the potions stay as they were while later calls change
  // the run.
  const { roleBloods, monsterBloods, monsterMaxBloods } = structuredClone(infoOf(player));
  expect(roleBloods[first]).toBe(0);
  expect(monsterBloods[cell]).toBeLessThan(monsterMaxBloods[cell]!);
  expect(player.refusal('RPC_ShenJieExplore_Proxy.async_challengeShenJieExplore', first, cell)).not.toBe(0);

  // Puts one of each item into the run by hand, because potions lie only on certain layers.
  Object.assign(player.session.of(periods).shenjie!.state as object, { itemNums: { 1: 1, 2: 1, 3: 1 } });
  player.call('RPC_ShenJieExplore_Proxy.async_useSoulsElixir', cell);
  const left = infoOf(player).monsterBloods[cell]!;
  // The elixir takes 30 percent of the guard's full life, not of what is left, and can't kill. Of
  // 1000, a guard with 500 left keeps 200, and one with 250 left keeps 1.
  expect(left).toBe(Math.max(1, Math.round(monsterBloods[cell]! - monsterMaxBloods[cell]! * 0.3)));
  // fallen heroes can't be healed, and potions are refused for unhurt ones
  for (const roleId of [first, second])
    expect(player.refusal('RPC_ShenJieExplore_Proxy.async_useLifeElixir', roleId)).not.toBe(0);

  Object.assign(player.session.of(periods).shenjie!.state as object, { roleBloods: { [first]: 0, [second]: 1 } });
  player.call('RPC_ShenJieExplore_Proxy.async_useLifeElixir', second);
  // One use is on record although two tries were refused before, so a refusal doesn't count as a
  // use.
  expect(infoOf(player)).toMatchObject({ roleBloods: { [first]: 0 }, itemUseTimes: { 1: 1 } });
  // A healed hero has no entry at all. A missing entry means full life, while 0 means fallen, so
  // the two must not be mixed up.
  expect(infoOf(player).roleBloods[second]).toBeUndefined();

  const [id] = player.call('RPC_ShenJieExplore_Proxy.async_useSummonMerchant');
  // There was one such item, and it is spent.
  expect(player.refusal('RPC_ShenJieExplore_Proxy.async_useSummonMerchant')).not.toBe(0);
  // Cell 0 stands for the goods that were called, while other numbers name the cell of a merchant
  // on the way.
  player.call('RPC_ShenJieExplore_Proxy.async_buyShopItem', id, 0);
  expect(player.last(CMD_SHEN_JIE_EXPLORE_SHOP_ITEM)).toMatchObject({ unsoldItems: {}, soldItems: { [id]: 1 } });
  expect(player.refusal('RPC_ShenJieExplore_Proxy.async_buyShopItem', id, 0)).not.toBe(0);
});

test('whoever was wounded goes on with the same part of his life, and his ship helps', () => {
  const { player, heroIds } = explorer('strong', 60);
  const [hero] = player.session.of(heroes).heroes;
  // more life in fights than on the page
  const rune = { uid: 999_999, id: 205401, extra: { sk: [210023] } };
  place.world.act(() => Object.assign(hero!, { worn: { 5: rune } }));
  const { maxLife } = place.world.act(() => attributesOf(grown(player.session, hero!)));
  // Half of the life on the page. If that is 1000 and the fight gives 1100, he should start with
  // about 550 and not with 500.
  Object.assign(player.session.of(periods).shenjie!.state as object, { roleBloods: { [heroIds[0]!]: maxLife / 2 } });
  // Called directly, because only the start of the battle matters and challenge would finish it.
  player.call('RPC_ShenJieExplore_Proxy.async_challengeShenJieExplore', heroIds[0]!, 7);
  const [{ player: side, entities }] = player.last(CMD_FIGHT_INFO)!.sides as [SFightSide];
  const [one] = entities as [SMapFightEntity];
  expect(one.maxLife).toBeGreaterThan(maxLife);
  // Two digits leave room for the rounding of life to whole numbers.
  expect(one.curLife / one.maxLife).toBeCloseTo(0.5, 2);
  expect((side as SMapFightPlayer).zhanjianSkills).toHaveLength(1);
});

test('a merchant on the way sells each thing once, and only where the guard is gone', () => {
  const { player } = explorer('buyer', 60);
  // a refusal replaces the record: read it anew
  const run = () => player.session.of(periods).shenjie!.state as { cells: object; monsterBloods: object };
  // Lays a merchant on cell 1 whatever the draw put there. A content of 1 is for sale.
  Object.assign(run().cells, { 1: { event: ShenJieEvent.Merchant, used: false, content: { 801: 1, 802: 1 } } });
  place.world.act(() => give(player.session, [{ id: MoneyId.diamond, count: 1000 }]));
  expect(player.refusal('RPC_ShenJieExplore_Proxy.async_buyShopItem', 801, 1)).not.toBe(0);
  // A guard with 0 life counts as beaten, and cell 1 is among those around 7. The refusal above
  // came while he still stood.
  run().monsterBloods = { 7: 0 };
  player.call('RPC_ShenJieExplore_Proxy.async_useOpenedGridEvent', 1, 801, 0);
  const before = owned(player.session, 301002);
  player.call('RPC_ShenJieExplore_Proxy.async_buyShopItem', 801, 1);
  expect(owned(player.session, 301002)).toBe(before + 1);
  // The cell is used because its goods were opened, not because they are sold out: 802 can still
  // be bought.
  expect(infoOf(player).positionEvents[1]).toMatchObject({ used: true, content: { 801: 0, 802: 1 } });
  // In turn: a thing already sold, the same thing asked for among the called goods, and a thing
  // that this merchant doesn't have.
  for (const [id, cell] of [
    [801, 1],
    [801, 0],
    [803, 1],
  ])
    expect(player.refusal('RPC_ShenJieExplore_Proxy.async_buyShopItem', id!, cell!)).not.toBe(0);
});

test('a battle that broke off with the server ends as it was fought', () => {
  const { player, heroIds } = explorer('cut', 60);
  player.call('RPC_ShenJieExplore_Proxy.async_challengeShenJieExplore', heroIds[0]!, 7);
  // A battle that is still going leaves no mark on the guard.
  expect(infoOf(player).monsterBloods).toEqual({});
  // only what was kept is left
  abandon(player.session, COPY);
  // Coming back twice must give the same result as once, so the second call may not settle the
  // battle again.
  for (let times = 0; times < 2; times++) place.world.act(() => shenjieexplore.came!(player.session));
  expect(infoOf(player).monsterBloods).toEqual({ 7: 0 });
  // The result still waits for the player, who can fetch it once: the next call is refused.
  expect(player.finish(COPY, CMD_COMPLETE_SHENJIEEXPLORE)).toMatchObject({ monsterPos: 7, failed: false });
  expect(player.refusal('RPC_Copy_Proxy.async_finishCopy', COPY)).not.toBe(0);
});

test('a new period sends what was left, and asks for heroes again', () => {
  const { player, heroIds } = explorer('late', 60);
  for (const guard of [7, 9, 17, 19, GATE]) challenge(player, heroIds[0]!, guard);
  // a paid answer takes its price and brings one of the strong buffs
  const [talk, [words]] = cellOf(infoOf(player), ShenJieEvent.Talk);
  // Prices are parted by & in the order of the answers, each as id#count, so index 1 is the price
  // of answer 2.
  const [id = 0, price = 0] = contentRow(words!)!.cost.split('&')[1]!.split('#').map(Number);
  place.world.act(() => give(player.session, [{ id, count: price }]));
  const before = owned(player.session, id);
  player.call('RPC_ShenJieExplore_Proxy.async_useOpenedGridEvent', talk, words!, 2);
  expect(owned(player.session, id)).toBe(before - price);
  // Weak buffs have ids from 1 to 6 and the uncovered cells give only those, so an id from 7 on
  // must come from the paid answer.
  expect(Object.keys(infoOf(player).buffs).some((buff) => Number(buff) >= 7)).toBe(true);

  const { openInfo } = infoOf(player);
  // Two days are one whole period, so the old run ends and another begins. Odd and even days fall
  // as before, which is why openInfo stays the same.
  place.conditions.clockAhead += 2 * DAY;
  place.world.live(1);
  const info = infoOf(player);
  expect(info).toMatchObject({ openInfo, currentLayer: 1, positionEvents: {}, lastPassLayerNum: 0 });
  expect(partyOf(player.session, CopyType.ShenJie)).toEqual([]);
  expect(player.last(CMD_UPDATE_PLAYER_ARRANGE)).toMatchObject({ copyType: CopyType.ShenJie, arrangeList: [] });
  // Searched as text, because it only matters that some letter tells of the five beaten guards,
  // not where it is kept.
  const letters = JSON.stringify(player.session.player.families);
  expect(letters).toContain('击败了5名守卫');
});
