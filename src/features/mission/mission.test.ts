import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { page } from '#core/run/globals';
import { ModuleType } from '#core/screens/ModuleType';
import { timer } from '#engine/stage/Timer';
import { record } from '#net/records';
import { SPlayerMissionList } from '#protocol/mission';
import { MissionStatus } from '#rules/missions/MissionRecord';
import { ViewManager } from '#ui/ViewManager';
import { Alert } from '#ui/views/Alert';
import { goToWhere } from '#widgets/goToWhere';
import { isCovered } from '#widgets/isCovered';
import { loadTables } from '../../../sandbox/game/loadTables';
import { MissionController } from './MissionController';

// vi.mock is moved above the constants, but CLIMB is read only when isFought is called, and by
// then it is set.
vi.mock('#widgets/goToWhere', () => ({ goToWhere: vi.fn(), isFought: (id: number) => id === CLIMB }));
vi.mock('#widgets/isCovered', () => ({ isCovered: vi.fn(() => false) }));
const SUMMON = 10003;
const GROW = 10018;
const NAMING = 10000;
const CLIMB = 10044;
/**
 * The mission that the replaced setList reports as taken; the first test changes it between two
 * logins.
 */
let listed = SUMMON;
/**
 * What the replaced isShow answers from. closeAll removes Handup, and a test adds it again to play
 * the opening of the first screen.
 */
const shown = new Set<unknown>([ModuleType.Navbar, ModuleType.Handup]);

beforeAll(async () => {
  await loadTables();
  Object.assign(Cache, {
    handup: { isInit: true },
    story: { isFree: true },
    mission: {
      isBegun: true,
      getMissionById: () => ({ status: MissionStatus.Taken }),
      // Raised while the list is being handled, so the way is queued before the controller filters
      // its ways and starts closing screens.
      setList: () => Dispatcher.raise(LocalEventName.MissionTaken, listed),
    },
  });
  vi.spyOn(ViewManager, 'isShow').mockImplementation((screen) => shown.has(screen));
  vi.spyOn(ViewManager, 'closeAll').mockImplementation(() => void shown.delete(ModuleType.Handup));
  page.game = { show: vi.fn() } as never;
});

test('after a lost line the way to a mission opens above the first screen, not below it', () => {
  const controller = new MissionController(ModuleType.Mission);
  controller.addListenerOnInit();
  controller['missionListHandler'](record(SPlayerMissionList, { missions: [] }));
  // The screens are closed after 300 ms and the way's own delay is at most 1000 ms. After 2000 ms
  // only the missing first screen still holds the way back.
  timer.advance(2000);
  expect(goToWhere).not.toHaveBeenCalled();
  shown.add(ModuleType.Handup);
  timer.advance(1000);
  expect(vi.mocked(goToWhere).mock.calls).toEqual([[SUMMON]]);

  listed = GROW;
  // later on it would hide what waits on the first screen
  Object.assign(Cache.mission, { isCompleteGuide: true });
  // The guide now counts as finished, so GROW, which is neither fought nor awaited, is dropped as
  // soon as the list is handled. The count of calls stays at one.
  controller['missionListHandler'](record(SPlayerMissionList, { missions: [] }));
  timer.advance(2000);
  shown.add(ModuleType.Handup);
  timer.advance(1000);
  expect(goToWhere).toHaveBeenCalledOnce();

  // nobody is led away from a screen that he has opened; a lesson waits until it is closed
  vi.mocked(isCovered).mockReturnValue(true);
  // Under a covering screen GROW is dropped, while SUMMON and NAMING stay queued in this order.
  for (const id of [GROW, SUMMON, NAMING]) Dispatcher.raise(LocalEventName.MissionTaken, id);
  timer.advance(3000);
  expect(goToWhere).toHaveBeenCalledOnce();
  vi.mocked(isCovered).mockReturnValue(false);
  // one after the other
  for (let i = 0; i < 2; i++) timer.advance(3000);
  expect(vi.mocked(goToWhere).mock.calls).toEqual([[SUMMON], [SUMMON], [NAMING]]);
});

test('whoever goes home from a battle stays there, though a new task would lead to the march', () => {
  vi.mocked(goToWhere).mockClear();
  Object.assign(Cache.story, { isFree: false, isFighting: true });
  Dispatcher.raise(LocalEventName.MissionTaken, CLIMB);
  // The controller looks every 300 ms, so it sees the battle within this second and removes CLIMB.
  // When the battle is over, nothing is left to open.
  timer.advance(1000);
  Object.assign(Cache.story, { isFree: true, isFighting: false });
  timer.advance(3000);
  expect(goToWhere).not.toHaveBeenCalled();
});

test('a task leads on only when the open question has been answered', () => {
  vi.mocked(goToWhere).mockClear();
  // The open question only makes the controller return early, so CLIMB stays queued and opens
  // after the answer.
  Alert.instance = { isShow: true } as Alert;
  Dispatcher.raise(LocalEventName.MissionTaken, CLIMB);
  timer.advance(3000);
  expect(goToWhere).not.toHaveBeenCalled();
  Alert.instance = undefined;
  timer.advance(1000);
  expect(goToWhere).toHaveBeenCalledOnce();
});

test('whoever does not want to fetch his idle gains now is not led to the march by a task', () => {
  vi.mocked(goToWhere).mockClear();
  Alert.instance = { isShow: true } as Alert;
  // Here the idle gains alert removes CLIMB before the open question is even looked at, so closing
  // the question brings nothing back.
  Cache.handup.isShowHandupAlert = true;
  Dispatcher.raise(LocalEventName.MissionTaken, CLIMB);
  timer.advance(1000);
  Alert.instance = undefined;
  Cache.handup.isShowHandupAlert = false;
  timer.advance(3000);
  expect(goToWhere).not.toHaveBeenCalled();
});
