/*
 * Tries the rules for line-ups on one player, whose heroes and saved line-ups last through all
 * tests. Their order counts: the last test bends the campaign line-up that the second one saved.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { CopyType } from '#rules/copies/CopyType';
import { type Caller, type TestWorld, testWorld } from '../../testWorld';
import { giveHero, heroes } from './heroes';
import { lineUpOf, lineUps } from './lineUps';

let place: TestWorld;
let player: Caller;
/** Role ids: a tank, a healer, another healer of the same kind. */
let tank: number;
let healer: number;
let twin: number;
beforeAll(async () => {
  place = await testWorld();
  player = await place.join('captain');
  [tank, healer, twin] = place.world.act(() =>
    [10201, 30101, 30101].map((id) => giveHero(player.session, id).roleId),
  ) as [number, number, number];
});
afterAll(() => place.close());

const set = (copyType: number, teams: Record<number, Record<number, number>>): number =>
  player.refusal('RPC_Role_Proxy.async_setArrange', copyType, 1, teams);

test('a line-up that breaks a rule changes nothing', () => {
  const before = structuredClone(player.session.of(heroes).arranges);
  // In turn: an empty campaign, a role id that the player doesn't have, a tank behind, a place not
  // open to the healer, two of one kind in a team, one hero in two teams, two heroes on one place.
  const wrong: Record<number, Record<number, number>>[] = [
    { 0: {} },
    { 0: { 987: 1 } },
    { 0: { [tank]: 4 } },
    { 0: { [healer]: 9 } },
    { 0: { [healer]: 4, [twin]: 5 } },
    { 0: { [healer]: 4 }, 1: { [healer]: 4 } },
    { 0: { [healer]: 2, [tank]: 2 } },
  ];
  for (const teams of wrong) expect(set(2, teams), JSON.stringify(teams)).toBeGreaterThan(0);
  expect(player.session.of(heroes).arranges).toEqual(before);
});

test('each kind of battle and each team keeps its own; without one the campaign fights', () => {
  expect(set(2, { 0: { [tank]: 1, [healer]: 5 } })).toBe(0);
  expect(set(23, { 0: { [healer]: 5 }, 2: { [twin]: 3, [tank]: 2 } })).toBe(0);
  const kinds = (copyType: number, team?: number): number[] =>
    lineUpOf(player.session, copyType, team).map(({ heroId }) => heroId);
  // Kind 23 is saved without a team 1, so that team stays empty; kind 5 isn't saved and takes the
  // campaign's. Integer keys are walked in ascending order: the tank, given before the twin, comes
  // first though written second.
  expect([kinds(23), kinds(23, 1), kinds(23, 2), kinds(5)]).toEqual([[30101], [], [10201, 30101], [10201, 30101]]);
  // kings fight with two teams, though most players could only ever save one
  expect(set(CopyType.GradeMatch, { 0: { [healer]: 5 } })).toBe(0);
  expect(kinds(CopyType.GradeMatch, 1)).toContain(10201);
});

test('a tank that stood behind steps forward', () => {
  place.world.act(() => {
    const { arranges } = player.session.of(heroes);
    // Set by hand, since the call refuses a tank on place 4. Place 1 is free, so mending moves it
    // there, and the healer keeps 5.
    for (const each of arranges) if (each.copyType === CopyType.MainLine && each.roleId === tank) each.pos = 4;
    lineUps.came!(player.session);
  });
  expect(lineUpOf(player.session, 2).map((hero) => hero.place)).toEqual([1, 5]);
});
