/*
 * Checks the roster on rows built by hand; what its methods ask of other caches comes from stubs
 * or fresh instances put into `Cache` before the calls.
 */
import { expect, test } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { record } from '#net/records';
import { TPlayerRole, TPlayerSkill } from '#protocol/playerrows';
import { SPlayerSkillInfo } from '#protocol/role';
import { SkillCache } from '#rules/heroes/SkillCache';
import { PlayerCache } from './PlayerCache';

test('one need after another takes its heroes, and leaves those in use and the one that grows', () => {
  const [GROWS, IN_USE] = [1, 3];
  Object.assign(Cache, {
    stele: { isCreateRole: () => false },
    formation: { isInAllArrange: (roleId: number) => roleId === IN_USE },
  });
  const player = new PlayerCache();
  player.roles = [1, 2, 3, 4, 5, 6].map((roleId) => record(TPlayerRole, { roleId, heroId: 10101, star: 5 }));
  const used: number[] = [];
  // `used` is both the list to fill and the list to leave out: the first call picks 2 and 4, the
  // next 5 and 6, the third finds none.
  const count = (most: number): number => player.getHeroCountByCondition(GROWS, 10101, 0, 5, true, most, used, used);
  expect([count(2), count(2), count(2), used]).toEqual([2, 2, 0, [2, 4, 5, 6]]);
  // Without `isInArrange` hero 3 counts as well, so 2 to 6 make five.
  expect(player.getHeroCountByCondition(GROWS, 0, 0, 5)).toBe(5);
});

test('what a hero had learned goes with him: a later one may get his number', () => {
  const [player, skill] = [new PlayerCache(), new SkillCache()];
  Object.assign(Cache, { skill });
  player.roles = [record(TPlayerRole, { roleId: 7, heroId: 10101 })];
  skill.skillInfo = record(SPlayerSkillInfo, { skills: [record(TPlayerSkill, { roleId: 7, skillId: 4040211 })] });
  player.deleteRoles([7]);
  expect(skill.getRoleSkillMap(7).size).toBe(0);
});
