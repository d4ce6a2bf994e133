/*
 * Checks that hired heroes are told apart by their tag and not by their hero id. The test puts
 * fresh caches into the shared `Cache`, and importing `./thunder` registers the rules by which the
 * formation finds the life of a placed hero.
 */
import { beforeAll, expect, test } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Identity12 } from '#net/Identity';
import { record } from '#net/records';
import { SHeroLife } from '#protocol/pvp';
import { SThunderInfo } from '#protocol/thunder';
import { CopyType } from '#rules/copies/CopyType';
import { Fighter } from '#rules/copies/thunder';
import { FormationCache } from '#rules/formation/FormationCache';
import { openWidgets } from '../../../test/openWidgets';
import './thunder';
import { ThunderCache } from './ThunderCache';

beforeAll(openWidgets);

test('of two hired heroes of the same kind the one who was placed is shown', () => {
  const thunder = new ThunderCache();
  Object.assign(Cache, { thunder, formation: new FormationCache() });
  thunder.thunderInfo = record(SThunderInfo, { resetTime: 5 });
  const life = (tag: number, blood: number) =>
    record(SHeroLife, {
      entityKey: new Identity12(Fighter.Hired, 0, 0, 0, tag),
      heroId: 10505,
      star: 5,
      level: 9,
      blood,
      maxLife: 100,
    });
  const own = record(SHeroLife, { entityKey: new Identity12(Fighter.Own, 0, 0, 0, 8), blood: 30, maxLife: 100 });
  // Each wrong match would show: the first hired hero has 0 blood, and the own hero, who shares
  // tag 8, has 30. Only the hired hero with tag 8 yields the expected 100.
  thunder.updateHeroLife([life(7, 0), life(8, 100), own]);
  const second = thunder.employHeros.find(({ roleId }) => roleId === 8)!;
  Cache.formation.battleEmployHeros.set(CopyType.Thunder, new Map([[3, second]]));
  expect(Cache.formation.getHeroItemDatas(CopyType.Thunder).get(3)).toMatchObject({ roleId: 8, value: 100 });
});
