/*
 * Checks getTargetFloor against the loaded tables, where floors 10 and 15 carry target rewards. At
 * floor 12 an unclaimed 10 is named; at floor 10 with nothing to claim it is 15; beyond the last
 * target, 0.
 */
import { beforeAll, expect, test } from 'vitest';
import { record } from '#net/records';
import { SPlayerTowerInfo, STowerTargetReward } from '#protocol/tower';
import { loadTables } from '../../../sandbox/game/loadTables';
import { TrialTowerCache } from './TrialTowerCache';

beforeAll(loadTables);

test.each([
  ['waits', 12, [10], 10],
  ['comes next, once the last one is claimed', 10, [], 15],
  ['is left: none', 1000, [], 0],
])('the tower names the target whose reward %s', (_, passLayer, target, floor) => {
  const tower = new TrialTowerCache();
  tower.baseInfo = record(SPlayerTowerInfo, { passLayer });
  tower.targetRewardInfo = record(STowerTargetReward, { target });
  expect(tower.getTargetFloor()).toBe(floor);
});
