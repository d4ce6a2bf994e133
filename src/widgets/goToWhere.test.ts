/*
 * Checks where missions lead without opening a screen: showView is replaced, and isModuleOpen
 * answers that each module is open. The missions and their conditions come from the loaded tables,
 * so the ids below must keep their kind of task there.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType as M } from '#core/screens/ModuleType';
import { PanelType as P } from '#core/screens/PanelType';
import { missionTable } from '#core/tables/t_mission';
import { getCompleteCondition } from '#rules/missions/conditions';
import { Deed } from '#rules/missions/Deed';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { loadTables } from '../../sandbox/game/loadTables';
import { goToWhere, leadsSomewhere } from './goToWhere';

const [DUEL, DAILY_COPY, REACH, GAINS] = [10014, 10023, 521, 201];
const show = vi.spyOn(ViewManager, 'showView').mockReturnValue();
vi.spyOn(ModuleUtil, 'isModuleOpen').mockReturnValue(true);
beforeAll(loadTables);
// Clears the recorded calls but keeps the replaced answers, so calls[0] belongs to the current
// test.
beforeEach(() => vi.clearAllMocks());

// Only the daily copy has a start page in PAGES, -1; the duel gets no data.
test.each([
  ['a duel', DUEL, [M.Arena, P.ArenaEntence1Panel, undefined]],
  ['a daily copy, none of them chosen', DAILY_COPY, [M.CopyHall, P.DailyCopy, { index: -1 }]],
])('a mission leads to %s', (_, mission, place) => {
  goToWhere(mission);
  expect(show.mock.calls[0]).toEqual(place);
});

test.each([
  ['reaching a checkpoint leaves the march as it is', REACH, 0],
  ['collecting its gains begins it anew', GAINS, 1],
])('on the march, a mission about %s', (_, mission, times) => {
  // Answers goToBattle's first question, whether the march is on screen; a yes skips the second.
  vi.spyOn(ViewManager, 'isShow').mockReturnValueOnce(true);
  const raised = vi.spyOn(Dispatcher, 'raise').mockReturnValue();
  goToWhere(mission);
  expect(raised.mock.calls).toEqual(Array(times).fill([LocalEventName.EnterHandUp, false, false]));
  raised.mockRestore();
});

test('during the fight against the boss, a mission about the march uncovers the battle', () => {
  // Only the copy is on screen, not the march, so closing hangs on the second check alone.
  const isShow = vi.spyOn(ViewManager, 'isShow').mockImplementation((screen) => screen === M.Copy);
  const close = vi.spyOn(ViewManager, 'closeWindows').mockReturnValue();
  goToWhere(REACH);
  expect(close).toHaveBeenCalled();
  isShow.mockRestore();
});

test('each kind of task leads to where it is done, unless it waits for another day or plays by itself', () => {
  // A task that leads nowhere gives its name in Deed. Comparing whole sets fails both for a new
  // dead end and for a listed one that is gone.
  const kinds = missionTable.all().map(({ id }) => leadsSomewhere(id) || Deed[getCompleteCondition(id)[0]!.type]);
  expect(new Set(kinds)).toEqual(new Set([true, 'Login', 'OwnHero', 'Plot', 'Guide']));
});
