/*
 * Asks for a hero's score in a test world and compares the two answers: the hero itself and the
 * strongest of its kind. The tests share one world, so the second uses another kind of hero than
 * the first.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type TestWorld, testWorld } from '../../testWorld';
import { giveHero, heroOf } from '../people/heroes';

let place: TestWorld;
beforeAll(async () => {
  place = await testWorld();
});
afterAll(() => place.close());

test('scores tell what makes a hero strong, beside the best of its kind', () => {
  const [own, other] = ['weak', 'strong'].map((name, i) => {
    const player = place.join(name);
    const { roleId } = place.world.act(() =>
      Object.assign(giveHero(player.session, 10501, 11 + i), { level: 200 + 20 * i, stage: 5 }),
    );
    return { player, roleId };
  });
  const [mine, best] = own!.player.call('RPC_HeroMark_Proxy.async_getHeroScore', own!.roleId);
  expect([mine.roleId, best.entityId.id, best.roleId]).toEqual([
    own!.roleId,
    other!.player.session.player.id,
    other!.roleId,
  ]);
  expect(best.totalScore).toBeGreaterThan(mine.totalScore);
  expect(mine.scoreList[101]).toBeGreaterThan(mine.scoreList[104]!);
  // This hero wears nothing, so taking its gear away costs no power.
  expect(mine.scoreList[102]).toBe(0);
  expect(heroOf(own!.player.session, own!.roleId).level).toBe(200);
});

test('whoever has the strongest hero of a kind reads what he can still raise', () => {
  const player = place.join('leader');
  const { roleId } = place.world.act(() => Object.assign(giveHero(player.session, 10505, 5), { level: 40, stage: 2 }));
  const [mine, best] = player.call('RPC_HeroMark_Proxy.async_getHeroScore', roleId);
  // Nobody has a stronger one, so the second answer is the same hero with a star more and at a
  // higher level; these three scores must rise.
  const left = [101, 103, 104].filter((type) => best.scoreList[type]! > mine.scoreList[type]!);
  expect([left, best.totalScore > mine.totalScore]).toEqual([[101, 103, 104], true]);
});
