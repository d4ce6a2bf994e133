/*
 * Tests the robots through the calls a client makes: hatching, plans, stars, and the robots that
 * neighbours bring. All tests share one world and one player, so they run in order and build on
 * what earlier ones leave in the bag and the plans. Results are read from the last message sent,
 * from the session's state, or from what a refusal returns, where 0 means that the call went
 * through.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { levelTable } from '#core/tables/t_level';
import { CMD_COMPLETE_CHECKPOINT } from '#protocol/copyresult';
import { CMD_FIGHT_INFO } from '#protocol/fight';
import { CMD_MACHINE_INFO } from '#protocol/robot';
import { CopyType } from '#rules/copies/CopyType';
import { MoneyId } from '#rules/player/MoneyId';
import { Growth, getFactoryCfg } from '#rules/robots/robotRules';
import { type Caller, type TestWorld, testWorld } from '../../testWorld';
import type { Force } from '../fights/fight';
import { bag, give, owned } from '../goods/bag';
import { heroes } from '../people/heroes';
import { neighboursOf } from '../people/neighbours';
import { HOUR } from '../time/calendar';
import { robot } from './robot';

let place: TestWorld;
let anna: Caller;
/**
 * Finds only robots and eggs that are in the bag. One that stands in a plan has left it, so its
 * uid has to be read from the plan in the last message.
 */
const uidOf = (id: number): number => anna.session.of(bag).stacks.find((stack) => stack.id === id)!.uid;
const has = (id: number): number => owned(anna.session, id);
const gain = (items: string): void => place.world.act(() => give(anna.session, items));
const power = (): number => place.world.act(() => heroes.power(anna.session));
beforeAll(async () => {
  place = await testWorld();
  anna = place.grown('anna', 45);
});
afterAll(() => place.close());

test('an egg hatches while nobody is there, and gives one robot however often it is asked for', () => {
  anna.call('RPC_Machine_Proxy.async_setMachineEgg', uidOf(801002));
  // Refused because the first egg is still in its place.
  expect(anna.refusal('RPC_Machine_Proxy.async_setMachineEgg', uidOf(801003))).not.toBe(0);
  expect(anna.call('RPC_Machine_Proxy.async_breakMachineEgg')).toEqual([0]);
  // The time at which the egg is done, read before the hurrying so that the difference shows how
  // far it moved.
  const half = anna.session.of(robot).hatched;
  anna.call('RPC_Machine_Proxy.async_accelerateMachineEgg', 354001, false);
  // 300 of 600 points, 12 seconds each
  expect(half - anna.session.of(robot).hatched).toBe(300 * 12_000);
  // All 600 points take 7200 seconds, which is two hours. One of them was just saved, so this step
  // is more than enough.
  place.conditions.clockAhead += 2 * HOUR;
  const [id] = anna.call('RPC_Machine_Proxy.async_breakMachineEgg');
  expect([820101, 820201, 820301]).toContain(id);
  expect(anna.call('RPC_Machine_Proxy.async_breakMachineEgg')).toEqual([0]);

  // without the thing for it diamonds pay, ten for 300 points
  anna.call('RPC_Machine_Proxy.async_setMachineEgg', uidOf(801003));
  const hurry = (): unknown => anna.call('RPC_Machine_Proxy.async_accelerateMachineEgg', 354002, true);
  // 40 diamonds at ten for 300 points are four portions, 1200 points. The exact match also shows
  // that no item was used up.
  expect(anna.changeBy(hurry)).toEqual({ [MoneyId.diamond]: -40 });
});

test('plans put robots into the order of their turns, and give back whom they no longer name', () => {
  gain('332001#500&110030001#5000000');
  // Taken before the upgrades, so that the comparison below shows that the factory's growth
  // reaches the heroes' power.
  const before = power();
  for (let i = 0; i < 6; i++) anna.call('RPC_Machine_Proxy.async_upgradeFightFactory');
  expect(anna.last(CMD_MACHINE_INFO)).toMatchObject({ fightLevel: 5, fightAdvance: 1 });
  expect(power()).toBeGreaterThan(before);
  // Counted while no plan holds these robots; the end of the test compares with these numbers.
  const [first, second] = [has(820101), has(820201)];
  const save = 'RPC_Machine_Proxy.async_saveMachinePosPlan';
  anna.call('RPC_Machine_Proxy.async_moveMachine', uidOf(820201), 0, 1);
  expect(anna.refusal(save, 1, { 3: uidOf(820101) })).not.toBe(0);
  const { 1: rivet = 0 } = anna.last(CMD_MACHINE_INFO)!.plan[1]!;
  // One robot can't stand in two places of the same plan.
  expect(anna.refusal(save, 1, { 1: rivet, 2: rivet })).not.toBe(0);
  anna.call(save, 1, { 1: uidOf(820101), 2: rivet });
  // The second robot was already in the plan and only changed its place, so it is missing from the
  // bag once, not twice.
  expect([has(820101), has(820201)]).toEqual([first - 1, second - 1]);

  anna.call('RPC_Checkpoint_Proxy.async_challangeCheckpoint', 0, 0, 0);
  // The skills follow the places of the plan: robot 820101 in place 1 comes before 820201 in place
  // 2.
  expect(anna.last(CMD_FIGHT_INFO)).toMatchObject({ sides: [{ player: { machineSkills: [280101, 280201] } }, {}] });
  anna.call('RPC_Copy_Proxy.async_finishCopy', 101);
  expect(anna.last(CMD_COMPLETE_CHECKPOINT)).toBeDefined();

  // where no plan was chosen, the campaign's robots fight
  anna.call(save, 2, { 1: rivet });
  anna.call('RPC_Machine_Proxy.async_assembleMachinePos', CopyType.MainLine, 2, 0);
  anna.call('RPC_Thunder_Proxy.async_fightRival', 2, 2);
  expect(anna.last(CMD_FIGHT_INFO)).toMatchObject({ sides: [{ player: { machineSkills: [280201] } }, {}] });
  anna.call('RPC_Machine_Proxy.async_assembleMachinePos', CopyType.MainLine, 1, 0);

  // The robot 820201 stands in both plans, so both are emptied before the bag is compared with the
  // counts from the start.
  anna.call(save, 1, {});
  anna.call(save, 2, {});
  expect([has(820101), has(820201)]).toEqual([first, second]);
});

test('a star takes others of the kind, never the robot itself', () => {
  const rise = (uid: number): number => anna.refusal('RPC_Machine_Proxy.async_upgradeMachineStar', uid);
  gain('820501#1');
  // With a single robot there is nothing to use up, as it can't be its own material.
  expect(rise(uidOf(820501))).not.toBe(0);
  gain('820501#1');
  expect(rise(uidOf(820501))).toBe(0);
  // Of two robots one is used up and the other goes from 820501 to 820502, so the last digit of
  // the id rises with the star.
  expect([has(820501), has(820502)]).toEqual([0, 1]);
  expect(anna.last(CMD_MACHINE_INFO)!.collects[2]).toContain(5);
  // a robot in a plan keeps its id when it gets a star
  anna.call('RPC_Machine_Proxy.async_moveMachine', uidOf(820502), 0, 1);
  // The uid may differ from the one in the bag, so it is read from the plan after the move.
  const { 1: uid = 0 } = anna.last(CMD_MACHINE_INFO)!.plan[1]!;
  gain('820501#2');
  expect(rise(uid)).toBe(0);
  // Compares the whole list, which works only because the test before emptied its plans.
  expect(anna.session.of(robot).placed).toEqual([{ uid, id: 820503 }]);
});

test('a plan with two robots of a kind can be saved when both have come to the same star', () => {
  // Two robots of the lower star are needed: one goes into the plan, the other stays in the bag as
  // material for its star.
  gain('820301#2&820302#1');
  const save = 'RPC_Machine_Proxy.async_saveMachinePosPlan';
  anna.call(save, 1, { 1: uidOf(820302), 2: uidOf(820301) });
  const places = anna.last(CMD_MACHINE_INFO)!.plan[1]!;
  anna.call('RPC_Machine_Proxy.async_upgradeMachineStar', places[2]!);
  expect(anna.session.of(robot).placed.map(({ id }) => id)).toEqual([820302, 820302]);
  // The same two uids are now of one id, 820302, and a second plan must still accept them: the
  // robots are told apart by uid.
  expect(anna.refusal(save, 2, places)).toBe(0);
});

test('robots of a neighbour who has played for months have a level that there is', () => {
  const { world } = place;
  world.live(1);
  const neighbour = neighboursOf(world, 1)[0]!;
  // Sets the level to the number of rows in the level table, to stand for a neighbour who has
  // played very long.
  world.act(() => Object.assign(neighbour.touch(), { level: levelTable.all().length }));
  // Starts without robots, so the check below fails if arm doesn't fill them in.
  const force: Force = { fighters: [] };
  robot.arm!(neighbour, CopyType.Arena, force, 0);
  // A level beyond the last row of the factory table would give undefined here.
  expect(getFactoryCfg(Growth.Evolution, force.robots!.level!)).toBeDefined();
});
