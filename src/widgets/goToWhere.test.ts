import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { ModuleType as M } from '#core/screens/ModuleType';
import { PanelType as P } from '#core/screens/PanelType';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { loadTables } from '../../sandbox/game/loadTables';
import { goToWhere } from './goToWhere';

const [DUEL, DAILY_COPY] = [10014, 10023];
const show = vi.spyOn(ViewManager, 'showView').mockReturnValue();
vi.spyOn(ModuleUtil, 'isModuleOpen').mockReturnValue(true);
beforeAll(loadTables);
beforeEach(() => vi.clearAllMocks());

test.each([
  ['a duel', DUEL, [M.Arena, P.ArenaEntence1Panel, undefined]],
  ['a daily copy, none of them chosen', DAILY_COPY, [M.CopyHall, P.DailyCopy, { index: -1 }]],
])('a mission leads to %s', (_, mission, place) => {
  goToWhere(mission);
  expect(show.mock.calls[0]).toEqual(place);
});
