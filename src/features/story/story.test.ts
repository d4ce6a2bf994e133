import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PhpPoint } from '#core/run/PhpPoint';
import { ModuleType } from '#core/screens/ModuleType';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { ViewManager } from '#ui/ViewManager';
import { loadTables } from '../../../sandbox/game/loadTables';
import { StoryController } from './StoryController';

/** A plot that contains the film of the first lamp. */
const LAMP = 10301;
const story = { isFree: true, waiting: [] };
const storyMission = vi.fn();
const show = vi.spyOn(ViewManager, 'showView').mockReturnValue(undefined as never);
const count = vi.spyOn(PhpPoint, 'send').mockReturnValue();

beforeAll(async () => {
  await loadTables();
  Object.assign(Cache, { story, role: { playerInfo: { playerId: 7 } } });
  Object.assign(GameProxy, { mission: { storyMission } });
});
beforeEach(() => void vi.clearAllMocks());

test('a plot waits for its moment and is reported; after a cut line it is reported again, not played', () => {
  new StoryController(ModuleType.Story).addListenerOnInit();
  story.isFree = false;
  Dispatcher.raise(LocalEventName.StoryPlay, LAMP);
  timer.advance(2000);
  expect(show).not.toHaveBeenCalled();
  story.isFree = true;
  timer.advance(1000);
  expect(show).toHaveBeenCalledWith(ModuleType.Story, null, { plot: LAMP });

  Dispatcher.raise(LocalEventName.StoryEnd, LAMP);
  Dispatcher.raise(LocalEventName.StoryEnd, LAMP);
  expect(storyMission.mock.calls).toEqual([[LAMP, expect.any(Function)]]);
  show.mockClear();
  Dispatcher.raise(LocalEventName.StoryPlay, LAMP);
  timer.advance(1000);
  expect(storyMission).toHaveBeenCalledTimes(2);
  expect(show).not.toHaveBeenCalled();
  expect(count.mock.calls).toEqual([[201]]);
});

test('plots that follow each other play in one view', () => {
  const controller = new StoryController(ModuleType.Story);
  controller.addListenerOnInit();
  const hide = vi.spyOn(controller, 'hide').mockReturnValue();
  vi.spyOn(controller, 'isShow', 'get').mockReturnValue(true);
  story.isFree = false;
  storyMission.mockImplementation((_plot, done) => done());
  Dispatcher.raise(LocalEventName.StoryEnd, 10101);
  Dispatcher.raise(LocalEventName.StoryPlay, 10111);
  timer.advance(500);
  expect(hide).not.toHaveBeenCalled();
  expect(show).toHaveBeenCalledWith(ModuleType.Story, null, { plot: 10111 });
  Dispatcher.raise(LocalEventName.StoryEnd, 10111);
  timer.advance(500);
  // the first plot stays until there is something below it
  expect(hide).not.toHaveBeenCalled();
  Dispatcher.event(LocalEventName.SceneLoaded);
  expect(hide).toHaveBeenCalled();
});
