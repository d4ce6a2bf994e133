/*
 * Runs one real LoadingModule through its life with fake progress. The tests share the screen and
 * drive it through Dispatcher events and Tween.advance, so each has to leave it hidden for the
 * next one.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, expect, test } from 'vitest';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { GObject } from '#engine/interface/GObject';
import { root } from '#engine/interface/GRoot';
import { UIPackage } from '#engine/interface/UIPackage';
import { Tween } from '#engine/stage/Tween';
import { LayerManager } from '#ui/views/LayerManager';
import { openWidgets } from '../../../test/openWidgets';
import { LoadingModule } from './LoadingModule';

let screen: LoadingModule;
beforeAll(async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Loading.bin', 'utf8'));
  screen = new LoadingModule();
});

test('a new word on what is loading comes with how much of it is there', () => {
  screen.show({ sceneId: 101, copyType: 0 });
  const { protxt } = screen.view;
  expect(protxt.text).toBe('加载场景中...0.00%');
  // This sets the percentage to 50 but only starts the bar's tween. The label changes with the
  // next event, which prints 50.00 without waiting for the bar.
  Dispatcher.raise(LocalEventName.SceneProgress, 0.5);
  Dispatcher.raise(LocalEventName.LoadingViewTips, '资源解析中...');
  expect(protxt.text).toBe('资源解析中...50.00%');
  screen.hide();
});

test('the loading screen goes when its map is there, though files of another one still arrive', () => {
  // The second round shows that a finished screen can be opened again.
  for (const sceneId of [101, 102]) {
    screen.show({ sceneId, copyType: 0 });
    screen.finish();
    // If late progress were heeded, its tween would replace the closing one, whose end hides the
    // screen.
    Dispatcher.raise(LocalEventName.SceneProgress, 0.5);
    Tween.advance(10_000);
    expect(screen.isShow).toBe(false);
  }
});

test('a tap on the picture of a map presses nothing that it hides', () => {
  const hidden = LayerManager.UI_Navbar.addChild(new GObject());
  hidden.setSize(100, 100);
  const reached = (): GObject | null => root.hit(50, 50);
  expect(reached()).toBe(hidden);
  screen.show({ sceneId: 101, copyType: 0 });
  expect(reached()).toBe(LayerManager.UI_Lock);
  screen.hide();
  expect(reached()).toBe(hidden);
});
