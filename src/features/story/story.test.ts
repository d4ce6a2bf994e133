/*
 * Checks how StoryController queues, opens, reports and closes plots, without a server or a real
 * view. Spies stand in for the screen, the package check and the network, while the waiting list
 * and the pause flag are those of a real StoryCache. Time moves only through timer.advance.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PhpPoint } from '#core/run/PhpPoint';
import { ModuleType } from '#core/screens/ModuleType';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { MissionStatus } from '#rules/missions/MissionRecord';
import { PackageManager } from '#ui/packages/PackageManager';
import { ViewManager } from '#ui/ViewManager';
import { loadTables } from '../../../sandbox/game/loadTables';
import { StoryCache } from './StoryCache';
import { StoryController } from './StoryController';

/** A plot that contains the film of the first lamp. */
const LAMP = 10301;
const story = new StoryCache();
const isFree = vi.spyOn(story, 'isFree', 'get').mockReturnValue(true);
/**
 * The controller reads this same map through Cache, so a later tell changes what it finds at its
 * next check.
 */
const missions = new Map<number, { missionId: number; status: MissionStatus }>();
const tell = (missionId: number, status: MissionStatus): void => void missions.set(missionId, { missionId, status });
const storyMission = vi.fn();
const show = vi.spyOn(ViewManager, 'showView').mockReturnValue(undefined as never);
const count = vi.spyOn(PhpPoint, 'send').mockReturnValue();
const isLoaded = vi.spyOn(PackageManager, 'isPackageLoaded').mockReturnValue(true);

beforeAll(async () => {
  await loadTables();
  Object.assign(Cache, { story, mission: { missions }, role: { playerInfo: { playerId: 7 } } });
  Object.assign(GameProxy, { mission: { storyMission } });
});
// Forgets the recorded calls but keeps the mocked return values, so a test sets those it depends
// on.
beforeEach(() => void vi.clearAllMocks());

test('a plot waits for its moment and is reported; after a cut line it is reported again, not played', () => {
  new StoryController(ModuleType.Story).addListenerOnInit();
  isFree.mockReturnValue(false);
  Dispatcher.raise(LocalEventName.StoryPlay, LAMP);
  timer.advance(2000);
  expect(show).not.toHaveBeenCalled();
  isFree.mockReturnValue(true);
  isLoaded.mockReturnValue(false);
  timer.advance(1000);
  expect(show).not.toHaveBeenCalled();
  isLoaded.mockReturnValue(true);
  timer.advance(1000);
  expect(show).toHaveBeenCalledWith(ModuleType.Story, null, { plot: LAMP });

  Dispatcher.raise(LocalEventName.StoryEnd, LAMP);
  // The second end finds the plot already seen and only hides the view, so there is still one
  // report.
  Dispatcher.raise(LocalEventName.StoryEnd, LAMP);
  expect(storyMission.mock.calls).toEqual([[LAMP]]);
  show.mockClear();
  Dispatcher.raise(LocalEventName.StoryPlay, LAMP);
  timer.advance(1000);
  expect(storyMission).toHaveBeenCalledTimes(2);
  expect(show).not.toHaveBeenCalled();
  // The film is counted at the first end only; neither the second end nor the repeated report
  // counts it again.
  expect(count.mock.calls).toEqual([[201]]);
});

test('plots that follow each other play in one view, though the answers take their time', () => {
  const controller = new StoryController(ModuleType.Story);
  controller.addListenerOnInit();
  const hide = vi.spyOn(controller, 'hide').mockReturnValue();
  vi.spyOn(controller, 'isShow', 'get').mockReturnValue(true);
  isFree.mockReturnValue(false);
  tell(10012, MissionStatus.Taken);
  Dispatcher.raise(LocalEventName.StoryEnd, 10101);
  // The three waits of 800 make 2400 ms, less than the 3000 after which the controller goes on
  // whatever the missions say.
  timer.advance(800);
  tell(10012, MissionStatus.Completed);
  timer.advance(800);
  tell(10012, MissionStatus.Committed);
  // The first mission is done, but this one isn't committed yet, so another plot is still
  // expected.
  tell(10013, MissionStatus.None);
  timer.advance(800);
  expect(hide).not.toHaveBeenCalled();
  const next = vi.fn();
  Dispatcher.on(LocalEventName.StoryUpdate, next, next);
  // As isFree is false, this can't open the view anew; the plot has to reach the open one through
  // StoryUpdate.
  Dispatcher.raise(LocalEventName.StoryPlay, 10111);
  timer.advance(100);
  expect(next).toHaveBeenCalledWith(10111);
  tell(10013, MissionStatus.Committed);
  Dispatcher.raise(LocalEventName.StoryEnd, 10111);
  timer.advance(500);
  // the first plot stays until there is something below it
  expect(hide).not.toHaveBeenCalled();
  // Nothing is waiting or expected any more, so the controller has asked for the march and hides
  // the view once its scene is loaded.
  Dispatcher.event(LocalEventName.SceneLoaded);
  expect(hide).toHaveBeenCalled();
});

test('plots wait during a battle and a draw, also when a battle ends behind the draw', () => {
  new StoryController(ModuleType.Story).addListenerOnInit();
  Dispatcher.raise(LocalEventName.EnterCopy, 1, 1);
  expect(story.isPlayStory).toBe(false);
  Dispatcher.event(LocalEventName.CopyResultComplete);
  expect(story.isPlayStory).toBe(true);
  // Stands for a draw that begins after the battle. The second result finds no battle running and
  // must leave the pause alone.
  story.isPlayStory = false;
  Dispatcher.event(LocalEventName.CopyResultComplete);
  expect(story.isPlayStory).toBe(false);
});
