/*
 * Checks when the banner with both players may be seen. One test keeps a loading screen in place
 * and expects the banner to wait for it, then to go when the battle view is hidden. The other
 * makes the package arrive late and leaves the field before that.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { GObject } from '#engine/interface/GObject';
import { UIPackage } from '#engine/interface/UIPackage';
import { timer } from '#engine/stage/Timer';
import { PackageManager } from '#ui/packages/PackageManager';
import { LayerManager } from '#ui/views/LayerManager';
import { openWidgets } from '../../../test/openWidgets';
import { ArenaCopyView } from './ArenaCopyView';

beforeAll(async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Arena.bin', 'utf8'));
});

test('both sides are announced when the loading screen has gone, and only on the field', () => {
  const banner = new ArenaCopyView();
  // `begin` looks just at whether the loading layer has children, so a bare object is enough to
  // hold the banner back.
  const loading = LayerManager.Loading.addChild(new GObject());
  banner.announce({ icon: 0, name: '云海' });
  const isSeen = (): boolean => {
    // Advancing the timer lets the check that `begin` repeats each frame run again.
    timer.advance(5000);
    return banner.view.c_vs.selectedPage === 'versusBanner';
  };
  expect(isSeen()).toBe(false);
  loading.removeFromParent();
  expect(isSeen()).toBe(true);
  Dispatcher.event(LocalEventName.CopyViewHided);
  expect(banner.isShow).toBe(false);
});

test.each([false, true])('whoever has left the field (%s) hears no late announcement', async (hasLeft) => {
  // With the package reported as not loaded, showing has to wait for `load`, which leaves a gap
  // for the player to leave in.
  vi.spyOn(PackageManager, 'isPackageLoaded').mockReturnValue(false);
  vi.spyOn(PackageManager, 'load').mockResolvedValue(true);
  const banner = new ArenaCopyView();
  banner.announce({ icon: 0, name: '云海' });
  if (hasLeft) Dispatcher.event(LocalEventName.CopyViewHided);
  // A timeout runs after the promise callbacks that are already waiting, so the mocked load has
  // been dealt with by then.
  await new Promise((go) => setTimeout(go));
  expect(banner.isShow).toBe(!hasLeft);
});
