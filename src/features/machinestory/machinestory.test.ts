/*
 * Checks isSpare on four item ids, with one corps at a recorded stage and one item in the bag.
 */
import { beforeAll, expect, test } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { record } from '#net/records';
import { SArmyGroupData } from '#protocol/robot';
import { carry, openWidgets, owned } from '../../../test/openWidgets';
import './machinestory';

beforeAll(openWidgets);

test('an item of a corps is spare once its stage is reached, and while one lies in the bag', () => {
  const { machineStory } = Cache;
  // Both sources that isSpare consults are filled, the stages here and the bag below.
  machineStory.machineStoryInfo = record(SArmyGroupData, { corps: { 1: { 2: 3 } } });
  carry(owned(131024));
  const ids = [131023, 131024, 131025, 307001];
  expect(ids.map((id) => machineStory.isSpare(owned(id)))).toEqual([true, true, false, false]);
});
