import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { UIPackage } from '#engine/interface/UIPackage';
import { Tween } from '#engine/stage/Tween';
import { openWidgets } from '../../../test/openWidgets';
import { LoadingModule } from './LoadingModule';

test('the loading screen goes when its map is there, though files of another one still arrive', async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Loading.bin', 'utf8'));
  const screen = new LoadingModule();
  for (const sceneId of [101, 102]) {
    screen.show({ sceneId, copyType: 0 });
    screen.finish();
    Dispatcher.raise(LocalEventName.SceneProgress, 0.5);
    Tween.advance(10_000);
    expect(screen.isShow).toBe(false);
  }
});
