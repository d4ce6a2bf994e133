import { expect, test, vi } from 'vitest';
import type { MissionRow } from '#core/tables/t_mission';
import { MissionUtil } from './MissionUtil';

test('a list of missions begins with what can be claimed and ends with what was', () => {
  vi.spyOn(MissionUtil, 'hasCompleted').mockImplementation((id) => Number(id) < 5);
  vi.spyOn(MissionUtil, 'hasCommited').mockImplementation((id) => Number(id) < 3);
  const rows = [7, 1, 4, 6, 2, 3].map((id) => ({ id }) as MissionRow);
  expect(MissionUtil.inOrder(rows).map(({ id }) => id)).toEqual([3, 4, 6, 7, 1, 2]);
});
