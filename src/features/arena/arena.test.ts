/*
 * Two tests drive the arena's windows by presses, timers and events. The first reads the built
 * Arena package from disk, so the assets have to be built beforehand. The second plays against a
 * sandbox world that answers the arena's requests. Importing arena and screens registers the
 * cache, the proxy and the views that the tests rely on.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { root } from '#engine/interface/GRoot';
import { UIPackage } from '#engine/interface/UIPackage';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { RPC_Arena_Proxy } from '#protocol/arena';
import { ViewManager } from '#ui/ViewManager';
import { DAY } from '../../../sandbox/game/time/calendar';
import { testWorld } from '../../../sandbox/testWorld';
import { answerBy, openWidgets, press } from '../../../test/openWidgets';
import './arena';
import './screens';
import { ArenaCountRewardView } from './views/ArenaCountRewardView';
import { ArenaRankWindow } from './views/ArenaRankWindow';

test('a press beside the contents of a chest closes them, and one on them reaches no button below', async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Arena.bin', 'utf8'));
  const { ArenaCountRewardView: key } = PanelType;
  ViewManager.register(key, ArenaCountRewardView, ViewIndex.Two);
  ViewManager.show(key, { x: 100, y: 800, rewards: [] });
  // The window's corner is at (100, 800), so this point lies 10 inside it on both axes. The view
  // itself must be hit, which needs it to be opaque.
  expect(root.hit(110, 810)).toBe((ViewManager.getView(key) as ArenaCountRewardView).view);
  // x = 90 is beside the window, x = 110 on it. The 250 ms after each press exceed the 200 ms
  // double tap, so closing beside is armed from the second press on.
  const seen = [90, 110, 90].map((x) => {
    stage.pointer('down', x, 810);
    stage.pointer('up', x, 810);
    timer.advance(250);
    return ViewManager.isShow(key);
  });
  // the first one is still the second half of a double tap
  expect(seen).toEqual([true, true, false]);

  // The third press closed the window, so it is opened again for the next case.
  ViewManager.show(key, { x: 100, y: 800, rewards: [] });
  // The view looks only at the index, so any module shown at ViewIndex.One would close it.
  Dispatcher.raise(LocalEventName.ModuleShowed, ModuleType.Copy, ViewIndex.One);
  expect(ViewManager.isShow(key), 'a battle was on its way').toBe(false);
});

test('whoever has the ranking open at midnight can like again', async () => {
  const place = await testWorld();
  const player = place.grown('Ann', 60);
  answerBy(player, [RPC_Arena_Proxy]);
  const window = new ArenaRankWindow();
  window.show();
  const { btn_like } = window.view;
  press(btn_like);
  expect([Cache.arena.dayLikeNum, btn_like.enabled]).toEqual([1, false]);
  player.wait(DAY);
  // Raised by hand after the day has passed: the window then asks for the ranking again, and its
  // answer brings the new, empty likes.
  Dispatcher.event(LocalEventName.DateUpdate);
  expect([Cache.arena.dayLikeNum, btn_like.enabled]).toEqual([0, true]);
});
