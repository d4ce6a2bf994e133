/*
 * Plays the warship rules through the calls a page would make and checks the pushes, the stock and
 * the refusals that come back. All tests share one world, which is opened once and closed at the
 * end, while beforeEach joins a new player with a fixed stock. The helpers read the variable anna
 * at the moment of the call, so they follow when a test puts another player there. A refusal of 0
 * means that the call went through.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { zhanJianUpgradeTable } from '#core/tables/t_zhan_jian_upgrade';
import { CMD_FIGHT_INFO, type SFightSide, type SMapFightPlayer } from '#protocol/fight';
import { CMD_PLAYER_ROLE_UPDATE } from '#protocol/player';
import { CMD_ZHAN_JIAN_BLESS_INC, CMD_ZHAN_JIAN_INFO } from '#protocol/warship';
import { CopyType } from '#rules/copies/CopyType';
import { MissionStatus } from '#rules/missions/MissionRecord';
import { MoneyId } from '#rules/player/MoneyId';
import { ZhanJianUtil } from '#rules/warships/ZhanJianUtil';
import { type Caller, type TestWorld, testWorld } from '../../testWorld';
import type { Force } from '../fights/fight';
import { give, owned } from '../goods/bag';
import { fleetAt, infoOf, sendShip } from '../people/fleets';
import { heroes } from '../people/heroes';
import { complete } from './mission';

const BLUEPRINTS = 25904;
const ALLOY = 304201;
const PILL = 316001;

let place: TestWorld;
let anna: Caller;
/**
 * Counts up so that each test joins under a new name and starts without the ships of the test
 * before.
 */
let names = 0;
beforeAll(async () => {
  place = await testWorld();
});
afterAll(() => place.close());
beforeEach(() => {
  anna = place.join(`anna${names++}`);
  // The tests count down from these amounts, 2000 blueprints and 9000 alloy among them, so a
  // change here shifts the numbers they expect.
  gain(`${MoneyId.coin}#90000000&${BLUEPRINTS}#2000&${ALLOY}#9000&311001#500&110150001#5000`);
});
const gain = (rewards: string): void => place.world.act(() => give(anna.session, rewards));
const has = (id: number): number => owned(anna.session, id);
/**
 * Looks up the newest push at each call, so the result must not be kept across a change.
 */
const info = () => anna.last(CMD_ZHAN_JIAN_INFO)!;
const unlock = (...types: number[]): void => {
  for (const type of types) anna.call('RPC_ZhanJian_Proxy.async_unlockZhanJian', type);
};

test('bless gathers step by step, counts for the heroes at once, and raises the level', () => {
  unlock(1);
  // The unlock costs 20 blueprints: 2000 - 20 = 1980.
  expect([info().levelMap[1], info().skillMap[1], has(BLUEPRINTS)]).toEqual([1, 1, 1980]);
  expect(anna.refusal('RPC_ZhanJian_Proxy.async_unlockZhanJian', 1)).not.toBe(0);
  // Ship 2 is still locked, so the upgrade is refused before anything is paid.
  expect(anna.refusal('RPC_ZhanJian_Proxy.async_upgradeZhanJian', 2, 0)).not.toBe(0);
  const power = heroes.power(anna.session);
  anna.call('RPC_ZhanJian_Proxy.async_upgradeZhanJian', 1, 0);
  expect(anna.last(CMD_ZHAN_JIAN_BLESS_INC)!.blessInc[0]!.first).toBe(10);
  // One step costs 3 alloy and adds 10 to the bless, which is not yet enough for a level.
  expect([info().blessMap[1], info().levelMap[1], has(ALLOY)]).toEqual([10, 1, 8997]);
  expect(ZhanJianUtil.getUpgradeAttr(info(), 1)!.map(({ value, addValue }) => [value, addValue])[0]).toEqual([35, 4]);
  anna.call('RPC_ZhanJian_Proxy.async_upgradeZhanJian', 1, 0);
  // Level 1 needs 20, so the second step fills it: 10 + 10 - 20 leaves 0 and the level becomes 2.
  expect([info().blessMap[1], info().levelMap[1]]).toEqual([0, 2]);
  expect(heroes.power(anna.session)).toBeGreaterThan(power);
  expect(anna.last(CMD_PLAYER_ROLE_UPDATE)).toBeDefined();
});

test('every need of bless is a number of whole steps', () => {
  // The refund of a reset multiplies a cost by bless / 10; a need such as 25 would make it pay
  // back parts of an item.
  expect(zhanJianUpgradeTable.all().filter(({ bless }) => bless % 10)).toEqual([]);
});

test('stars raise the level, pills and relations come on top, and a reset ends what needed the stars', () => {
  unlock(1, 2);
  const life = (): number => ZhanJianUtil.getTotalAttr(info(), 1)[0]!.value;
  expect(life()).toBe(31);
  expect(anna.refusal('RPC_ZhanJian_Proxy.async_activeZhanJianRelation', 1)).not.toBe(0);
  anna.call('RPC_ZhanJian_Proxy.async_starZhanJian', 2);
  // Counted after the star of ship 2 and before that of ship 1: the reset concerns ship 1 alone,
  // and neither the unlock price nor the other ship's star comes back.
  const blueprints = has(BLUEPRINTS);
  anna.call('RPC_ZhanJian_Proxy.async_starZhanJian', 1);
  expect(life()).toBe(32);
  gain(`${PILL}#9`);
  // At level 1 the ship takes 3 pills, so 4 are refused although 9 are in the bag. A negative
  // count is refused as well.
  expect(anna.refusal('RPC_ZhanJian_Proxy.async_addFirePower', 1, PILL, 4)).not.toBe(0);
  expect(anna.refusal('RPC_ZhanJian_Proxy.async_addFirePower', 1, PILL, -1)).not.toBe(0);
  anna.call('RPC_ZhanJian_Proxy.async_addFirePower', 1, PILL, 3);
  anna.call('RPC_ZhanJian_Proxy.async_activeZhanJianRelation', 1);
  // 32 from the ship with one star, 3 pills of 24 each and 300 from the relation make 404.
  expect(life()).toBe(32 + 3 * 24 + 300);
  // Two steps finish level 1 and the third goes into level 2, so the refund has to cover a
  // finished level and what came after it.
  for (let i = 0; i < 3; i++) anna.call('RPC_ZhanJian_Proxy.async_upgradeZhanJian', 1, 0);
  anna.call('RPC_ZhanJian_Proxy.async_jingLianZhanJian', 1);
  anna.call('RPC_ZhanJian_Proxy.async_resetZhanJian', 1);
  // Without its star, ship 1 no longer meets the relation, which therefore goes with the reset.
  expect([life(), info().relation]).toEqual([31, []]);
  expect([has(BLUEPRINTS), has(ALLOY), has(PILL), has(110150001)]).toEqual([blueprints, 9000, 9, 5000]);
});

test('the ship of a team fires what its screen names, and a ship goes with one team only', () => {
  unlock(1, 2);
  anna.call('RPC_ZhanJian_Proxy.async_equipZhanJian', 23, 1, 1);
  anna.call('RPC_ZhanJian_Proxy.async_equipZhanJian', 23, 1, 0);
  // Ship 1 was with team 1 and moves to team 0; the entry of team 1 disappears instead of naming
  // the ship twice.
  expect(info().equipZhanJian[23]).toEqual({ 0: 1 });
  anna.call('RPC_ZhanJian_Proxy.async_jingLianZhanJian', 1);
  anna.call('RPC_ZhanJian_Proxy.async_starZhanJian', 1);
  // The refinement and the star both count: 169 * 1.08 = 182.52, cut down to 182.
  expect(ZhanJianUtil.getSalvo(info(), 1)).toEqual({ skillId: 240101, damage: Math.floor((150 + 19) * 1.08) });
  anna.call('RPC_Checkpoint_Proxy.async_challangeCheckpoint', 0, 0, 0);
  const [side] = anna.last(CMD_FIGHT_INFO)!.sides as SFightSide[];
  expect((side!.player as SMapFightPlayer).zhanjianSkills).toEqual([240101]);
  // a first team that has the campaign's ship keeps it when the second one gets another
  anna.call('RPC_ZhanJian_Proxy.async_equipZhanJian', CopyType.MainLine, 2, 0);
  anna.call('RPC_ZhanJian_Proxy.async_equipZhanJian', 25, 1, 1);
  // Play 25 had no choice of its own, so it starts from the campaign's ship 2 for team 0 and adds
  // ship 1 for team 1.
  expect(info().equipZhanJian[25]).toEqual({ 0: 2, 1: 1 });
});

test('a ship strengthens those who fight beside it, and more in its own kind of play', () => {
  const info = infoOf({ ...fleetAt(45), equipZhanJian: { 2: { 0: 2 } } });
  const hero = { heroId: 10101, skills: [], place: 1 };
  // sendShip writes into the force it gets, so each call builds new attributes that carry nothing
  // over from the last one.
  const withShip = (copyType: number, team = 0) => {
    const force: Force = { fighters: [{ ...hero, attributes: { maxLife: 10_000, defence: 1000 } }] };
    sendShip(info, copyType, force, team);
    return [force.fighters[0]!.attributes, force.ship?.skillId] as const;
  };
  // The ship adds 6 percent of life: 10,000 becomes 10,600.
  expect(withShip(5)).toEqual([{ maxLife: 10_600, defence: 1000 }, 240209]);
  expect(withShip(3)[0]).toEqual({ maxLife: 10_600, defence: 1000, decDmgRate: 2000 });
  // Team 1 has no ship, so its force stays as it was and gets no skill.
  expect(withShip(23, 1)).toEqual([{ maxLife: 10_000, defence: 1000 }, undefined]);
});

test('a chapter pays once, when all its tasks are claimed', () => {
  const claim = () => anna.refusal('RPC_ZhanJian_Proxy.async_getStarTrekChapterReward', 1);
  expect(claim()).not.toBe(0);
  place.world.act(() => complete(anna.session, [6101, 6102, 6103, 6104, 6105, 6106], MissionStatus.Committed));
  // The list is worked out from left to right, so the bag is counted after the claim.
  expect([claim(), has(501021)]).toEqual([0, 1]);
  expect([claim(), has(501021)]).not.toEqual([0, 2]);
});

test('the shop sells a skin only while one more of it can be used', () => {
  const earned = 1003006;
  const buy = (): number => anna.refusal('RPC_Shop_Proxy.async_buyItem', 0, earned, 1);
  anna = place.grown('owner', 60);
  gain(`${MoneyId.diamond}#1680`);
  // The code of this refusal is kept, since the last line expects the very same one.
  const early = buy();
  expect(early).not.toBe(0);
  // The claimed tasks of chapter 6 are what opens skin 6.
  place.world.act(() => complete(anna.session, [6601, 6602, 6603, 6604], MissionStatus.Committed));
  anna.call('RPC_ZhanJian_Proxy.async_unlockZhanJianFashion', 6);
  expect(buy()).toBe(0);
  anna.call('RPC_ZhanJian_Proxy.async_starZhanJianFashion', 6);
  // The bought item went into the second star, so the bag has room for another.
  expect(info().fashionStarMap[6]).toBe(2);
  // Three spare items cover the stars that are left, and the shop holds the skin back again.
  gain('120006#3');
  expect(buy()).toBe(early);
});
