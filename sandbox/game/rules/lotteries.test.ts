/*
 * Plays the hero draws, the prophet's changes and the box of lots through remote calls in one test
 * world, and checks the stock, records and refusal codes that come out. The world starts once
 * before the tests and closes after the last, so what one test leaves in it is there for the next.
 * Most steps go through `refusal`, which carries the call out and answers 0 if it was accepted,
 * otherwise the code. Within a test the order counts: many expected numbers are the sum of all the
 * calls before them.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { heroTable } from '#core/tables/t_hero';
import { heroStarTable } from '#core/tables/t_hero_star';
import { heroTalentTable } from '#core/tables/t_hero_talent';
import { skillTable } from '#core/tables/t_skill';
import { summonLotteryTable } from '#core/tables/t_summon_lottery';
import { summonPoolTable } from '#core/tables/t_summon_pool';
import { CMD_LOTTERY_ITEM_REFRESH, CMD_TARGET_AWARDS } from '#protocol/lottery';
import { CMD_HERO_CONVERT_INFO, CMD_NEW_HERO_INFO } from '#protocol/prophet';
import { CMD_GET_SUMMON_DATA } from '#protocol/summon';
import { CopyType } from '#rules/copies/CopyType';
import { fitOf } from '#rules/heroes/talents';
import { drawPools, dropsOf, getExchangeHeroPoolCfg, getHeroDebrisRateNum } from '#rules/prophet/pools';
import { Draw, getHeroRateNum } from '#rules/summon/draws';
import { prizesOf, Seeking } from '#rules/treasures/lottery';
import { type Caller, type TestWorld, testWorld } from '../../testWorld';
import { give, owned } from '../goods/bag';
import { giveHero, type Hero, heroes } from '../people/heroes';
import { player } from '../people/player';
import { drawHero } from './evocation';
import { drawPrize } from './prophetpalace';

const [DIAMOND, TICKET, SCORE] = [110010001, 301002, 110170001];
const CRYSTAL = 318001;
const CUBE = 317001;
const [HIGH, POINTS_POOL] = [200, 400];
let world: TestWorld;
beforeAll(async () => {
  world = await testWorld();
});
afterAll(() => world.close());

/**
 * Items are written as id#count and joined by &, so `301002#10` means ten tickets. The change runs
 * inside `act`, as do the other direct changes to the world here.
 */
const gift = (to: Caller, items: string): void => world.world.act(() => give(to.session, items));
/** Compares the odds that a window shows with what many draws have brought. */
function compare<T>(rows: readonly T[], chance: (row: T) => number, draw: () => T): void {
  const DRAWS = 20_000;
  // Counts by the row object itself, so `draw` must return the very objects that stand in `rows`;
  // an equal copy would count as a row that never came.
  const came = new Map<T, number>();
  for (let i = 0; i < DRAWS; i++) {
    const row = draw();
    came.set(row, (came.get(row) ?? 0) + 1);
  }
  // The shown odds must add up to 1 first. A list that lacks a row could otherwise pass, as long
  // as the rows it has come often enough.
  expect(rows.reduce((sum, row) => sum + chance(row), 0)).toBeCloseTo(1);
  for (const row of rows) {
    const share = chance(row);
    // The standard deviation of a share over that many draws. For a chance of 0.05 it is about
    // 0.0015, so the share drawn may be off by some 0.0092. Six deviations make a failure by mere
    // chance very unlikely.
    const spread = Math.sqrt((share * (1 - share)) / DRAWS);
    // The tiny addend matters for chances of 0 and 1: their spread is 0, and a difference of 0
    // isn't less than 0.
    expect(Math.abs((came.get(row) ?? 0) / DRAWS - share)).toBeLessThan(6 * spread + 1e-9);
  }
}

test('every pool of heroes and cards keeps the odds that its window shows', () => {
  const { session } = world.join('odds');
  for (const pool of summonPoolTable.all())
    compare(summonLotteryTable.where({ poolId: pool.id }), getHeroRateNum, () => drawHero(session, pool));
  for (const pool of drawPools()) {
    const drops = [5, 4].flatMap((star) => dropsOf(pool.id, star));
    compare(drops, getHeroDebrisRateNum, () => drawPrize(session, pool));
  }
});

test('a draw is free once a day, then it costs tickets, then diamonds; refused it changes nothing', () => {
  const anna = world.join('anna');
  const { session } = anna;
  const draw = (poolId: number, kind: Draw): number => anna.refusal('RPC_Summon_Proxy.async_lottery', poolId, kind);
  // Number of heroes first, then diamonds, tickets and score, in one array, so that a refused draw
  // can be checked by comparing all four at once.
  const state = (): unknown => [
    session.of(heroes).heroes.length,
    ...[DIAMOND, TICKET, SCORE].map((id) => owned(session, id)),
  ];
  const [count, diamonds, tickets] = state() as [number, number, number];
  expect([draw(HIGH, Draw.Free), draw(HIGH, Draw.Free)]).toEqual([0, 1008]);
  expect(state()).toEqual([count + 1, diamonds, tickets, 0]);
  for (let i = 0; i < tickets; i++) draw(HIGH, Draw.Once);
  draw(HIGH, Draw.Once);
  // One free draw, one for each ticket and one for 150 diamonds make tickets + 2 heroes. Score
  // comes only from the paid ones, 10 each: with 3 tickets that would be 5 heroes and 40 points.
  expect(state()).toEqual([count + tickets + 2, diamonds - 150, 0, 10 * (tickets + 1)]);

  gift(anna, `${SCORE}#2000&${TICKET}#10`);
  const before = state();
  // The 2000 points are there already, so it's the VIP level that decides: the same draw is
  // accepted below as soon as `vip` is 1.
  expect(draw(POINTS_POOL, Draw.Once)).toBe(1004);
  expect(state()).toEqual(before);
  world.world.act(() => {
    session.of(player).vip = 1;
  });
  expect(draw(POINTS_POOL, Draw.Once)).toBe(0);

  world.world.act(() => {
    // With 195 heroes, ten more are refused for the whole draw, not cut down to what would fit,
    // and the ten tickets stay.
    while (session.of(heroes).heroes.length < 195) giveHero(session, 10101);
  });
  expect(draw(HIGH, Draw.Ten)).toBe(1013);
  expect(owned(session, TICKET)).toBe(10);
});

test('chests open by draws, and come round again after the last', () => {
  const bela = world.join('bela');
  const open = (stage: number): number => bela.refusal('RPC_Summon_Proxy.async_getSummonReward', HIGH, stage);
  // Exactly enough for the sixteen draws of ten below.
  gift(bela, `${TICKET}#160`);
  for (let i = 0; i < 16; i++) {
    bela.call('RPC_Summon_Proxy.async_lottery', HIGH, Draw.Ten);
    // After the first ten draws chest 1 opens once, a second try gives 1006, and chest 2 is still
    // out of reach with 1007.
    if (!i) expect([open(1), open(1), open(2)]).toEqual([0, 1006, 1007]);
  }
  expect([2, 3, 4, 5].map(open)).toEqual([0, 0, 0, 0]);
  const { totalNum, rewardState } = bela.last(CMD_GET_SUMMON_DATA)!;
  // Opening the last chest takes 150 off the count and clears the marks: 160 draws leave 10, which
  // is enough for chest 1 again.
  expect([totalNum[HIGH], rewardState[HIGH]]).toEqual([10, []]);
  expect(open(1)).toBe(0);
});

test('whoever the prophet offers to change can be changed', () => {
  const dora = world.join('dora');
  const { session } = dora;
  gift(dora, `${CRYSTAL}#1000`);
  // Takes the heroes whose kind and star have a pool to change into. Rows without a known hero or
  // `phyle` drop out.
  const offered = heroStarTable.all().filter(({ heroId, star }) => {
    const phyle = heroTable.get(heroId)?.phyle;
    return phyle && getExchangeHeroPoolCfg(phyle, star).length;
  });
  const refused = offered.filter(({ heroId, star }) => {
    const { roleId } = world.world.act(() => giveHero(session, heroId, star));
    const why = dora.refusal('RPC_PrephetTemple_Proxy.async_heroConvert', 1, roleId);
    // Turns the proposal down before the next hero's turn, since another change is refused while
    // one waits for its answer.
    if (!why) dora.call('RPC_PrephetTemple_Proxy.async_convertConfirm', false);
    return why;
  });
  // Compares names instead of a count, so a failure tells which heroes were refused.
  expect(refused.map(({ heroId }) => heroTable.get(heroId)!.name)).toEqual([]);
});

test('the prophet proposes a hero of the same kind, who waits for the answer', () => {
  const carl = world.join('carl');
  const { session } = carl;
  let hero!: Hero;
  world.world.act(() => {
    hero = giveHero(session, 10501);
    Object.assign(hero, { level: 30 });
  });
  const { roleId } = hero;
  const convert = (): number => carl.refusal('RPC_PrephetTemple_Proxy.async_heroConvert', 1, roleId);
  expect(convert()).toBe(1002);
  gift(carl, `${CRYSTAL}#12`);
  // The first proposal costs 6 of the 12 crystals. The second is refused because one is waiting,
  // not for want of crystals, and takes none.
  expect([convert(), convert()]).toEqual([0, 1114]);
  expect(owned(session, CRYSTAL)).toBe(6);
  const { oldHero, newHero } = world.current(CMD_HERO_CONVERT_INFO, session);
  const [old, next] = [oldHero, newHero].map(({ id }) => heroTable.get(id)!);
  expect([oldHero.roleid, next!.phyle, next!.star]).toEqual([roleId, old!.phyle, old!.star]);
  expect(next).not.toBe(old);
  // The hero is held while the proposal is open, yet the old one stays in place until the answer
  // comes.
  expect(world.world.heldBy(session, hero)).toBe('HeroConverting');
  // he may grow meanwhile, and the page hears of it
  world.world.act(() => Object.assign(hero, { level: 31 }));
  expect(carl.last(CMD_HERO_CONVERT_INFO)?.newHero.level).toBe(31);

  // learned meanwhile, and nothing for the new career
  const { series } = heroTalentTable.all().find((row) => !fitOf(row, next!.career))!;
  // Gives him a talent that doesn't suit the proposed hero's career. It must be gone after the
  // change, see the empty `talents` below.
  world.world.act(() => Object.assign(hero, { talents: { 1: skillTable.where({ series, level: 1 })[0]!.id } }));
  // The same call locks and unlocks: this one makes the confirmation fail with 1102, the next one
  // lifts the lock again.
  carl.call('RPC_Role_Proxy.async_lockHero', roleId);
  expect(carl.refusal('RPC_PrephetTemple_Proxy.async_convertConfirm', true)).toBe(1102);
  carl.call('RPC_Role_Proxy.async_lockHero', roleId);
  const lineUp = (cells: Record<number, number>) =>
    carl.call('RPC_Role_Proxy.async_setArrange', CopyType.Arena, 1, { 0: cells });
  // A place in a line-up blocks the confirmation too. Neither refusal ends the proposal, so it can
  // still be confirmed once the line-up is empty.
  lineUp({ [roleId]: 1 });
  expect(carl.refusal('RPC_PrephetTemple_Proxy.async_convertConfirm', true)).toBe(1103);
  lineUp({});
  carl.call('RPC_PrephetTemple_Proxy.async_convertConfirm', true);
  expect(carl.last(CMD_NEW_HERO_INFO)).toBeDefined();
  const now = session.of(heroes).heroes.find((each) => each.roleId === roleId);
  // The hero keeps his `roleId` and the level gained while waiting; only what he is has changed.
  expect(now).toMatchObject({ heroId: newHero.id, level: 31, star: 5 });
  expect(now!.talents).toEqual({});
  // A `roleid` of 0 marks that no proposal is open, and a further answer is refused.
  expect(world.current(CMD_HERO_CONVERT_INFO, session).oldHero.roleid).toBe(0);
  expect(carl.refusal('RPC_PrephetTemple_Proxy.async_convertConfirm', true)).toBe(1007);
});

test('a box of lots holds just the odds of its list, runs out and is filled again', () => {
  const dora = world.join('dora');
  const { session } = dora;
  const draw = (times: number): number => dora.refusal('RPC_Lottery_Proxy.async_draw', Seeking.Luck, times);
  gift(dora, `${CUBE}#250&${DIAMOND}#100`);
  const won = new Map<number, number>();
  for (let i = 0; i < 19; i++)
    for (const { pos } of dora.call('RPC_Lottery_Proxy.async_draw', Seeking.Luck, 10)[0])
      won.set(pos, (won.get(pos) ?? 0) + 1);
  for (let i = 0; i < 5; i++) draw(1);
  // 190 draws by tens and 5 single ones leave 5 of 200 lots and 55 of 250 cubes. Ten at once are
  // refused whole, without taking the last five.
  expect([draw(10), owned(session, CUBE)]).toEqual([1025, 55]);
  for (let i = 0; i < 5; i++) draw(1);
  expect(draw(1)).toBe(1025);
  const box = dora.last(CMD_LOTTERY_ITEM_REFRESH)!;
  expect([box.remainItemNum, Object.values(box.itemGroup).map(({ remain }) => remain)]).toEqual([0, Array(8).fill(0)]);
  const lots = prizesOf(Seeking.Luck).map((prize) => prize.lots);
  expect(lots.reduce((sum, each) => sum + each)).toBe(200);
  // Positions count from 1, the list from 0. Only the 190 draws by tens were noted, so a prize may
  // have come less often than its lots, but never more.
  expect(lots.every((most, i) => (won.get(i + 1) ?? 0) <= most)).toBe(true);

  const claim = (pos: number): number => dora.refusal('RPC_Lottery_Proxy.async_getTargetReward', Seeking.Luck, pos);
  // Targets must be claimed in order: 1 is refused before 0 and accepted after it, though nothing
  // was drawn in between. Claiming 0 twice gives 1006.
  expect([1, 0, 0, 1, 2, 3, 4].map(claim)).toEqual([1007, 0, 1006, 0, 0, 0, 0]);
  expect(dora.last(CMD_TARGET_AWARDS)!.target).toEqual([]);

  const diamonds = owned(session, DIAMOND);
  const refresh = (): number => dora.refusal('RPC_Lottery_Proxy.async_refreshAwards', Seeking.Luck);
  // a full box takes nothing for a new one
  expect([refresh(), refresh()]).toEqual([0, 1007]);
  // Two calls, but only the first takes 20 diamonds.
  expect([owned(session, DIAMOND), dora.last(CMD_LOTTERY_ITEM_REFRESH)!.remainItemNum]).toEqual([diamonds - 20, 200]);
  expect(dora.refusal('RPC_Lottery_Proxy.async_draw', Seeking.High, 10)).toBe(1004);
});
