/*
 * Opens the real windows from the built Issm package, so the assets must have been built before.
 * It checks that a visitor can enter although storage throws, and that an open question goes away
 * when the game loads for another reason.
 */
import { readFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import { Paramas } from '#core/run/Paramas';
import { root } from '#engine/interface/GRoot';
import { UIPackage } from '#engine/interface/UIPackage';
import { LoaderEvent, loaderEvents } from '#loader/page/loaderEvents';
import type { Panel } from '#loader/page/panels';
import type { IssmAlertView } from '#ui/fields/Issm';
import { openWidgets } from '../../../test/openWidgets';
import { issmAlertView, issmNameView } from './issmViews';

test('a visitor comes in where the device stores nothing', async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Issm.bin', 'utf8'));
  Paramas.setParam('iphoneType', 'pc');
  vi.stubGlobal('innerWidth', 750);
  vi.stubGlobal('innerHeight', 1334);
  vi.stubGlobal('devicePixelRatio', 1);
  // Browsers throw like this when a page may not use its storage.
  const closed = (): never => {
    throw new Error('SecurityError');
  };
  vi.stubGlobal('localStorage', { getItem: closed, setItem: closed });
  const enter = vi.fn();
  loaderEvents.on(LoaderEvent.LoadGame, null, enter);
  issmAlertView();
  // The window opened last is the last child of the root; the event stands for a press on the
  // visitor button.
  (root.children.at(-1) as Panel<IssmAlertView>).touristBtn.event('click', {});
  expect(enter).toHaveBeenCalledOnce();
  for (const ask of [issmAlertView, issmNameView]) {
    ask();
    const question = root.children.at(-1)!;
    // No button is pressed here: the event alone must dispose of the window.
    loaderEvents.event(LoaderEvent.LoadGame);
    expect(question.isDisposed, 'whoever comes in by another way is asked no more').toBe(true);
  }
  vi.unstubAllGlobals();
});
