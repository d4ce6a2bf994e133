import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { GObject } from '#engine/interface/GObject';
import { UIPackage } from '#engine/interface/UIPackage';
import { timer } from '#engine/stage/Timer';
import { LayerManager } from '#ui/views/LayerManager';
import { openWidgets } from '../../../test/openWidgets';
import { ArenaCopyView } from './ArenaCopyView';

test('both sides are announced when the loading screen has gone, and only on the field', async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Arena.bin', 'utf8'));
  const banner = new ArenaCopyView();
  const loading = LayerManager.Loading.addChild(new GObject());
  banner.announce({ icon: 0, name: '云海' });
  const isSeen = (): boolean => {
    timer.advance(5000);
    return banner.view.c_vs.selectedPage === 'versusBanner';
  };
  expect(isSeen()).toBe(false);
  loading.removeFromParent();
  expect(isSeen()).toBe(true);
  Dispatcher.event(LocalEventName.CopyViewHided);
  expect(banner.isShow).toBe(false);
});
