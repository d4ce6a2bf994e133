import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { root } from '#engine/interface/GRoot';
import { UIPackage } from '#engine/interface/UIPackage';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { ViewManager } from '#ui/ViewManager';
import { openWidgets } from '../../../test/openWidgets';
import './screens';
import { ArenaCountRewardView } from './views/ArenaCountRewardView';

test('a press beside the contents of a chest closes them, and one on them reaches no button below', async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Arena.bin', 'utf8'));
  const { ArenaCountRewardView: key } = PanelType;
  ViewManager.register(key, ArenaCountRewardView, ViewIndex.Two);
  ViewManager.show(key, { x: 100, y: 800, rewards: [] });
  expect(root.hit(110, 810)).toBe((ViewManager.getView(key) as ArenaCountRewardView).view);
  const seen = [90, 110, 90].map((x) => {
    stage.pointer('down', x, 810);
    stage.pointer('up', x, 810);
    timer.advance(250);
    return ViewManager.isShow(key);
  });
  // the first one is still the second half of a double tap
  expect(seen).toEqual([true, true, false]);

  ViewManager.show(key, { x: 100, y: 800, rewards: [] });
  Dispatcher.raise(LocalEventName.ModuleShowed, ModuleType.Copy, ViewIndex.One);
  expect(ViewManager.isShow(key), 'a battle was on its way').toBe(false);
});
