import { readFileSync } from 'node:fs';
import { beforeAll, expect, test } from 'vitest';
import { UIPackage } from '#engine/interface/UIPackage';
import { UIExtensionManager } from '#ui/parts/UIExtensionManager';
import { openWidgets, owned } from '../../../test/openWidgets';
import { PackOptionalGiftWindow, PackOptionalItem } from './views/useWindows';

const WEAPONS = 504005;

beforeAll(async () => {
  await openWidgets();
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Pack.bin', 'utf8'));
  UIExtensionManager.offer({ Pack: [PackOptionalItem] });
});

test('whoever chooses among the weapons of heroes reads whose each is', () => {
  const window = new PackOptionalGiftWindow();
  window.show({ item: owned(WEAPONS) });
  const { list_item: list, txt_hint } = window.view;
  list.selectedIndex = 0;
  list.event('clickItem', list.getChildAt(0));
  expect(txt_hint.text).toBe('凌雀的专属武器');
});
