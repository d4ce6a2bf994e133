/*
 * Opens the window of optional gifts with two different boxes and checks that choosing the first
 * entry shows what it is for.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, expect, test } from 'vitest';
import { UIPackage } from '#engine/interface/UIPackage';
import { UIExtensionManager } from '#ui/parts/UIExtensionManager';
import { openWidgets, owned } from '../../../test/openWidgets';
import { PackOptionalGiftWindow, PackOptionalItem } from './views/useWindows';

beforeAll(async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Pack.bin', 'utf8'));
  // The class of the cells has to be known before a window builds its list.
  UIExtensionManager.offer({ Pack: [PackOptionalItem] });
});

test.each([
  ['weapons', 504005, '凌雀的专属武器'],
  ['items for corps', 504007, '把晨港巡逻队升到三阶时使用。'],
])('whoever chooses among %s reads what each is for', (_, box, use) => {
  const window = new PackOptionalGiftWindow();
  window.show({ item: owned(box) });
  const { list_item: list, txt_hint } = window.view;
  // The selection is set and the click sent separately, as no pointer does both here.
  list.selectedIndex = 0;
  list.event('clickItem', list.getChildAt(0));
  expect(txt_hint.text).toBe(use);
});
