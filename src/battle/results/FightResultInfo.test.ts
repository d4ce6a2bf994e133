/*
 * Checks how FightResultInfo reads a server record: which hero is named best, and which field the
 * rewards are taken from. Both tests build a record with `outcome`, pass it through
 * initBySCompleteCopy and compare the fields that result. They need the real tables, since hero
 * and copy rows are looked up there.
 */
import { beforeAll, expect, test } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { record } from '#net/records';
import { SCompleteCopy, SForceStatistics, SHeroStatistics } from '#protocol/copyresult';
import { CopyType } from '#rules/copies/CopyType';
import { loadTables } from '../../../sandbox/game/loadTables';
import { FightResultInfo } from './FightResultInfo';

beforeAll(async () => {
  await loadTables();
  // FightResultInfo reads Cache.role while its fields are initialised, so this must be there
  // before the first one is made.
  Object.assign(Cache, { role: { level: 10 } });
});

const HEROES = [10101, 10505, 10510, 30510];
const side = (hurts: number[]): SForceStatistics =>
  record(SForceStatistics, {
    statistics: hurts.map((hurtStatistics, i) => record(SHeroStatistics, { heroId: HEROES[i]!, hurtStatistics })),
  });
const outcome = (more: object): SCompleteCopy => Object.assign(new SCompleteCopy(), { copyCode: 401 }, more);

// In the first case 500 of 1000 gives 0.5, and of two equal heroes the earlier stays, as only a
// greater value replaces the best. With no damage nobody is chosen. The 9999 of side 2 must not
// count.
test.each([
  { hurts: [0, 500, 500, 0], mvp: { mvpHeroId: 10505, mvpDamage: 500, mvpDamagePercent: 0.5 } },
  { hurts: [0, 0, 0, 0], mvp: { mvpHeroId: 0, mvpName: '' } },
  { hurts: [], mvp: { mvpHeroId: 0, mvpName: '' } },
])('who dealt most on the own side, of $hurts', ({ hurts, mvp }) => {
  const forceStatistics = { 1: side(hurts), 2: side([9999]) };
  expect(new FightResultInfo().initBySCompleteCopy(outcome({ forceStatistics }))).toMatchObject({
    copyType: CopyType.Arena,
    ...mvp,
  });
});

// An empty `rewards` still counts as present, so the third case doesn't fall back to `reward`; the
// fourth does, because the field is absent.
test.each([
  { record: { failed: true, reward: { 301001: 2 } }, field: '', items: [[301001, 2]] },
  { record: { rewards: { 301001: 3 }, reward: { 301002: 1 } }, field: 'rewards', items: [[301001, 3]] },
  { record: { rewards: {}, reward: { 301002: 1 } }, field: 'rewards', items: [] },
  { record: { reward: { 301002: 1 } }, field: 'rewards', items: [[301002, 1]] },
])('what was gained, by the name under which it came: $field', ({ record: more, field, items }) => {
  const result = new FightResultInfo().initBySCompleteCopy(outcome(more), field);
  expect(result.isSuccess).toBe(!('failed' in more));
  expect(result.rewards.map(({ itemId, itemAmount }) => [itemId, itemAmount])).toEqual(items);
});
