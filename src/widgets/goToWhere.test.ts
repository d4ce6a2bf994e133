import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { ModuleType as M } from '#core/screens/ModuleType';
import { PanelType as P } from '#core/screens/PanelType';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { loadTables } from '../../sandbox/game/loadTables';
import { goToWhere } from './goToWhere';

const [DUEL, REALM, DAILY_COPY] = [10014, 9003, 10023];
const show = vi.spyOn(ViewManager, 'showView').mockReturnValue();
const roll = vi.spyOn(notices, 'roll').mockReturnValue();
vi.spyOn(ModuleUtil, 'isModuleOpen').mockReturnValue(true);
beforeAll(loadTables);
beforeEach(() => vi.clearAllMocks());

test.each([
  ['a duel', DUEL, true, [M.Arena, P.ArenaEntence1Panel, undefined]],
  ['a daily copy, none of them chosen', DAILY_COPY, true, [M.CopyHall, P.DailyCopy, { index: -1 }]],
  ['the realm of the own guild', REALM, true, [M.SecureAreaCopy, undefined, undefined]],
  ['the realm, but without a guild', REALM, false, undefined],
])('a mission leads to %s', (_, mission, isMember, place) => {
  Object.assign(Cache, { guild: { myGuildInfo: isMember ? { level: 1 } : undefined } });
  goToWhere(mission);
  expect([show.mock.calls[0], roll.mock.calls.length]).toEqual([place, place ? 0 : 1]);
});
