/*
 * Closes a panel and then turns the stage from 390x844 to 844x390: the disposed panel's centring
 * handler takes itself off during that very 'resize', and a listener added after it must still be
 * called once.
 */
import { readFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import { UIPackage } from '#engine/interface/UIPackage';
import { stage } from '#engine/stage/Stage';
import { openWidgets } from '../../../test/openWidgets';
import { openPanel } from './panels';

test('once a panel is closed, the game fits into a page of another size', async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Issm.bin', 'utf8'));
  vi.stubGlobal('innerWidth', 390);
  vi.stubGlobal('innerHeight', 844);
  vi.stubGlobal('devicePixelRatio', 1);
  stage.fit(390, 844);
  openPanel('IssmAlert', 'Issm').dispose();
  const later = vi.fn();
  stage.on('resize', null, later);
  stage.fit(844, 390);
  expect(later).toHaveBeenCalledOnce();
  vi.unstubAllGlobals();
});
