/*
 * Checks when gains, offers and lessons give way to one another, using stub screens and a timer
 * moved by hand. One mock, `news`, serves both as the caller and as the function that shows
 * something, so its call count tells what was told. The `Cache` stubs and the map of waiting news
 * outlive a test and are not reset in between, so each test puts its changes back and lets its
 * news be shown before it ends.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { timer } from '#engine/stage/Timer';
import { guide } from '#ui/hooks/guide';
import { ViewManager } from '#ui/ViewManager';
import { BaseGUIView } from '#ui/views/BaseGUIView';
import { LayerManager } from '#ui/views/LayerManager';
import { FIELD, forget, setOut } from '#ui/way';
import { afterGathering, afterMoment, isNewsDue, whenFree } from './whenFree';

const { Home, Copy, Formation, FightResult, FailGift, Chat, Mail } = ModuleType;
const news = vi.fn();
/**
 * Waiting news is looked at every 500 ms, and only told when the ground is the same as at the look
 * before. After a change of screen the first look notes the ground, the second can tell the news,
 * and the third finds the map empty and stops the loop.
 */
const pass = (): void => {
  for (let i = 0; i < 3; i++) timer.advance(500);
};

beforeAll(() => {
  // With `isPlayStory` false and no fight open, `isMoment` would hold gains back even at home.
  const story = {
    isPlayStory: true,
    get isFree() {
      return !BaseGUIView.popupList.length;
    },
  };
  Object.assign(Cache, { story, role: { levelUps: 0 }, copy: { copyId: 0 } });
  const window = class extends BaseGUIView {
    constructor() {
      super(LayerManager.UI_Popup);
    }
  };
  const home = class extends BaseGUIView {
    constructor() {
      super(LayerManager.UI_Home);
    }
  };
  ViewManager.register(Home, home, ViewIndex.One);
  ViewManager.register(Copy, class extends BaseGUIView {}, ViewIndex.One);
  ViewManager.register(Mail, class extends BaseGUIView {}, ViewIndex.Two);
  const { EvocationNewHeroShowView, CopyBossTipsView, CopyHeroOpenView } = PanelType;
  for (const screen of [Formation, FightResult, Chat, EvocationNewHeroShowView, CopyBossTipsView, CopyHeroOpenView])
    ViewManager.register(screen, class extends window {}, ViewIndex.Two);
  const offer = class extends BaseGUIView {
    override modal = true;
    constructor() {
      super(LayerManager.UI_Message);
    }
  };
  ViewManager.register(FailGift, offer, ViewIndex.Three);
});
beforeEach(() => {
  ViewManager.closeAll();
  news.mockClear();
});

// Each row opens its screens in order and says whether gains come at once. An open pop-up decides
// in place of the screens below it: Copy alone holds gains back, while Copy with Chat on top lets
// them through.
test.each([
  ['before the first screen', [], false],
  ['at home', [Home], true],
  ['over a window at home', [Home, Chat], true],
  ['during a fight', [Copy], false],
  ['over a window that was opened in a fight', [Copy, Chat], true],
  ['over the introduction of a boss', [Copy, PanelType.CopyBossTipsView], false],
  ['over a hero who joins a fight', [Copy, PanelType.CopyHeroOpenView], false],
  ['over the line-up', [Home, Formation], false],
  ['over a result', [Home, FightResult], false],
  ['under the offer after a defeat', [Home, FailGift], false],
  ['over the entrance of a hero', [Home, PanelType.EvocationNewHeroShowView], false],
])('gains %s', (_, open, comesAtOnce) => {
  for (const screen of open) ViewManager.show(screen);
  afterMoment(news, news);
  expect(news).toHaveBeenCalledTimes(Number(comesAtOnce));
  // More time must change nothing: gains shown at once never entered the map, and the others are
  // still held back.
  timer.advance(2000);
  expect(news).toHaveBeenCalledTimes(Number(comesAtOnce));
  ViewManager.closeAll();
  ViewManager.show(Home);
  pass();
  expect(news).toHaveBeenCalledTimes(1);
});

test('gains wait for a result that is on its way', () => {
  // Showing the result once gives `getView` a view whose `isLoading` can be replaced below, even
  // after it is closed.
  ViewManager.show(FightResult);
  ViewManager.closeAll();
  ViewManager.show(Home);
  const loading = vi.spyOn(ViewManager.getView(FightResult) as BaseGUIView, 'isLoading', 'get').mockReturnValue(true);
  afterMoment(news, news);
  expect(news).not.toHaveBeenCalled();
  loading.mockRestore();
  pass();
  expect(news).toHaveBeenCalledOnce();
});

test('gains that have waited for a result come after the new level that it has brought', () => {
  for (const screen of [Home, FightResult]) ViewManager.show(screen);
  afterMoment(news, news);
  // Only gains that had to wait give way to a new level: the direct path of `afterMoment` doesn't
  // ask for one, but the `isDue` of a waiting entry does.
  Cache.role.levelUps = 1;
  ViewManager.hide(FightResult);
  pass();
  expect(news).not.toHaveBeenCalled();
  Cache.role.levelUps = 0;
  pass();
  expect(news).toHaveBeenCalledOnce();
});

test('gains that have waited for the line-up wait for its battle, too', () => {
  for (const screen of [Home, Formation]) ViewManager.show(screen);
  afterMoment(news, news);
  // This look sees the line-up and sets `wasMoment`. The next one finds the same ground and no
  // moment, and only that flag keeps the gains back until the battle is on its way.
  timer.advance(500);
  ViewManager.closeAll();
  ViewManager.show(Home);
  // the party is saved before anything is on its way
  timer.advance(500);
  setOut(FIELD, {});
  pass();
  forget(FIELD);
  // The way is forgotten and the fight begins without a look in between. A `copyId` above 0 while
  // Copy isn't shown counts as a moment by itself.
  Object.assign(Cache.copy, { copyId: 1 });
  pass();
  ViewManager.show(Copy);
  pass();
  expect(news).not.toHaveBeenCalled();
  Object.assign(Cache.copy, { copyId: 0 });
  ViewManager.closeAll();
  ViewManager.show(Home);
  pass();
  expect(news).toHaveBeenCalledOnce();
});

test.each([
  ['at home', [Home], true],
  ['over a screen at home', [Home, Mail], false],
  ['over a window at home', [Home, Chat], false],
  ['under the offer after a defeat', [Home, FailGift], false],
  ['during a fight', [Copy], false],
])('offers %s', (_, open, comes) => {
  for (const screen of open) ViewManager.show(screen);
  whenFree(news, news);
  pass();
  expect(news).toHaveBeenCalledTimes(Number(comes));
  ViewManager.closeAll();
  ViewManager.show(Home);
  pass();
  expect(news).toHaveBeenCalledTimes(1);
});

test('an invitation opens over the screen that it belongs to, wherever that was opened', () => {
  for (const screen of [Copy, Mail]) ViewManager.show(screen);
  // The ground isn't a calm one here, so the offer is only due because its place, Mail, is shown.
  whenFree(news, news, Mail);
  pass();
  expect(news).toHaveBeenCalledOnce();
});

test('an offer comes after the new level that brought it', () => {
  ViewManager.show(Home);
  Cache.role.levelUps = 1;
  whenFree(news, news);
  pass();
  expect(news).not.toHaveBeenCalled();
  Cache.role.levelUps = 0;
  pass();
  expect(news).toHaveBeenCalledOnce();
});

test('a lesson waits for an offer that is due, and an offer for the end of a lesson', () => {
  ViewManager.show(Home);
  whenFree(news, news);
  expect(isNewsDue()).toBe(true);
  const pointing = vi.spyOn(guide, 'isPointing').mockReturnValue(true);
  pass();
  // While the guide points, the offer isn't due, so it doesn't count as news that a lesson would
  // have to wait for.
  expect([isNewsDue(), news.mock.calls.length]).toEqual([false, 0]);
  pointing.mockRestore();
  pass();
  expect([isNewsDue(), news.mock.calls.length]).toEqual([false, 1]);
});

test('a lesson waits for gains that are still gathered', () => {
  ViewManager.show(Home);
  afterGathering(300, news, news);
  expect(isNewsDue()).toBe(true);
  timer.advance(300);
  expect(news).toHaveBeenCalledOnce();
  // At 300 ms the clock equals the end of the gathering, which still counts as due, so time must
  // move on before the last check.
  pass();
  expect(isNewsDue()).toBe(false);
});

test('an offer waits for a screen that is on its way', () => {
  ViewManager.show(Home);
  setOut(Mail, {});
  whenFree(news, news);
  pass();
  expect(news).not.toHaveBeenCalled();
  forget(Mail);
  pass();
  expect(news).toHaveBeenCalledOnce();
});
