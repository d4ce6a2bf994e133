/*
 * Checks how brains and corps change the attack of heroes, what an advance takes and gives back,
 * and how much energy a tank holds. The tests use one world and one player grown to level 45, so
 * what a test gives or upgrades is still there in the next. Comparisons are therefore made with
 * values measured inside the same test.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { heroTable } from '#core/tables/t_hero';
import { CMD_DIGITAL_BRAIN_INFO } from '#protocol/brain';
import { CMD_ROLE_COMBAT_CHANGE } from '#protocol/player';
import { CMD_ARMY_GROUP_DATA } from '#protocol/robot';
import { energyCap } from '#rules/army/corps';
import { type Caller, type TestWorld, testWorld } from '../../testWorld';
import { give, owned } from '../goods/bag';
import { attributesOf, giveHero, grown, type Hero, heroes } from '../people/heroes';

let place: TestWorld;
let anna: Caller;
/**
 * Works the attack out anew at each call, so a value kept in a variable is a true picture of the
 * time before a change.
 */
const worth = (hero: Hero): number => place.world.act(() => attributesOf(grown(anna.session, hero)).attack);
const raceOf = ({ heroId }: Hero): number => heroTable.get(heroId)!.phyle;
beforeAll(async () => {
  place = await testWorld();
  anna = place.grown('anna', 45);
  place.world.act(() => give(anna.session, '310001#500&310002#50&110030001#50000000'));
});
afterAll(() => place.close());

test('a brain strengthens its race alone, and an advance pays back what its heroes cost', () => {
  const own = anna.session.of(heroes).heroes;
  const one = own.find((hero) => raceOf(hero) === 1)!;
  const other = own.find((hero) => raceOf(hero) !== 1)!;
  const before = [worth(one), worth(other)];
  const upgrade = (): void => void anna.call('RPC_DigitalBrain_Proxy.async_upgradeBrain', 1);
  for (let i = 0; i < 3; i++) upgrade();
  // Three steps fill the first level exactly and leave no experience over.
  expect(anna.last(CMD_DIGITAL_BRAIN_INFO)!.brain[1]).toMatchObject({ level: 1, exp: 0 });
  while (anna.last(CMD_DIGITAL_BRAIN_INFO)!.brain[1]!.level < 10) upgrade();
  expect(worth(one) - before[0]!).toBeGreaterThanOrEqual(20);
  expect(worth(other)).toBe(before[1]);
  const told = anna.last(CMD_ROLE_COMBAT_CHANGE);
  // One step beyond level 10; toBe compares the objects, so a new push counts even if its content
  // were equal.
  upgrade();
  // the page hears of what experience brings, too
  expect(anna.last(CMD_ROLE_COMBAT_CHANGE)).not.toBe(told);

  const kind = heroTable.all().find((row) => row.phyle === 1 && row.star <= 4)!;
  // Raised to level 20 so that the hero has cost something that can be paid back.
  const { roleId } = place.world.act(() => Object.assign(giveHero(anna.session, kind.id, 4), { level: 20 }));
  const evolve = (ids: number[]): number => anna.refusal('RPC_DigitalBrain_Proxy.async_evolveBrain', 1, ids);
  anna.call('RPC_Role_Proxy.async_lockHero', roleId);
  // No hero at all, a hero of another race and a locked hero are each refused.
  expect([evolve([]), evolve([other.roleId]), evolve([roleId])].every(Boolean)).toBe(true);
  // The same call again takes the lock off.
  anna.call('RPC_Role_Proxy.async_lockHero', roleId);
  const coins = owned(anna.session, 110030001);
  expect(evolve([roleId])).toBe(0);
  expect(anna.session.of(heroes).heroes.some((hero) => hero.roleId === roleId)).toBe(false);
  // The coins grow although the advance has its price, as the spent hero's cost comes back.
  expect(owned(anna.session, 110030001)).toBeGreaterThan(coins);
  // The first stage of the advance brings its skill to heroes of the race.
  expect(place.world.act(() => grown(anna.session, one).extras)).toContain(271011);
});

test('three corps of a group are a suit for everybody', () => {
  const [one] = anna.session.of(heroes).heroes;
  place.world.act(() => give(anna.session, '131011#1&131021#1&131031#1'));
  const before = worth(one!);
  // The bag holds items for the three corps of group 1, none for group 2.
  expect(anna.refusal('RPC_ArmyGroup_Proxy.async_upgradeCorps', 2, 1)).not.toBe(0);
  anna.call('RPC_ArmyGroup_Proxy.async_upgradeCorps', 1, 1);
  const alone = worth(one!);
  expect(alone).toBeGreaterThan(before);
  anna.call('RPC_ArmyGroup_Proxy.async_upgradeCorps', 1, 2);
  // The second corps adds nothing to this hero's attack; the third one completes the suit and
  // does.
  expect(worth(one!)).toBe(alone);
  anna.call('RPC_ArmyGroup_Proxy.async_upgradeCorps', 1, 3);
  expect(worth(one!)).toBeGreaterThan(alone);
  expect(anna.last(CMD_ARMY_GROUP_DATA)!.corps).toEqual({ 1: { 1: 1, 2: 1, 3: 1 } });
});

test('the tank holds whole energy at every stage of the corps that enlarges it', () => {
  // Each stage adds 1100, which is 5 percent of 22000, and a fraction left by the calculation
  // would fail the comparison.
  expect([0, 1, 2, 3, 4, 5].map((stage) => energyCap({ 2: { 12: stage } }))).toEqual([
    22000, 23100, 24200, 25300, 26400, 27500,
  ]);
});
